import { IconCheck, IconPlus, IconTrash } from '@tabler/icons-react'
import { useState } from 'react'
import type { VehicleRecommendation } from '../../../records/clients'
import { translate } from '../../i18n/translate'
import { Button } from '../../ui/buttons/Button'
import { IconButton } from '../../ui/buttons/IconButton'

type StoredChange = (recommendation: VehicleRecommendation) => Promise<void>

interface RecommendationItemProps {
  recommendation: VehicleRecommendation
  /** The line below its text. */
  details: string
  onComplete?: StoredChange
  onDelete?: StoredChange
  onAddAsNote?: () => void
}

export function RecommendationItem({ recommendation, details, onComplete, onDelete, onAddAsNote }: RecommendationItemProps) {
  const [busy, setBusy] = useState(false)

  async function store(change: StoredChange) {
    setBusy(true)
    await change(recommendation)
    setBusy(false)
  }

  return (
    <fieldset aria-label={recommendation.Text} className="flex min-w-0 flex-wrap items-center justify-end gap-2">
      <div className="grow basis-48">
        <p className={`wrap-anywhere whitespace-pre-line ${recommendation.CompletedAt ? 'text-muted line-through' : ''}`}>
          {recommendation.Text}
        </p>
        {details && <p className="text-xs text-muted">{details}</p>}
      </div>
      <div className="flex items-center gap-2">
        {onAddAsNote && (
          <IconButton title={translate('Добавить в заметки заказа')} onClick={onAddAsNote}>
            <IconPlus />
          </IconButton>
        )}
        {onComplete && (
          <Button size="sm" title={translate('Отметить выполненной')} disabled={busy} onClick={() => void store(onComplete)}>
            <IconCheck stroke={2} />
            {translate('Выполнено')}
          </Button>
        )}
        {onDelete && (
          <IconButton title={translate('Удалить')} disabled={busy} onClick={() => void store(onDelete)}>
            <IconTrash />
          </IconButton>
        )}
      </div>
    </fieldset>
  )
}
