import { useState } from 'react'
import type { WarehousePart } from '../../../records/finance'
import { apiClient } from '../../core/requests'
import { translate } from '../../i18n/translate'
import { FormDialog } from '../../ui/dialogs/FormDialog'
import { FieldGroup, FormField } from '../../ui/forms/FormField'
import { NumberInput } from '../../ui/forms/NumberInput'
import { TextField } from '../../ui/forms/TextField'
import { PiecesInput } from './PiecesInput'

interface NewPartDialogProps {
  /** The stock's address at the back end. */
  path: string
  onSaved: (part: WarehousePart) => void
  onClose: () => void
}

/** Adds a part that lies on the shelf already. */
export function NewPartDialog({ path, ...dialog }: NewPartDialogProps) {
  const [texts, setTexts] = useState({ Name: '', Article: '', Brand: '' })
  const [price, setPrice] = useState<number | null>(null)
  const [quantity, setQuantity] = useState(1)
  const textField = (name: keyof typeof texts) => ({ value: texts[name], onChange: (text: string) => setTexts({ ...texts, [name]: text }) })
  return (
    <FormDialog
      title={translate('Добавить запчасть на склад')}
      submitLabel={translate('Добавить')}
      busyLabel={translate('Добавление…')}
      failureText={translate('Ошибка сервера')}
      disabled={!texts.Name.trim()}
      send={() =>
        apiClient.post<WarehousePart>(path, {
          ...texts,
          SupplierCode: 'manual',
          PurchasePrice: price ?? 0,
          OrderedQuantity: quantity,
          OfferKey: null,
          AutoReceive: true,
        })
      }
      {...dialog}
    >
      <TextField autoFocus required label={translate('Наименование')} placeholder={translate('Например: Насос ГУР')} {...textField('Name')} />
      <FieldGroup>
        <TextField label={translate('Артикул')} placeholder="ABC-12345" {...textField('Article')} />
        <TextField label={translate('Бренд')} placeholder="Bosch" {...textField('Brand')} />
        <FormField label={translate('Закупочная цена')}>
          <NumberInput placeholder="0.00" correct={(typed) => typed && Math.max(typed, 0)} value={price} onChange={setPrice} />
        </FormField>
        <FormField label={translate('Количество')}>
          <PiecesInput value={quantity} onChange={setQuantity} />
        </FormField>
      </FieldGroup>
      <p className="text-muted">{translate('Запчасть будет автоматически оприходована на склад.')}</p>
    </FormDialog>
  )
}
