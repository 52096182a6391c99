import type { ClientSource } from '../../../records/clients'
import { translate } from '../../i18n/translate'
import { Card, CardTitle } from '../../ui/Card'
import { ClientCommonFields } from './ClientCommonFields'
import type { ClientFormSet } from './clientForm'
import type { FormPart } from './ClientTextField'
import { ClientTypeFields, ClientTypeTabs } from './ClientTypeFields'

interface ClientFormCardsProps extends FormPart<ClientFormSet> {
  sources: ClientSource[]
  /** The client is stored already, and nothing of him can be changed here. */
  locked?: boolean
}

/** The fields of the pages that add and change a client. */
export function ClientFormCards({ sources, locked, ...form }: ClientFormCardsProps) {
  const { values, onChange } = form
  return (
    <fieldset disabled={locked} className="contents disabled:**:placeholder:text-transparent">
      <div>
        <ClientTypeTabs {...form} />
        <Card>
          <ClientTypeFields {...form} />
        </Card>
      </div>
      <Card>
        <CardTitle className="mb-4">{translate('Общие сведения')}</CardTitle>
        <ClientCommonFields values={values.common} onChange={(common) => onChange({ ...values, common })} sources={sources} />
      </Card>
    </fieldset>
  )
}
