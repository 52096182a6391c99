import { useState } from 'react'
import { convertDefectToService } from '../../../core/api'
import { formatMoney } from '../../../i18n/formatMoney'
import { translate } from '../../../i18n/translate'
import { useNav } from '../../../shell/NavigationProvider'
import { FormField } from '../../../ui/forms/FormField'
import { NumberInput } from '../../../ui/forms/NumberInput'
import { ConversionDialog, type DefectConversion } from './ConversionDialog'

export function DefectToServiceDialog({ defect, orderId, ...dialog }: DefectConversion) {
  const { accountId } = useNav()
  const [price, setPrice] = useState<number | null>(null)
  return (
    <ConversionDialog
      {...dialog}
      title={translate('Превратить дефект в строку работ')}
      submitLabel={translate('Добавить в работы')}
      convert={() => convertDefectToService(accountId, orderId, defect.Id, { PricePerUnit: price })}
    >
      <p>{translate('В заказе появится новая строка услуг с описанием из дефекта. Укажите цену — она попадёт в тариф «Цена × 1».')}</p>
      <FormField label={translate('Цена')}>
        <NumberInput autoFocus placeholder={formatMoney(0)} value={price} onChange={setPrice} />
      </FormField>
    </ConversionDialog>
  )
}
