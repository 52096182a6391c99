import { useState } from 'react'
import type { RecommendationBody } from '../../../records/clients'
import { translate } from '../../i18n/translate'
import { FormDialog } from '../../ui/dialogs/FormDialog'
import { FieldGroup, FormField } from '../../ui/forms/FormField'
import { NumberInput } from '../../ui/forms/NumberInput'
import { TextField } from '../../ui/forms/TextField'

interface NewRecommendationDialogProps {
  onClose: () => void
  /** Says whether the recommendation has been stored. */
  onSubmit: (recommendation: RecommendationBody) => Promise<boolean>
}

export function NewRecommendationDialog({ onClose, onSubmit }: NewRecommendationDialogProps) {
  const [text, setText] = useState('')
  const [mileage, setMileage] = useState<number | null>(null)
  const [day, setDay] = useState('')

  async function send() {
    const isStored = await onSubmit({ Text: text.trim(), DueAtMileage: mileage, DueAt: day || null })
    return isStored ? {} : { Errors: [translate('Не удалось сохранить')] }
  }

  return (
    <FormDialog title={translate('Новая рекомендация')} send={send} onClose={onClose}>
      <TextField
        autoFocus
        rows={3}
        label={translate('Что рекомендуем')}
        placeholder={translate('Например: при 100 000 км заменить ремень ГРМ')}
        error={!text.trim() && translate('Введите текст рекомендации')}
        value={text}
        onChange={setText}
      />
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
        <TextField type="date" label={translate('Или до даты')} value={day} onChange={setDay} />
      </FieldGroup>
    </FormDialog>
  )
}
