import { useRef, useState } from 'react'
import type { AutoServiceClient, Vehicle } from '../../records/clients'
import { ClientCommonFields, useClientSources } from '../clients/form/ClientCommonFields'
import { ClientTypeFields, ClientTypeTabs } from '../clients/form/ClientTypeFields'
import { useNewClient } from '../clients/form/useNewClient'
import { VehicleFields } from '../clients/vehicles/VehicleFields'
import { emptyVehicleForm, toVehiclePayload, vehicleFormTouched, type VehicleFormValues } from '../clients/vehicles/vehicleForm'
import { outcomeOf } from '../core/outcomeOf'
import { apiClient } from '../core/requests'
import { useTrackOpen } from '../core/telemetry'
import { translate } from '../i18n/translate'
import { useAccountPath } from '../shell/useAccountPath'
import { Kicker } from '../ui/Card'
import { FormDialog } from '../ui/dialogs/FormDialog'

interface NewClientDialogProps {
  onClose: () => void
  /** Called once more when the vehicle, refused at first, has been stored too. */
  onSaved: (client: AutoServiceClient, vehicle: Vehicle | null) => void
}

/** Adds a client of any type, and his vehicle if one is filled in, without leaving the page. */
export function NewClientDialog({ onClose, onSaved }: NewClientDialogProps) {
  const clientsPath = `${useAccountPath()}/auto-service-clients`
  const sources = useClientSources()
  const { form, storedClient, create } = useNewClient()
  const { values, onChange } = form
  const [vehicle, setVehicle] = useState(emptyVehicleForm)
  const clientFields = useRef<HTMLFieldSetElement>(null)
  useTrackOpen('editor_open', 'clients.editor')

  const send = () =>
    create(async (client) => {
      const { content, error } = vehicleFormTouched(vehicle) ? await postVehicle(`${clientsPath}/${client.Id}/vehicles`, vehicle) : { content: null, error: '' }
      // Who has closed the dialog meanwhile may have chosen another client.
      if (clientFields.current) onSaved(client, content)
      return error ? { Errors: [error] } : {}
    })

  return (
    <FormDialog title={translate('Новый клиент')} size="xl" send={send} onClose={onClose} fieldSet={values.activeType}>
      <div>
        {/* Once the client is stored, only his vehicle is still missing. */}
        <fieldset ref={clientFields} disabled={storedClient !== null} className="contents disabled:**:placeholder:text-transparent">
          <ClientTypeTabs {...form} />
          <div className="border-t border-line pt-5">
            <ClientTypeFields {...form} />
          </div>
          <SectionCaption>{translate('Общие сведения')}</SectionCaption>
          <ClientCommonFields values={values.common} onChange={(common) => onChange({ ...values, common })} sources={sources} inDialog />
        </fieldset>
        <SectionCaption>{translate('Автомобиль')}</SectionCaption>
        <VehicleFields values={vehicle} onChange={setVehicle} optional />
      </div>
    </FormDialog>
  )
}

const SectionCaption = ({ children }: { children: string }) => <Kicker className="mt-5 mb-4 border-t border-line pt-5">{children}</Kicker>

async function postVehicle(path: string, form: VehicleFormValues) {
  const { content, error } = await outcomeOf(apiClient.post<Vehicle>(path, toVehiclePayload(form)), '')
  if (content) return { content, error }
  return {
    content,
    error: error
      ? translate('Клиент создан, но автомобиль не сохранён: {errors}', { errors: error })
      : translate('Клиент создан, но автомобиль не сохранён. Попробуйте добавить его позже.'),
  }
}
