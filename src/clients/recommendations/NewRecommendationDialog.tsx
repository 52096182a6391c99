import { type FormEvent, useState } from 'react'
import type { RecommendationBody } from '../../../records/clients'
import { translate } from '../../i18n/translate'
import { Button } from '../../ui/buttons/Button'
import { DialogButtons, Modal } from '../../ui/dialogs/Modal'
import { ErrorBox } from '../../ui/feedback/ErrorBox'
import { FieldGroup, FormField } from '../../ui/forms/FormField'
import { TextArea, TextInput } from '../../ui/forms/inputs'
import { NumberInput } from '../../ui/forms/NumberInput'

interface NewRecommendationDialogProps {
  open: boolean
  onClose: () => void
  /** Says whether the recommendation has been stored. */
  onSubmit: (recommendation: RecommendationBody) => Promise<boolean>
}

export function NewRecommendationDialog({ open, ...form }: NewRecommendationDialogProps) {
  return (
    <Modal open={open} onClose={form.onClose} title={translate('Новая рекомендация')}>
      <RecommendationForm {...form} />
    </Modal>
  )
}

/** Lives only while the dialog is open: each opening begins with empty fields. */
function RecommendationForm({ onClose, onSubmit }: Omit<NewRecommendationDialogProps, 'open'>) {
  const [text, setText] = useState('')
  const [mileage, setMileage] = useState<number | null>(null)
  const [day, setDay] = useState('')
  const [saving, setSaving] = useState(false)
  const [error, setError] = useState('')

  async function save(event: FormEvent) {
    event.preventDefault()
    // The dialog may stand inside the form of a page.
    event.stopPropagation()
    const sent = event.currentTarget
    if (saving) return
    if (!text.trim()) {
      setError(translate('Введите текст рекомендации'))
      return
    }
    setSaving(true)
    setError('')
    const isStored = await onSubmit({ Text: text.trim(), DueAtMileage: mileage, DueAt: day || null })
    setSaving(false)
    if (!isStored) setError(translate('Не удалось сохранить'))
    // Closed meanwhile, the dialog may by now hold another text.
    else if (sent.isConnected) onClose()
  }

  return (
    <form noValidate onSubmit={(event) => void save(event)}>
      <div className="flex flex-col gap-4">
        <FormField label={translate('Что рекомендуем')}>
          <TextArea
            autoFocus
            rows={3}
            placeholder={translate('Например: при 100 000 км заменить ремень ГРМ')}
            value={text}
            onChange={(event) => setText(event.target.value)}
          />
        </FormField>
        <FieldGroup>
          <FormField label={translate('При пробеге, км')}>
            <NumberInput
              integer
              correct={(typed) => typed && Math.max(typed, 0)}
              placeholder={translate('например, 100000')}
              className="text-start"
              value={mileage}
              onChange={setMileage}
            />
          </FormField>
          <FormField label={translate('Или до даты')}>
            <TextInput type="date" value={day} onChange={(event) => setDay(event.target.value)} />
          </FormField>
        </FieldGroup>
        {error && <ErrorBox>{error}</ErrorBox>}
      </div>
      <DialogButtons>
        <Button variant="ghost" onClick={onClose}>
          {translate('Отмена')}
        </Button>
        <Button type="submit" variant="primary" loading={saving}>
          {translate('Сохранить')}
        </Button>
      </DialogButtons>
    </form>
  )
}
