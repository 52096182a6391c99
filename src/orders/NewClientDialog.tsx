import { type FormEvent, useState } from 'react'
import type { AutoServiceClient, Vehicle } from '../../records/clients'
import { ClientCommonFields, useClientSources } from '../clients/form/ClientCommonFields'
import { ClientTypeFields, ClientTypeTabs } from '../clients/form/ClientTypeFields'
import { useNewClient } from '../clients/form/useNewClient'
import { VehicleFields } from '../clients/vehicles/VehicleFields'
import { emptyVehicleForm, toVehiclePayload, vehicleFormTouched, vehicleFormValid, type VehicleFormValues } from '../clients/vehicles/vehicleForm'
import { outcomeOf } from '../core/outcomeOf'
import { apiClient } from '../core/requests'
import { useTrackOpen } from '../core/telemetry'
import { translate } from '../i18n/translate'
import { useAccountPath } from '../shell/useAccountPath'
import { Button } from '../ui/buttons/Button'
import { Kicker } from '../ui/Card'
import { DialogButtons, Modal } from '../ui/dialogs/Modal'
import { ErrorInView } from '../ui/feedback/ErrorInView'

interface NewClientDialogProps {
  open: boolean
  onClose: () => void
  /** Called once more when the vehicle, refused at first, has been stored too. */
  onSaved: (client: AutoServiceClient, vehicle: Vehicle | null) => void
}

/** Adds a client of any type, and his vehicle if one is filled in, without leaving the page. */
export function NewClientDialog({ open, ...form }: NewClientDialogProps) {
  return (
    <Modal open={open} onClose={form.onClose} title={translate('Новый клиент')} size="xl">
      <NewClientForm {...form} />
    </Modal>
  )
}

/** Lives only while the dialog is open: each opening begins with empty fields. */
function NewClientForm({ onClose, onSaved }: Omit<NewClientDialogProps, 'open'>) {
  const clientsPath = `${useAccountPath()}/auto-service-clients`
  const sources = useClientSources()
  const { clientForm, storedClient, create } = useNewClient()
  const { form, setForm, showInvalid, saving, error } = clientForm
  const [vehicle, setVehicle] = useState(emptyVehicleForm)
  const hasVehicle = vehicleFormTouched(vehicle)
  useTrackOpen('editor_open', 'clients.editor')

  async function save(event: FormEvent) {
    event.preventDefault()
    const isClientComplete = clientForm.check()
    if (!isClientComplete || (hasVehicle && !vehicleFormValid(vehicle))) return

    const saved = await create(async (client) => {
      const outcome = hasVehicle ? await postVehicle(`${clientsPath}/${client.Id}/vehicles`, vehicle) : { content: null, error: '' }
      // Who has closed the dialog meanwhile may have chosen another client.
      if (clientForm.formElement.current) onSaved(client, outcome.content)
      return { content: outcome.error ? null : client, error: outcome.error }
    })
    if (saved) onClose()
  }

  return (
    <form ref={clientForm.formElement} noValidate onSubmit={(event) => void save(event)}>
      {/* Once the client is stored, only his vehicle is still missing. */}
      <fieldset disabled={storedClient !== null} className="contents disabled:**:placeholder:text-transparent">
        <ClientTypeTabs {...clientForm} />
        <div className="border-t border-line pt-5">
          <ClientTypeFields {...clientForm} />
        </div>
        <SectionCaption>{translate('Общие сведения')}</SectionCaption>
        <ClientCommonFields values={form.common} onChange={(common) => setForm({ ...form, common })} sources={sources} />
      </fieldset>
      <SectionCaption>{translate('Автомобиль')}</SectionCaption>
      <VehicleFields values={vehicle} onChange={setVehicle} showInvalid={showInvalid && hasVehicle} />
      {error && (
        <div className="mt-5">
          <ErrorInView>{error}</ErrorInView>
        </div>
      )}
      <DialogButtons>
        <Button variant="ghost" onClick={onClose}>
          {translate('Отмена')}
        </Button>
        <Button type="submit" variant="primary" loading={saving}>
          {saving ? translate('Сохранение…') : translate('Сохранить')}
        </Button>
      </DialogButtons>
    </form>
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
