import { IconPlus } from '@tabler/icons-react'
import { type FormEvent, useState } from 'react'
import type { CatalogService } from '../../../../records/catalogues'
import { outcomeOf } from '../../../core/outcomeOf'
import { apiClient } from '../../../core/requests'
import { useLoaded } from '../../../core/useLoaded'
import { toSearchText } from '../../../i18n/toSearchText'
import { translate } from '../../../i18n/translate'
import { useAccountPath } from '../../../shell/useAccountPath'
import { Button } from '../../../ui/buttons/Button'
import { Modal } from '../../../ui/dialogs/Modal'
import { EmptyState } from '../../../ui/feedback/EmptyState'
import { ErrorBox } from '../../../ui/feedback/ErrorBox'
import { LoadedContent } from '../../../ui/feedback/LoadedContent'
import { SearchField } from '../../../ui/lists/SearchField'
import { PickerList, PickerRow } from './PickerList'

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
  const [creating, setCreating] = useState(false)
  const [failure, setFailure] = useState('')

  const name = search.trim()
  const text = toSearchText(name)
  // Before the catalogue is here, nobody knows.
  const isMissing = name !== '' && services.data !== null && !services.data.some((service) => toSearchText(service.Name) === text)

  function select(service: CatalogService) {
    onSelect(service)
    onClose()
  }

  async function create(event: FormEvent) {
    event.preventDefault()
    const sent = event.currentTarget
    if (!isMissing || creating) return
    setCreating(true)
    setFailure('')
    const { content: created, error: refusal } = await outcomeOf(apiClient.post<CatalogService>(path, { Name: name }), translate('Ошибка сервера'))
    setCreating(false)
    setFailure(refusal)
    // Who has closed the dialog meanwhile doesn't want the service in the order.
    if (created && sent.isConnected) select(created)
  }

  return (
    <form onSubmit={(event) => void create(event)} className="flex h-full flex-col gap-3">
      {failure && <ErrorBox>{failure}</ErrorBox>}
      <SearchField autoFocus value={search} onChange={setSearch} placeholder={translate('Поиск или ввод новой услуги...')} />
      {isMissing && (
        <Button type="submit" variant="dashed" loading={creating}>
          {!creating && <IconPlus stroke={2} />}
          <span className="truncate">{creating ? translate('Создание...') : translate('Создать «{name}» и добавить', { name })}</span>
        </Button>
      )}
      <LoadedContent of={services}>
        {(all) => (
          <PickerList
            items={all.filter((service) => toSearchText(service.Name).includes(text))}
            search={text}
            empty={<EmptyState title={translate('Услуг пока нет')} hint={translate('Введите название в поле поиска, чтобы создать услугу')} />}
          >
            {(service) => (
              <PickerRow key={service.Id} onClick={() => select(service)}>
                {service.Name}
              </PickerRow>
            )}
          </PickerList>
        )}
      </LoadedContent>
    </form>
  )
}
