import { type BookingRequest, BookingRequestStatus, bookingRequestStatusLabels } from '../../../records/catalogues'
import { translate } from '../../i18n/translate'
import { Button, LinkButton } from '../../ui/buttons/Button'
import { PillSelect } from '../../ui/forms/PillSelect'
import type { BookingActions } from './useBookingActions'

interface BookingActionProps {
  booking: BookingRequest
  actions: BookingActions
}

const statusClasses = {
  0: 'badge-outline bg-accent-soft',
  1: 'badge-neutral',
  // Nothing to choose any more: only a label.
  2: 'badge-muted pe-2 has-disabled:opacity-100 has-aria-disabled:opacity-100 [&>select]:cursor-auto! [&>svg]:hidden',
  3: 'badge-muted',
}

export function StatusOfBooking({ booking, actions }: BookingActionProps) {
  const isConverted = booking.Status === BookingRequestStatus.ConvertedToOrder
  return (
    <PillSelect
      label={translate(bookingRequestStatusLabels[booking.Status])}
      aria-label={translate('Статус')}
      value={booking.Status}
      disabled={isConverted || actions.isBusy(booking)}
      onChange={({ target }) => void actions.changeStatus(booking, Number(target.value) as BookingRequestStatus)}
      className={statusClasses[booking.Status]}
    >
      {Object.values(BookingRequestStatus).map((status) => (
        <option key={status} value={status}>
          {translate(bookingRequestStatusLabels[status])}
        </option>
      ))}
    </PillSelect>
  )
}

/** Makes an order of the booking, or leads to the one that was made. */
export function AcceptButton({ booking, actions }: BookingActionProps) {
  const { Status, ConvertedToOrderId, ConvertedToOrderNumber, ClientName, ServiceName } = booking
  if (Status === BookingRequestStatus.ConvertedToOrder && ConvertedToOrderId) {
    return actions.canOpenOrders ? (
      <LinkButton size="sm" to={actions.orderAddress(ConvertedToOrderId)}>
        {ConvertedToOrderNumber ?? translate('К заказу')}
      </LinkButton>
    ) : (
      <bdi className="font-medium">{ConvertedToOrderNumber}</bdi>
    )
  }

  const question = translate(
    'Создать заказ-наряд из заявки «{client}, {service}»?\nЕсли клиент с таким телефоном уже есть — используем его, иначе создадим нового.',
    { client: ClientName, service: ServiceName },
  )
  return (
    <Button
      variant="primary"
      size="sm"
      className="max-sm:grow"
      disabled={actions.isBusy(booking)}
      data-telemetry-id="booking.accept"
      onClick={() => confirm(question) && void actions.accept(booking)}
    >
      {translate('Принять как заказ-наряд')}
    </Button>
  )
}
