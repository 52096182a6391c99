import { useState } from 'react'
import type { Master } from '../../../../records/finance'
import { putLast } from '../../../core/putLast'
import type { Loaded } from '../../../core/useLoaded'
import { NewMasterDialog } from '../../../finance/masters/NewMasterDialog'
import { translate } from '../../../i18n/translate'
import { CreatableCombobox } from '../../../ui/forms/CreatableCombobox'
import { FormField } from '../../../ui/forms/FormField'
import type { OrderDraft } from '../orderDraft'
import { AddRecordButton } from './AddRecordButton'

interface ReceptionMasterChoiceProps {
  draft: OrderDraft
  changeFields: (fields: Partial<OrderDraft>) => void
  masters: Loaded<Master[]>
}

export function ReceptionMasterChoice({ draft, changeFields, masters }: ReceptionMasterChoiceProps) {
  const [isAdding, setIsAdding] = useState(false)
  const offered = masters.data ?? []
  const choose = (master: Master | undefined) => master && changeFields({ ReceptionManagerId: master.Id, ReceptionManagerName: master.FullName })

  return (
    <div>
      <FormField label={translate('Мастер-приёмщик')} error={masters.error}>
        <CreatableCombobox
          items={offered.map(({ Id, FullName }) => ({ id: Id, label: FullName }))}
          value={draft.ReceptionManagerId ?? ''}
          selectedLabel={draft.ReceptionManagerName ?? undefined}
          onChange={(id) => choose(offered.find(({ Id }) => Id === id))}
          searching={masters.pending}
          placeholder={translate('Выберите мастера-приёмщика...')}
        />
      </FormField>
      <AddRecordButton label={translate('Добавить нового мастера')} onClick={() => setIsAdding(true)} />
      {isAdding && (
        <NewMasterDialog
          onClose={() => setIsAdding(false)}
          onSaved={(master, isOpen) => {
            masters.setData((known) => putLast(known, master))
            // Closed meanwhile, the dialog may have given way to another choice.
            if (isOpen) choose(master)
          }}
        />
      )}
    </div>
  )
}
