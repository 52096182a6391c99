import { IconTrash } from '@tabler/icons-react'
import { translate } from '../../i18n/translate'
import { Badge } from '../../ui/Badge'
import { IconButton } from '../../ui/buttons/IconButton'
import { FormField } from '../../ui/forms/FormField'
import { TextInput } from '../../ui/forms/inputs'
import { NumberInput } from '../../ui/forms/NumberInput'
import { NamedItem } from '../../ui/lists/NamedItem'
import type { EditedBundleItem, EditedPart } from './bundleItems'

interface BundleItemRowProps {
  item: EditedBundleItem
  onChange: (change: Partial<EditedPart>) => void
  onRemove: () => void
}

/** A service or a part of the bundle, with the quantity and the price that an order begins with. */
export const BundleItemRow = ({ item, onChange, onRemove }: BundleItemRowProps) => (
  <NamedItem name={item.kind === 'service' ? item.ServiceName : item.PartName} className="grid grid-cols-[minmax(0,1fr)_auto] items-center gap-x-3 gap-y-2 py-3 sm:grid-cols-[5.5rem_minmax(0,1fr)_auto]">
    <div>{item.kind === 'service' ? <Badge tone="accent">{translate('Услуга')}</Badge> : <Badge>{translate('Запчасть')}</Badge>}</div>
    <div className="max-sm:order-1 max-sm:col-span-2">
      {item.kind === 'service' ? <p className="font-medium wrap-anywhere">{item.ServiceName}</p> : <PartFields part={item} onChange={onChange} />}
    </div>
    <IconButton title={translate('Удалить')} onClick={onRemove}>
      <IconTrash />
    </IconButton>
    <div className="grid grid-cols-[repeat(auto-fit,minmax(min(100%,6.5em),1fr))] items-end gap-3 max-sm:order-2 max-sm:col-span-2 sm:col-start-2 sm:flex sm:gap-6">
      <FormField label={translate('Количество')} className="sm:flex-row sm:items-center">
        <NumberInput
          compact
          className="sm:w-24"
          value={item.DefaultQuantity}
          onChange={(DefaultQuantity) => onChange({ DefaultQuantity })}
          // Not while it is being typed: 0,5 begins with a zero.
          onBlur={({ target }) => (item.DefaultQuantity === 0 || !target.value) && onChange({ DefaultQuantity: 1 })}
        />
      </FormField>
      <FormField label={translate('Цена по умолчанию')} className="sm:flex-row sm:items-center">
        <NumberInput
          compact
          placeholder="—"
          className="sm:w-32"
          correct={(typed) => typed && Math.max(typed, 0)}
          value={item.DefaultPrice}
          onChange={(DefaultPrice) => onChange({ DefaultPrice })}
        />
      </FormField>
    </div>
  </NamedItem>
)

function PartFields({ part, onChange }: { part: EditedPart; onChange: BundleItemRowProps['onChange'] }) {
  const name = translate('Название запчасти')
  const article = translate('Артикул (опц.)')
  return (
    <div className="grid gap-2 sm:grid-cols-[minmax(0,1fr)_10rem]">
      <TextInput
        compact
        // A row that was just added is filled in next.
        autoFocus={part.Id === null}
        aria-label={name}
        placeholder={name}
        value={part.PartName}
        onChange={({ target }) => onChange({ PartName: target.value })}
      />
      <TextInput
        compact
        aria-label={article}
        placeholder={article}
        value={part.PartArticle}
        onChange={({ target }) => onChange({ PartArticle: target.value })}
      />
    </div>
  )
}
