import type { DemoRequest } from '../../../records/operator'
import { getDemoRequests } from '../../core/api'
import { translate } from '../../i18n/translate'
import { usePageTitle } from '../../shell/PageHeaderProvider'
import { EmptyState } from '../../ui/feedback/EmptyState'
import { Skeleton } from '../../ui/feedback/Skeleton'
import { ListFrame } from '../../ui/lists/ListFrame'
import { NamedItem } from '../../ui/lists/NamedItem'
import { useWholeList } from '../../ui/lists/useWholeList'
import { DemoRequestCard } from './DemoRequestCard'

/** Who on the public site wants to be shown the application. The operator calls them back. */
export function DemoRequestsPage() {
  const requests = useWholeList<DemoRequest, null>(getDemoRequests.path(), translate('Не удалось загрузить список заявок'), null, asTheyCame)

  usePageTitle(translate('Заявки на демо'), translate('Заявки с формы на странице «Контакты»'))

  return (
    <ListFrame
      list={requests}
      empty={<EmptyState title={translate('Заявок пока нет')} hint={translate('Новые заявки с сайта появятся здесь, в Telegram придёт их номер.')} />}
    >
      {requests.loading ? (
        <Skeleton rows={5} />
      ) : (
        <ul className="flex flex-col gap-3">
          {requests.items.map((request) => (
            <NamedItem key={request.Id} name={`№${request.Number}`}>
              <DemoRequestCard request={request} list={requests} />
            </NamedItem>
          ))}
        </ul>
      )}
    </ListFrame>
  )
}

const asTheyCame = (requests: DemoRequest[]) => requests
