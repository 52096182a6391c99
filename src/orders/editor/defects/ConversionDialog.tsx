import { type FormEvent, type ReactNode, useState } from 'react'
import type { ApiResponse } from '../../../../records/api'
import type { OrderDefect } from '../../../../records/orders'
import { type Outcome, outcomeOf } from '../../../core/outcomeOf'
import { translate } from '../../../i18n/translate'
import { Button } from '../../../ui/buttons/Button'
import { DialogButtons, Modal } from '../../../ui/dialogs/Modal'
import { ErrorBox } from '../../../ui/feedback/ErrorBox'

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
export function ConversionDialog({ title, submitLabel, convert, onClose, onConvert, children }: ConversionDialogProps) {
  const [saving, setSaving] = useState(false)
  const [error, setError] = useState('')

  async function submit(event: FormEvent) {
    event.preventDefault()
    if (saving) return
    setSaving(true)
    setError('')
    const converting = outcomeOf(convert(), translate('Ошибка сервера'))
    onConvert(converting)
    const { content: converted, error: failure } = await converting
    setSaving(false)
    setError(failure)
    if (converted) onClose()
  }

  return (
    <Modal open onClose={onClose} title={title}>
      <form noValidate onSubmit={(event) => void submit(event)}>
        {error && <ErrorBox className="mb-4">{error}</ErrorBox>}
        <div className="flex flex-col gap-4">{children}</div>
        <DialogButtons>
          <Button variant="ghost" onClick={onClose}>
            {translate('Отмена')}
          </Button>
          <Button type="submit" variant="primary" loading={saving} wraps>
            {submitLabel}
          </Button>
        </DialogButtons>
      </form>
    </Modal>
  )
}
