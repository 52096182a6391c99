import { type FormEvent, useState } from 'react'
import { type DefectBody, DefectSeverity, defectSeverityLabels, type OrderDefect } from '../../../../records/orders'
import { createDefect, updateDefect } from '../../../core/api'
import { outcomeOf } from '../../../core/outcomeOf'
import { translate } from '../../../i18n/translate'
import { useNav } from '../../../shell/NavigationProvider'
import { bringIntoView } from '../../../ui/bringIntoView'
import { Button } from '../../../ui/buttons/Button'
import { ErrorBox } from '../../../ui/feedback/ErrorBox'
import { FormField } from '../../../ui/forms/FormField'
import { Select, TextArea } from '../../../ui/forms/inputs'
import { textOrNull } from '../orderDraft'

const severities = Object.values(DefectSeverity)

interface DefectFormProps {
  orderId: string
  /** Null for a new one. */
  defect: OrderDefect | null
  onSaved: (defect: OrderDefect) => void
  onClose: () => void
}

/** Stands in the list in the place of the defect's row. */
export function DefectForm({ orderId, defect, onSaved, onClose }: DefectFormProps) {
  const { accountId = '' } = useNav()
  const [typed, setTyped] = useState({
    Description: defect?.Description ?? '',
    Severity: defect?.Severity ?? DefectSeverity.Warning,
    RecommendationText: defect?.RecommendationText ?? '',
  })
  const [showInvalid, setShowInvalid] = useState(false)
  const [saving, setSaving] = useState(false)
  const [error, setError] = useState('')
  const change = (changes: Partial<typeof typed>) => setTyped((known) => ({ ...known, ...changes }))
  const isNameless = !typed.Description.trim()

  async function save(event: FormEvent) {
    event.preventDefault()
    const sent = event.currentTarget
    setShowInvalid(true)
    if (saving || isNameless) return

    setSaving(true)
    setError('')
    const body: DefectBody = { ...typed, Description: typed.Description.trim(), RecommendationText: textOrNull(typed.RecommendationText) }
    const { content: saved, error: failure } = await outcomeOf(
      defect ? updateDefect(accountId, orderId, defect.Id, body) : createDefect(accountId, orderId, body),
      translate('Ошибка сервера'),
    )
    setSaving(false)
    setError(failure)
    if (saved) onSaved(saved)
    // Meanwhile another defect's form may have taken its place.
    if (saved && sent.isConnected) onClose()
  }

  return (
    <li ref={bringIntoView} className="scroll-my-4 border-b border-line bg-page p-3 first:rounded-t-[11px] @min-[50em]:p-4">
      <form noValidate onSubmit={(event) => void save(event)} className="flex flex-col gap-4">
        {error && <ErrorBox>{error}</ErrorBox>}
        <div className="grid gap-4 @min-[50em]:grid-cols-2">
          <FormField label={translate('Описание')} required error={showInvalid && isNameless && translate('Описание дефекта обязательно')}>
            <TextArea
              rows={2}
              autoFocus
              placeholder={translate('Что обнаружили')}
              value={typed.Description}
              onChange={({ target }) => change({ Description: target.value })}
            />
          </FormField>
          <FormField label={translate('Рекомендация')}>
            <TextArea
              rows={2}
              placeholder={translate('Что рекомендуем')}
              value={typed.RecommendationText}
              onChange={({ target }) => change({ RecommendationText: target.value })}
            />
          </FormField>
        </div>
        <div className="flex flex-wrap items-end justify-between gap-x-4 gap-y-4">
          <FormField label={translate('Важность')} className="grow @min-[50em]:max-w-60">
            <Select value={typed.Severity} onChange={({ target }) => change({ Severity: severities[target.selectedIndex] })}>
              {severities.map((severity) => (
                <option key={severity} value={severity}>
                  {translate(defectSeverityLabels[severity])}
                </option>
              ))}
            </Select>
          </FormField>
          <div className="flex grow justify-end gap-2">
            <Button variant="ghost" onClick={onClose}>
              {translate('Отмена')}
            </Button>
            <Button type="submit" variant="primary" loading={saving} className="min-w-20">
              OK
            </Button>
          </div>
        </div>
      </form>
    </li>
  )
}
