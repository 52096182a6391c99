import { useState } from 'react'
import { useNavigate } from 'react-router'
import { type BookingRequest, BookingRequestStatus } from '../../../records/catalogues'
import { accessRightOf, Module } from '../../../records/modules'
import { convertBookingRequest, updateBookingRequest } from '../../core/api'
import { useModules } from '../../core/ModulesProvider'
import { outcomeOf } from '../../core/outcomeOf'
import { translate } from '../../i18n/translate'
import { useNav } from '../../shell/NavigationProvider'
import { notifyBookingRequestsChanged } from '../../shell/sidebar/useNewBookingCount'
import { announce } from '../../ui/announce'
import { useIsOpen } from '../../ui/useIsOpen'

export interface BookingChanges {
  onChanged: (booking: BookingRequest) => void
  /** Loads the list anew: the back end has changed more of the booking than its reply says. */
  onReload: () => void
}

export type BookingActions = ReturnType<typeof useBookingActions>

/** What can be done with a booking. Several may be under way, but one for each booking. */
export function useBookingActions({ onChanged, onReload }: BookingChanges) {
  const { accountId } = useNav()
  const navigate = useNavigate()
  const { canUse } = useModules()
  const canOpenOrders = canUse(Module.Orders, accessRightOf(Module.Orders))
  const isOpen = useIsOpen()
  const [busyIds, setBusyIds] = useState<string[]>([])

  const orderAddress = (orderId: string) => `/accounts/${accountId}/orders/${orderId}/edit`

  async function whileBusy({ Id }: BookingRequest, act: () => Promise<void>) {
    setBusyIds((ids) => [...ids, Id])
    await act()
    setBusyIds((ids) => ids.filter((id) => id !== Id))
  }

  const changeStatus = (booking: BookingRequest, Status: BookingRequestStatus) =>
    whileBusy(booking, async () => {
      const change = updateBookingRequest(accountId, booking.Id, { Status, Notes: booking.Notes })
      const { content: stored, error } = await outcomeOf(change, translate('Ошибка при обновлении статуса'))
      if (error) return alert(error)
      if (stored) onChanged(stored)
      notifyBookingRequestsChanged()
      announce(translate('Сохранено'))
    })

  const accept = (booking: BookingRequest) =>
    whileBusy(booking, async () => {
      const { content, error } = await outcomeOf(convertBookingRequest(accountId, booking.Id), translate('Не удалось создать заказ-наряд'))
      if (error) return alert(error)
      notifyBookingRequestsChanged()
      if (!content) return
      if (canOpenOrders && isOpen()) return void navigate(orderAddress(content.OrderId))
      // Whoever may not open orders stays, and sees here what has become of the booking.
      onChanged({ ...booking, Status: BookingRequestStatus.ConvertedToOrder, ConvertedToOrderId: content.OrderId })
      onReload()
    })

  return { canOpenOrders, orderAddress, isBusy: ({ Id }: BookingRequest) => busyIds.includes(Id), changeStatus, accept }
}
