import type { Vehicle } from '../../../records/clients'
import type { Master } from '../../../records/finance'
import type { OrderDeposit } from '../../../records/orders'
import { useLoaded } from '../../core/useLoaded'
import { translate } from '../../i18n/translate'
import { useAccountPath } from '../../shell/useAccountPath'
import type { OrderEditor } from './useOrderEditor'

/** What more than one place of the editor needs beside the order itself. */
export function useOrderLists({ path, draft: { Client } }: OrderEditor) {
  const accountPath = useAccountPath()
  const vehicles = useLoaded<Vehicle[]>(
    Client && `${accountPath}/auto-service-clients/${Client.Id}/vehicles`,
    translate('Не удалось загрузить автомобили'),
  )
  const masters = useLoaded<Master[]>(`${accountPath}/auto-service-masters`, translate('Не удалось загрузить список'))
  const deposits = useLoaded<OrderDeposit[]>(`${path}/deposits`, translate('Не удалось загрузить список'))

  return {
    vehicles,
    masters,
    deposits,
    retryFailed() {
      for (const list of [vehicles, masters, deposits]) if (list.error) list.reload()
    },
  }
}

export type OrderLists = ReturnType<typeof useOrderLists>
