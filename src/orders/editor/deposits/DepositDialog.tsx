import { type FormEvent, useState } from 'react'
import type { OrderDeposit } from '../../../../records/orders'
import { outcomeOf } from '../../../core/outcomeOf'
import { apiClient } from '../../../core/requests'
import { useTrackOpen } from '../../../core/telemetry'
import { translate } from '../../../i18n/translate'
import { Button } from '../../../ui/buttons/Button'
import { DialogButtons, Modal } from '../../../ui/dialogs/Modal'
import { ErrorBox } from '../../../ui/feedback/ErrorBox'
import { FormField } from '../../../ui/forms/FormField'
import { NumberInput } from '../../../ui/forms/NumberInput'

interface DepositDialogProps {
  /** The deposits' address at the back end. */
  path: string
  /** Null for a new one. */
  deposit: OrderDeposit | null
  onClose: () => void
  onSaved: (deposit: OrderDeposit) => void
}

export function DepositDialog({ path, deposit, onClose, onSaved }: DepositDialogProps) {
  const [amount, setAmount] = useState(deposit?.Amount ?? null)
  const [showInvalid, setShowInvalid] = useState(false)
  const [saving, setSaving] = useState(false)
  const [error, setError] = useState('')
  const isValid = amount !== null && amount > 0
  useTrackOpen('form_open', 'deposit.create')

  async function save(event: FormEvent) {
    event.preventDefault()
    const sent = event.currentTarget
    setShowInvalid(true)
    if (saving || !isValid) return

    setSaving(true)
    setError('')
    const body = { Amount: amount }
    const { content: saved, error: failure } = await outcomeOf(
      deposit ? apiClient.put<OrderDeposit>(`${path}/${deposit.Id}`, body) : apiClient.post<OrderDeposit>(path, body),
      translate('Ошибка сервера'),
    )
    setSaving(false)
    setError(failure)
    if (saved) onSaved(saved)
    // Closed meanwhile, the dialog may by now show another deposit.
    if (saved && sent.isConnected) onClose()
  }

  return (
    <Modal open onClose={onClose} title={deposit ? translate('Редактирование задатка') : translate('Новый задаток')} size="sm">
      <form noValidate onSubmit={(event) => void save(event)}>
        {error && <ErrorBox className="mb-4">{error}</ErrorBox>}
        <FormField label={translate('Сумма')} required error={showInvalid && !isValid && translate('Сумма должна быть больше нуля')}>
          <NumberInput autoFocus placeholder={translate('Введите сумму...')} value={amount} onChange={setAmount} />
        </FormField>
        <DialogButtons>
          <Button variant="ghost" onClick={onClose}>
            {translate('Отмена')}
          </Button>
          <Button type="submit" variant="primary" loading={saving}>
            {saving ? translate('Сохранение...') : deposit ? translate('Сохранить') : translate('Добавить')}
          </Button>
        </DialogButtons>
      </form>
    </Modal>
  )
}
