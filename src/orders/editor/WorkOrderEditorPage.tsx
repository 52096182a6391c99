import { useParams } from 'react-router'
import { clientDisplayName } from '../../../records/clients'
import { OrderStatus, type WorkOrder } from '../../../records/orders'
import { useTrackOpen } from '../../core/telemetry'
import { translate } from '../../i18n/translate'
import { useNav } from '../../shell/NavigationProvider'
import { usePageTitle } from '../../shell/PageHeaderProvider'
import { ErrorInView } from '../../ui/feedback/ErrorInView'
import { Notice } from '../../ui/feedback/Notice'
import { LoadedRecord } from '../../ui/forms/LoadedRecord'
import { useOrderPath } from '../useOrderPath'
import { OrderHeader } from './OrderHeader'
import { OrderStatusCard } from './OrderStatusCard'
import { OrderTabs } from './OrderTabs'
import { OrderTotals } from './OrderTotals'
import { useOrderEditor } from './useOrderEditor'
import { useOrderLists } from './useOrderLists'

/** Keeps one work order from reception to closing. */
export function WorkOrderEditorPage() {
  const path = useOrderPath(useParams().orderId ?? '')

  usePageTitle(translate('Заказ'))
  useTrackOpen('editor_open', 'orders.editor')

  return (
    <LoadedRecord<WorkOrder> path={path} failureText={translate('Не удалось загрузить заказ')} backTo={`/accounts/${useNav().accountId}/orders`}>
      {(order) => <WorkOrderEditor order={order} path={path} />}
    </LoadedRecord>
  )
}

interface WorkOrderEditorProps {
  order: WorkOrder
  /** The order's address at the back end. */
  path: string
}

function WorkOrderEditor({ order, path }: WorkOrderEditorProps) {
  const editor = useOrderEditor(order, path)
  const { draft, obstacle, saving } = editor
  const lists = useOrderLists(editor)
  const { Client, VehicleId } = draft
  const vehicle = lists.vehicles.data?.find(({ Id }) => Id === VehicleId)
  const visitor = [Client && clientDisplayName(Client), vehicle && `${vehicle.MakeName} ${vehicle.ModelName}`, vehicle?.LicensePlate]

  usePageTitle(draft.OrderNumber, visitor.filter(Boolean).join(' · '))

  return (
    <div className="flex flex-col gap-4 max-sm:pb-18 in-data-[text-size=xlarge]:max-sm:pb-32">
      <OrderHeader editor={{ ...editor, ...lists }} vehicle={vehicle} />
      {draft.Status === OrderStatus.Closed && (
        <Notice>
          {translate(
            'Заказ закрыт — редактирование заблокировано. Дата попадания в расчёт зарплаты зафиксирована. Чтобы вернуть в работу, нажмите «Раскрыть заказ» в блоке «Статус заказа» справа.',
          )}
        </Notice>
      )}
      {obstacle?.error && <ErrorInView>{obstacle.error}</ErrorInView>}
      <div className="grid grid-cols-[minmax(0,1fr)] gap-x-5 gap-y-4 lg:grid-cols-[minmax(0,1fr)_300px]">
        <OrderTabs editor={{ ...editor, ...lists }} />
        <aside>
          {/* This element sticks, not the column: with hundreds of lines, the browser would then take twice as long for
              every key. */}
          <div className="flex flex-col gap-4 lg:sticky lg:top-[calc(var(--control)+--spacing(6))]">
            <OrderTotals draft={draft} deposits={lists.deposits.data} />
            <OrderStatusCard status={draft.Status} saving={saving} />
          </div>
        </aside>
      </div>
    </div>
  )
}
