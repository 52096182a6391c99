import { useState } from 'react'
import type { Master } from '../../../records/finance'
import { apiClient } from '../../core/requests'
import { translate } from '../../i18n/translate'
import { useAccountPath } from '../../shell/useAccountPath'
import { FormDialog } from '../../ui/dialogs/FormDialog'
import { emptyMasterForm, MasterFields } from './MasterFields'

interface NewMasterDialogProps {
  onClose: () => void
  onSaved: (master: Master, isOpen: boolean) => void
}

export function NewMasterDialog(dialog: NewMasterDialogProps) {
  const path = `${useAccountPath()}/auto-service-masters`
  const [values, setValues] = useState(emptyMasterForm)
  return (
    <FormDialog title={translate('Новый мастер')} send={() => apiClient.post<Master>(path, values)} {...dialog}>
      <MasterFields inDialog values={values} onChange={setValues} />
    </FormDialog>
  )
}
