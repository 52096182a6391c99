import { IconPlus } from '@tabler/icons-react'
import { useState } from 'react'
import type { CatalogService } from '../../../records/catalogues'
import { apiClient } from '../../core/requests'
import { useLoaded } from '../../core/useLoaded'
import { toSearchText } from '../../i18n/toSearchText'
import { translate } from '../../i18n/translate'
import { withSoftHyphens } from '../../i18n/withSoftHyphens'
import { useAccountPath } from '../../shell/useAccountPath'
import { Modal } from '../../ui/dialogs/Modal'
import { EmptyState } from '../../ui/feedback/EmptyState'
import { LoadedContent } from '../../ui/feedback/LoadedContent'
import { Form } from '../../ui/forms/Form'
import { SubmitButton } from '../../ui/forms/SubmitButton'
import { PickerList, PickerRow } from '../../ui/lists/PickerList'
import { SearchField } from '../../ui/lists/SearchField'
import { searchRows } from '../../ui/lists/searchRows'

interface ServicePickerDialogProps {
  open: boolean
  onClose: () => void
  onSelect: (service: CatalogService) => void
}

/** Chooses a service of the shop's catalogue, or adds the one that is missing there. */
export const ServicePickerDialog = ({ open, ...picker }: ServicePickerDialogProps) => (
  <Modal open={open} onClose={picker.onClose} title={translate('Выбор услуги')} size="lg">
    <ServicePicker {...picker} />
  </Modal>
)

/** Lives only while the dialog is open: each opening begins with the present catalogue. */
function ServicePicker({ onClose, onSelect }: Omit<ServicePickerDialogProps, 'open'>) {
  const path = `${useAccountPath()}/auto-service-services`
  const services = useLoaded<CatalogService[]>(path, translate('Не удалось загрузить услуги'))
  const [search, setSearch] = useState('')

  const name = search.trim()
  // Unknown until the catalogue has been loaded.
  const isMissing = name !== '' && services.data?.every((service) => toSearchText(service.Name) !== toSearchText(name)) === true

  function select(service: CatalogService) {
    onSelect(service)
    onClose()
  }

  return (
    <div className="flex h-full flex-col gap-3">
      <Form
        send={() => apiClient.post<CatalogService>(path, { Name: name })}
        failureText={translate('Ошибка сервера')}
        // Who has closed the dialog meanwhile doesn't want the service in the order.
        onSaved={(created, isOpen) => isOpen && select(created)}
      >
        <SearchField autoFocus value={search} onChange={setSearch} placeholder={translate('Поиск или ввод новой услуги...')} />
        {isMissing ? (
          <SubmitButton
            variant="dashed"
            icon={<IconPlus stroke={2} />}
            submitLabel={translate('Создать «{name}» и добавить', { name })}
            busyLabel={translate('Создание...')}
          />
        ) : (
          // While there is nothing to add, the Enter key does nothing.
          <input type="submit" hidden disabled />
        )}
      </Form>
      <LoadedContent of={services}>
        {(all) => (
          <PickerList
            items={searchRows(all, name, (service) => [service.Name])}
            search={name}
            empty={<EmptyState title={translate('Услуг пока нет')} hint={translate('Введите название в поле поиска, чтобы создать услугу')} />}
          >
            {(service) => (
              <PickerRow key={service.Id} onClick={() => select(service)}>
                {withSoftHyphens(service.Name)}
              </PickerRow>
            )}
          </PickerList>
        )}
      </LoadedContent>
    </div>
  )
}
