import type { BookingRequest } from '../../../records/catalogues'
import { PhoneLink } from '../../clients/PhoneLink'
import { formatDateTime } from '../../i18n/formatDate'
import { translate } from '../../i18n/translate'
import { Card } from '../../ui/Card'
import { RecordList } from '../../ui/lists/RecordList'
import { AcceptButton, StatusOfRequest } from './requestActions'
import { type RequestChanges, useRequestActions } from './useRequestActions'

/** Visitors' requests, each with its status and the way to its order. */
export function BookingRequestList({ requests, ...changes }: RequestChanges & { requests: BookingRequest[] }) {
  const actions = useRequestActions(changes)
  return (
    <RecordList
      records={requests}
      leastWidth={75}
      columns={[
        { label: translate('Поступила'), width: 'w-[9.5em]', className: 'text-muted', cell: ({ CreatedAt }) => <bdi>{formatDateTime(CreatedAt)}</bdi> },
        { label: translate('Желаемая дата'), width: 'w-[12em]', className: 'font-medium', cell: ({ DesiredAt }) => <bdi>{formatDateTime(DesiredAt)}</bdi> },
        { label: translate('Клиент'), width: 'w-[18%]', cell: (request) => <Visitor request={request} /> },
        { label: translate('Услуга'), cell: (request) => <Wish request={request} /> },
        { label: translate('Статус'), width: 'w-[13.5em]', cell: (request) => <StatusOfRequest request={request} actions={actions} /> },
        { label: translate('Действия'), hidesLabel: true, width: 'w-[21.5em]', align: 'right', cell: (request) => <AcceptButton request={request} actions={actions} /> },
      ]}
      card={(request) => (
        <Card className="flex flex-col gap-2 p-3">
          <div className="flex flex-wrap items-baseline justify-between gap-x-3">
            <h2 className="text-base font-semibold">
              <bdi>{formatDateTime(request.DesiredAt)}</bdi>
            </h2>
            <p className="text-xs text-muted">
              {translate('Поступила')}: <bdi>{formatDateTime(request.CreatedAt)}</bdi>
            </p>
          </div>
          <Visitor request={request} />
          <Wish request={request} />
          <div className="flex flex-wrap items-center justify-between gap-2 border-t border-line pt-2">
            <StatusOfRequest request={request} actions={actions} />
            <AcceptButton request={request} actions={actions} />
          </div>
        </Card>
      )}
    />
  )
}

const Visitor = ({ request: { ClientName, ClientPhone, VehicleInfo } }: { request: BookingRequest }) => (
  <div className="wrap-anywhere">
    <p className="font-medium">{ClientName}</p>
    <PhoneLink phone={ClientPhone} className="relative text-accent-ink hover:underline touch:after:absolute touch:after:-inset-3" />
    {VehicleInfo && <p className="text-xs text-muted">{VehicleInfo}</p>}
  </div>
)

const Wish = ({ request: { ServiceName, Notes } }: { request: BookingRequest }) => (
  <div className="wrap-anywhere">
    <p>{ServiceName}</p>
    {Notes && <p className="text-xs whitespace-pre-line text-muted">{Notes}</p>}
  </div>
)
