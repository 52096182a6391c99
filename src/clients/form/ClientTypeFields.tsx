import { ClientType, clientTypeLabels } from '../../../records/clients'
import { translate } from '../../i18n/translate'
import { TabButton, TabStrip } from '../../ui/buttons/TabButton'
import { IndividualClientFields } from './IndividualClientFields'
import { IndividualEntrepreneurFields } from './IndividualEntrepreneurFields'
import { LegalEntityClientFields } from './LegalEntityClientFields'
import type { ClientForm } from './useClientForm'

export function ClientTypeTabs({ form, chooseType }: Pick<ClientForm, 'form' | 'chooseType'>) {
  return (
    <TabStrip>
      {Object.values(ClientType).map((type) => (
        <TabButton key={type} active={type === form.activeType} onClick={() => chooseType(type)}>
          {translate(clientTypeLabels[type])}
        </TabButton>
      ))}
    </TabStrip>
  )
}

/** The fields of the chosen type. */
export function ClientTypeFields({ form, setForm, showInvalid }: Pick<ClientForm, 'form' | 'setForm' | 'showInvalid'>) {
  switch (form.activeType) {
    case ClientType.Individual:
      return (
        <IndividualClientFields
          values={form.individual}
          onChange={(individual) => setForm({ ...form, individual })}
          showInvalid={showInvalid}
        />
      )
    case ClientType.LegalEntity:
      return <LegalEntityClientFields values={form.legal} onChange={(legal) => setForm({ ...form, legal })} showInvalid={showInvalid} />
    case ClientType.IndividualEntrepreneur:
      return <IndividualEntrepreneurFields values={form.ie} onChange={(ie) => setForm({ ...form, ie })} showInvalid={showInvalid} />
  }
}
