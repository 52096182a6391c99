import { ClientType, clientTypeLabels } from '../../../records/clients'
import { translate } from '../../i18n/translate'
import { TabButton, TabStrip } from '../../ui/buttons/TabButton'
import type { ClientFormSet } from './clientForm'
import type { FormPart } from './ClientTextField'
import { IndividualClientFields } from './IndividualClientFields'
import { IndividualEntrepreneurFields } from './IndividualEntrepreneurFields'
import { LegalEntityClientFields } from './LegalEntityClientFields'

export const ClientTypeTabs = ({ values, onChange }: FormPart<ClientFormSet>) => (
  <TabStrip>
    {Object.values(ClientType).map((type) => (
      <TabButton key={type} active={type === values.activeType} onClick={() => onChange({ ...values, activeType: type })}>
        {translate(clientTypeLabels[type])}
      </TabButton>
    ))}
  </TabStrip>
)

/** The fields of the chosen type. */
export function ClientTypeFields({ values, onChange }: FormPart<ClientFormSet>) {
  switch (values.activeType) {
    case ClientType.Individual:
      return <IndividualClientFields values={values.individual} onChange={(individual) => onChange({ ...values, individual })} />
    case ClientType.LegalEntity:
      return <LegalEntityClientFields values={values.legal} onChange={(legal) => onChange({ ...values, legal })} />
    case ClientType.IndividualEntrepreneur:
      return <IndividualEntrepreneurFields values={values.ie} onChange={(ie) => onChange({ ...values, ie })} />
  }
}
