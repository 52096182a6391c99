import type { BookingRequest } from '../../../records/catalogues'
import { PhoneLink } from '../../clients/PhoneLink'
import { formatDateTime } from '../../i18n/formatDate'
import { translate } from '../../i18n/translate'
import { Card } from '../../ui/Card'
import { RecordList } from '../../ui/lists/RecordList'
import { AcceptButton, StatusOfBooking } from './bookingActions'
import { type BookingChanges, useBookingActions } from './useBookingActions'

/** Visitors' bookings, each with its status and the way to its order. */
export function BookingRequestList({ bookings, ...changes }: BookingChanges & { bookings: BookingRequest[] }) {
  const actions = useBookingActions(changes)
  return (
    <RecordList
      records={bookings}
      leastWidth={75}
      columns={[
        { label: translate('Поступила'), width: 'w-[9.5em]', className: 'text-muted', cell: ({ CreatedAt }) => <bdi>{formatDateTime(CreatedAt)}</bdi> },
        { label: translate('Желаемая дата'), width: 'w-[12em]', className: 'font-medium', cell: ({ DesiredAt }) => <bdi>{formatDateTime(DesiredAt)}</bdi> },
        { label: translate('Клиент'), namesRows: true, width: 'w-[18%]', cell: (booking) => <Visitor booking={booking} /> },
        { label: translate('Услуга'), cell: (booking) => <Wish booking={booking} /> },
        { label: translate('Статус'), width: 'w-[13.5em]', cell: (booking) => <StatusOfBooking booking={booking} actions={actions} /> },
        { label: translate('Действия'), hidesLabel: true, width: 'w-[21.5em]', align: 'right', cell: (booking) => <AcceptButton booking={booking} actions={actions} /> },
      ]}
      nameOf={({ ClientName }) => ClientName}
      card={(booking) => (
        <Card className="flex flex-col gap-2 p-3">
          <div className="flex flex-wrap items-baseline justify-between gap-x-3">
            <h2 className="text-base font-semibold">
              <bdi>{formatDateTime(booking.DesiredAt)}</bdi>
            </h2>
            <p className="text-xs text-muted">
              {translate('Поступила')}: <bdi>{formatDateTime(booking.CreatedAt)}</bdi>
            </p>
          </div>
          <Visitor booking={booking} />
          <Wish booking={booking} />
          <div className="flex flex-wrap items-center justify-between gap-2 border-t border-line pt-2">
            <StatusOfBooking booking={booking} actions={actions} />
            <AcceptButton booking={booking} actions={actions} />
          </div>
        </Card>
      )}
    />
  )
}

const Visitor = ({ booking: { ClientName, ClientPhone, VehicleInfo } }: { booking: BookingRequest }) => (
  <div className="wrap-anywhere">
    <p className="font-medium">{ClientName}</p>
    <PhoneLink phone={ClientPhone} className="text-target text-accent-ink hover:underline" />
    {VehicleInfo && <p className="text-xs text-muted">{VehicleInfo}</p>}
  </div>
)

const Wish = ({ booking: { ServiceName, Notes } }: { booking: BookingRequest }) => (
  <div className="wrap-anywhere">
    <p>{ServiceName}</p>
    {Notes && <p className="text-xs whitespace-pre-line text-muted">{Notes}</p>}
  </div>
)
