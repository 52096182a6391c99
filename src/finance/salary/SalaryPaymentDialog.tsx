import { useLayoutEffect, useRef, useState } from 'react'
import type { ApiResponse } from '../../../records/api'
import type { SalaryPayment } from '../../../records/finance'
import { apiClient } from '../../core/requests'
import { useTrackOpen } from '../../core/telemetry'
import { useSendIfUnchanged } from '../../core/useSendIfUnchanged'
import { translate } from '../../i18n/translate'
import { useAccountPath } from '../../shell/useAccountPath'
import { FormDialog } from '../../ui/dialogs/FormDialog'
import { FieldGroup, FormField } from '../../ui/forms/FormField'
import { NumberInput } from '../../ui/forms/NumberInput'
import { TextField } from '../../ui/forms/TextField'
import { todayIsoDate } from '../reports/periods'

interface PaymentForm {
  Amount: number | null
  PaidAt: string
  PeriodFrom: string
  PeriodTo: string
  Note: string
}

interface SalaryPaymentDialogProps<Figure> {
  masterId: string
  masterName: string
  /** Stands in the fields until something else is typed there, also when it changes meanwhile. */
  suggestion?: Pick<PaymentForm, 'Amount' | 'PeriodFrom' | 'PeriodTo'>
  /** By what he is paid, as it is by now: somebody else may have paid him for the same work. */
  readFigure: () => Promise<ApiResponse<Figure>>
  /** Tells what isn't any more as the screen has it. */
  findChange: (present: Figure, known?: Figure) => string | false
  onClose: () => void
  onSaved: (payment: SalaryPayment) => void
}

/** Records what a master was paid. */
export function SalaryPaymentDialog<Figure>({ masterId, masterName, suggestion, readFigure, findChange, ...dialog }: SalaryPaymentDialogProps<Figure>) {
  const path = `${useAccountPath()}/auto-service-masters/${masterId}/salary-payments`
  const [typed, setTyped] = useState<Partial<PaymentForm>>(() => ({ PaidAt: todayIsoDate() }))
  const payment = { Amount: null, PaidAt: '', PeriodFrom: '', PeriodTo: '', Note: '', ...suggestion, ...typed }
  const change = (fields: Partial<PaymentForm>) => setTyped((known) => ({ ...known, ...fields }))
  const amountField = useRef<HTMLInputElement>(null)
  const sendIfUnchanged = useSendIfUnchanged(readFigure)
  useTrackOpen('form_open', 'salary.pay')

  const suggestedAmount = typed.Amount === undefined && suggestion?.Amount
  useLayoutEffect(() => {
    // It comes when the field has the focus already: the first digit that is typed takes its place all the same.
    if (suggestedAmount && document.activeElement === amountField.current) amountField.current?.select()
  }, [suggestedAmount])

  return (
    <FormDialog
      title={translate('Выплата: {name}', { name: masterName })}
      size="lg"
      isBinding
      send={() => sendIfUnchanged(() => apiClient.post<SalaryPayment>(path, payment), findChange)}
      {...dialog}
    >
      <FieldGroup>
        <FormField label={translate('Сумма')} required error={!(payment.Amount && payment.Amount > 0) && translate('Сумма должна быть больше нуля')}>
          <NumberInput ref={amountField} autoFocus placeholder="0.00" value={payment.Amount} onChange={(Amount) => change({ Amount })} />
        </FormField>
        <TextField type="date" required label={translate('Дата выплаты')} value={payment.PaidAt} onChange={(PaidAt) => change({ PaidAt })} />
        <TextField type="date" label={translate('Период с')} value={payment.PeriodFrom} onChange={(PeriodFrom) => change({ PeriodFrom })} />
        <TextField type="date" label={translate('Период по')} value={payment.PeriodTo} onChange={(PeriodTo) => change({ PeriodTo })} />
        <TextField
          rows={2}
          label={translate('Комментарий')}
          placeholder={translate('Например: аванс, премия и т.п.')}
          className="sm:col-span-2"
          value={payment.Note}
          onChange={(Note) => change({ Note })}
        />
      </FieldGroup>
    </FormDialog>
  )
}
