import type { ReactNode } from 'react'
import type { ApiResponse } from '../../../../records/api'
import type { OrderDefect } from '../../../../records/orders'
import { type Outcome, outcomeOf } from '../../../core/outcomeOf'
import { translate } from '../../../i18n/translate'
import { FormDialog } from '../../../ui/dialogs/FormDialog'

export interface DefectConversion {
  defect: OrderDefect
  orderId: string
  onClose: () => void
  /** Gets the defect as it will be stored with its line. */
  onConvert: (converting: Promise<Outcome<OrderDefect>>) => void
}

interface ConversionDialogProps extends Pick<DefectConversion, 'onClose' | 'onConvert'> {
  title: string
  submitLabel: string
  convert: () => Promise<ApiResponse<OrderDefect>>
  children: ReactNode
}

/** Asks for what a defect lacks to become a line of the order. */
export function ConversionDialog({ convert, onConvert, ...dialog }: ConversionDialogProps) {
  function send() {
    const converting = convert()
    onConvert(outcomeOf(converting, ''))
    return converting
  }

  return <FormDialog isBinding busyLabel={dialog.submitLabel} send={send} failureText={translate('Ошибка сервера')} {...dialog} />
}
