import { useState } from 'react'
import type { CatalogService } from '../../../records/catalogues'
import { apiClient } from '../../core/requests'
import { translate } from '../../i18n/translate'
import { useAccountPath } from '../../shell/useAccountPath'
import { FormDialog } from '../../ui/dialogs/FormDialog'
import { TextField } from '../../ui/forms/TextField'

interface ServiceEditDialogProps {
  /** Null for a new one. */
  service: CatalogService | null
  onSaved: (service: CatalogService) => void
  onClose: () => void
}

/** Names a service. */
export function ServiceEditDialog({ service, onSaved, onClose }: ServiceEditDialogProps) {
  const path = `${useAccountPath()}/auto-service-services`
  const [name, setName] = useState(service?.Name ?? '')

  return (
    <FormDialog
      title={service ? translate('Редактирование услуги') : translate('Новая услуга')}
      size="sm"
      submitLabel={service ? translate('Сохранить') : translate('Создать')}
      busyLabel={translate('Сохранение...')}
      send={async () => {
        const body = { Name: name.trim() }
        // A colleague may have renamed it meanwhile.
        if (body.Name === service?.Name) return { Content: service }
        return service ? apiClient.put<CatalogService>(`${path}/${service.Id}`, body) : apiClient.post<CatalogService>(path, body)
      }}
      failureText={translate('Ошибка сервера')}
      onSaved={onSaved}
      onClose={onClose}
    >
      <TextField
        autoFocus
        required
        label={translate('Название')}
        error={!name.trim() && translate('Название обязательно')}
        placeholder={translate('Введите название услуги...')}
        value={name}
        onChange={setName}
      />
    </FormDialog>
  )
}
