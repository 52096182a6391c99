import { ClientType, clientTypeLabels } from '../../../records/clients'
import { Tabs } from '../../ui/buttons/Tabs'
import type { ClientFormSet } from './clientForm'
import type { FormPart } from './ClientTextField'
import { IndividualClientFields } from './IndividualClientFields'
import { IndividualEntrepreneurFields } from './IndividualEntrepreneurFields'
import { LegalEntityClientFields } from './LegalEntityClientFields'

const types = Object.values(ClientType).map((value) => ({ value, label: clientTypeLabels[value] }))

export const ClientTypeTabs = ({ values, onChange }: FormPart<ClientFormSet>) => (
  <Tabs options={types} chosen={values.activeType} onChoose={(activeType) => onChange({ ...values, activeType })} />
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
