import { useState } from 'react'
import type { DefectToPartBody } from '../../../../records/orders'
import { convertDefectToPart } from '../../../core/api'
import { formatMoney } from '../../../i18n/formatMoney'
import { translate } from '../../../i18n/translate'
import { useNav } from '../../../shell/NavigationProvider'
import { FormField } from '../../../ui/forms/FormField'
import { NumberInput } from '../../../ui/forms/NumberInput'
import { TextField } from '../../../ui/forms/TextField'
import { textOrNull } from '../orderDraft'
import { ConversionDialog, type DefectConversion } from './ConversionDialog'

const PART_NAME_LENGTH = 128

export function DefectToPartDialog({ defect, orderId, ...dialog }: DefectConversion) {
  const { accountId } = useNav()
  const [name, setName] = useState(defect.Description.slice(0, PART_NAME_LENGTH))
  const [article, setArticle] = useState('')
  const [brand, setBrand] = useState('')
  const [quantity, setQuantity] = useState<number | null>(1)
  const [price, setPrice] = useState<number | null>(null)

  const toPart = (): DefectToPartBody => ({
    PartName: name.trim(),
    Article: textOrNull(article),
    Brand: textOrNull(brand),
    Qty: quantity || 1,
    PricePerUnit: price ?? 0,
  })

  return (
    <ConversionDialog
      {...dialog}
      title={translate('Превратить дефект в строку запчастей')}
      submitLabel={translate('Добавить в запчасти')}
      convert={() => convertDefectToPart(accountId, orderId, defect.Id, toPart())}
    >
      <TextField label={translate('Название запчасти')} placeholder={translate('Например, Колодки передние')} value={name} onChange={setName} />
      <div className="grid grid-cols-2 gap-4">
        <TextField label={translate('Артикул')} value={article} onChange={setArticle} />
        <TextField label={translate('Бренд')} value={brand} onChange={setBrand} />
        <FormField label={translate('Кол-во')}>
          <NumberInput integer value={quantity} onChange={setQuantity} />
        </FormField>
        <FormField label={translate('Цена за ед.')}>
          <NumberInput placeholder={formatMoney(0)} value={price} onChange={setPrice} />
        </FormField>
      </div>
    </ConversionDialog>
  )
}
