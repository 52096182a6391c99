import type { ReactNode } from 'react'
import type { ClientSource } from '../../../records/clients'
import { translate } from '../../i18n/translate'
import { Card, CardTitle } from '../../ui/Card'
import { ErrorInView } from '../../ui/feedback/ErrorInView'
import { ClientCommonFields } from './ClientCommonFields'
import { ClientTypeFields, ClientTypeTabs } from './ClientTypeFields'
import type { ClientForm } from './useClientForm'

interface ClientFormCardsProps {
  clientForm: ClientForm
  sources: ClientSource[]
  /** The client is stored already, and nothing of him can be changed here. */
  locked?: boolean
  onSubmit: () => void
  /** The buttons that end the form. */
  children: ReactNode
}

/** The form of the pages that add and change a client. */
export function ClientFormCards({ clientForm, sources, locked, onSubmit, children }: ClientFormCardsProps) {
  const { form, setForm, error, formElement } = clientForm
  return (
    <form
      ref={formElement}
      noValidate
      onSubmit={(event) => {
        event.preventDefault()
        onSubmit()
      }}
      className="flex flex-col gap-4"
    >
      <fieldset disabled={locked} className="contents disabled:**:placeholder:text-transparent">
        <div>
          <ClientTypeTabs {...clientForm} />
          <Card>
            <ClientTypeFields {...clientForm} />
          </Card>
        </div>
        <Card>
          <CardTitle className="mb-4">{translate('Общие сведения')}</CardTitle>
          <ClientCommonFields values={form.common} onChange={(common) => setForm({ ...form, common })} sources={sources} />
        </Card>
      </fieldset>
      {error && <ErrorInView>{error}</ErrorInView>}
      <div className="flex flex-wrap justify-end gap-2 max-sm:flex-col-reverse">{children}</div>
    </form>
  )
}
