import { type BookingRequest, BookingRequestStatus, bookingRequestStatusLabels } from '../../../records/catalogues'
import { translate } from '../../i18n/translate'
import { Button, LinkButton } from '../../ui/buttons/Button'
import { PillSelect } from '../../ui/forms/PillSelect'
import type { RequestActions } from './useRequestActions'

interface RequestActionProps {
  request: BookingRequest
  actions: RequestActions
}

const statusClasses = {
  0: 'badge-outline bg-accent-soft',
  1: 'badge-neutral',
  // Nothing to choose any more: only a label.
  2: 'badge-muted pe-2 has-disabled:opacity-100 [&>select]:cursor-auto! [&>svg]:hidden',
  3: 'badge-muted',
}

export function StatusOfRequest({ request, actions }: RequestActionProps) {
  const isConverted = request.Status === BookingRequestStatus.ConvertedToOrder
  return (
    <PillSelect
      label={translate(bookingRequestStatusLabels[request.Status])}
      aria-label={translate('Статус')}
      value={request.Status}
      disabled={isConverted || actions.isBusy(request)}
      onChange={({ target }) => void actions.changeStatus(request, Number(target.value) as BookingRequestStatus)}
      className={statusClasses[request.Status]}
    >
      {Object.values(BookingRequestStatus).map((status) => (
        <option key={status} value={status}>
          {translate(bookingRequestStatusLabels[status])}
        </option>
      ))}
    </PillSelect>
  )
}

/** Makes an order of the request, or leads to the one that was made. */
export function AcceptButton({ request, actions }: RequestActionProps) {
  const { Status, ConvertedToOrderId, ConvertedToOrderNumber, ClientName, ServiceName } = request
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
      wraps
      className="max-sm:grow"
      disabled={actions.isBusy(request)}
      data-telemetry-id="booking.accept"
      onClick={() => confirm(question) && void actions.accept(request)}
    >
      {translate('Принять как заказ-наряд')}
    </Button>
  )
}
