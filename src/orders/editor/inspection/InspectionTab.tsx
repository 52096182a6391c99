import { type InspectionSheet, OrderStatus, PhotoKind } from '../../../../records/orders'
import { translate } from '../../../i18n/translate'
import { LoadedSheet } from '../LoadedSheet'
import type { OrderDraft } from '../orderDraft'
import { OrderPhotos } from '../photos/OrderPhotos'
import type { OrderSheet } from '../useOrderSheet'
import { InspectionForm } from './InspectionForm'

interface InspectionTabProps {
  order: OrderDraft
  sheet: OrderSheet<InspectionSheet>
}

/** The state in which the shop takes the vehicle in. */
export function InspectionTab({ order, sheet }: InspectionTabProps) {
  const isClosed = order.Status === OrderStatus.Closed
  return (
    <div className="flex flex-col gap-6 p-3 sm:p-5">
      <LoadedSheet sheet={sheet}>
        {(inspection) => (
          <fieldset disabled={isClosed} className="min-w-0">
            <InspectionForm inspection={inspection} onChange={(changes) => sheet.change((present) => ({ ...present, ...changes }))} />
          </fieldset>
        )}
      </LoadedSheet>
      <OrderPhotos orderId={order.Id} kind={PhotoKind.Inspection} title={translate('Фото осмотра')} readOnly={isClosed} />
    </div>
  )
}
