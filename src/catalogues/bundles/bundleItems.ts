import type { CatalogService, ServiceBundleBody, ServiceBundleItem } from '../../../records/catalogues'

interface EditedItem {
  /** Tells the rows of the editor apart: new ones have no id yet. */
  key: string
  Id: string | null
  DefaultQuantity: number | null
  /** Null: the bundle names no price. */
  DefaultPrice: number | null
}

export interface EditedService extends EditedItem {
  kind: 'service'
  ServiceId: string
  ServiceName: string
}

export interface EditedPart extends EditedItem {
  kind: 'part'
  PartName: string
  PartArticle: string
}

/** A service or a part as the editor of a bundle holds it. */
export type EditedBundleItem = EditedService | EditedPart

let itemCount = 0
const nextBundleItemKey = () => `b_${++itemCount}`

const newItem = () => ({ key: nextBundleItemKey(), Id: null, DefaultQuantity: 1, DefaultPrice: null })
export const newServiceItem = ({ Id, Name }: CatalogService): EditedService => ({ ...newItem(), kind: 'service', ServiceId: Id, ServiceName: Name })
export const newPartItem = (): EditedPart => ({ ...newItem(), kind: 'part', PartName: '', PartArticle: '' })

export function bundleItemFromApi({ Id, ServiceId, ServiceName, PartName, PartArticle, DefaultQuantity, DefaultPrice }: ServiceBundleItem): EditedBundleItem {
  const item = { key: nextBundleItemKey(), Id, DefaultQuantity, DefaultPrice }
  return ServiceId
    ? { ...item, kind: 'service', ServiceId, ServiceName: ServiceName ?? '' }
    : { ...item, kind: 'part', PartName: PartName ?? '', PartArticle: PartArticle ?? '' }
}

export const isNamed = (item: EditedBundleItem) => item.kind === 'service' || item.PartName.trim() !== ''

export function bundleItemToApi(item: EditedBundleItem, SortOrder: number): ServiceBundleBody['Items'][number] {
  const { Id, DefaultQuantity, DefaultPrice } = item
  return {
    Id,
    ServiceId: item.kind === 'service' ? item.ServiceId : null,
    PartName: item.kind === 'part' ? item.PartName.trim() : null,
    PartArticle: (item.kind === 'part' && item.PartArticle.trim()) || null,
    DefaultQuantity: DefaultQuantity && DefaultQuantity > 0 ? DefaultQuantity : 1,
    DefaultPrice,
    SortOrder,
  }
}
