import { type InspectionSheet, OrderStatus } from '../../../../records/orders'
import { translate } from '../../../i18n/translate'
import { LoadedSheet } from '../LoadedSheet'
import type { OrderDraft } from '../orderDraft'
import { OrderPhotos } from '../photos/OrderPhotos'
import type { PhotoUploads } from '../photos/usePhotoUploads'
import type { OrderSheet } from '../useOrderSheet'
import { InspectionForm } from './InspectionForm'

interface InspectionTabProps {
  order: OrderDraft
  sheet: OrderSheet<InspectionSheet>
  photos: PhotoUploads
}

/** The state in which the shop takes the vehicle in. */
export function InspectionTab({ order, sheet, photos }: InspectionTabProps) {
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
      <OrderPhotos uploads={photos} title={translate('Фото осмотра')} readOnly={isClosed} />
    </div>
  )
}
