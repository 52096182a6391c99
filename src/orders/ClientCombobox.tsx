import { useState } from 'react'
import { type AutoServiceClient, clientDisplayName } from '../../records/clients'
import { useLoaded } from '../core/useLoaded'
import { translate } from '../i18n/translate'
import { useAccountPath } from '../shell/useAccountPath'
import { CreatableCombobox } from '../ui/forms/CreatableCombobox'
import { useDebouncedValue } from '../ui/lists/useDebouncedValue'

interface ClientComboboxProps {
  client: AutoServiceClient | null
  onChange: (client: AutoServiceClient) => void
}

/** Chooses one of the shop's clients, whom the server finds as one types: a shop may have many thousands. */
export function ClientCombobox({ client, onChange }: ClientComboboxProps) {
  const accountPath = useAccountPath()
  const [isOpened, setIsOpened] = useState(false)
  const [typed, setTyped] = useState('')
  const search = useDebouncedValue(typed.trim())
  const query = new URLSearchParams({ search, take: '50' })
  const { data, former, loading, error, reload } = useLoaded<AutoServiceClient[]>(
    isOpened ? `${accountPath}/auto-service-clients?${query}` : null,
    translate('Не удалось загрузить список клиентов'),
  )
  const found = data ?? former ?? []

  return (
    <CreatableCombobox
      items={found.map((each) => ({ id: each.Id, label: clientLabelWithInn(each), details: phonesAndPlates(each) }))}
      value={client?.Id ?? ''}
      selectedLabel={client ? clientLabelWithInn(client) : undefined}
      onChange={(id) => {
        const chosen = found.find((each) => each.Id === id)
        if (chosen) onChange(chosen)
      }}
      onSearch={(text) => {
        setIsOpened(true)
        setTyped(text)
        // On opening: clients and vehicles may have been added since. After a search the whole list is asked for anyway.
        if (!text && !search) reload()
      }}
      searching={loading || search !== typed.trim()}
      searchError={error}
      placeholder={translate('Выберите клиента...')}
    />
  )
}

function clientLabelWithInn(client: AutoServiceClient): string {
  const name = clientDisplayName(client)
  return client.INN ? translate('{name} · ИНН {inn}', { name, inn: client.INN }) : name
}

/** "+7 900 555-02-98 · А123ВС77, Т562МА178" */
function phonesAndPlates({ Phone, AdditionalPhone, Vehicles = [] }: AutoServiceClient): string {
  const plates = Vehicles.flatMap(({ LicensePlate }) => LicensePlate ?? [])
  return [Phone, AdditionalPhone, plates.join(', ')].filter(Boolean).join(' · ')
}
