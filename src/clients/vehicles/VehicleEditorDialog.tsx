import { type FormEvent, useState } from 'react'
import type { Vehicle } from '../../../records/clients'
import { accessRightOf, Module, type ModuleId } from '../../../records/modules'
import { useModules } from '../../core/ModulesProvider'
import { outcomeOf } from '../../core/outcomeOf'
import { apiClient } from '../../core/requests'
import { useTrackOpen } from '../../core/telemetry'
import { translate } from '../../i18n/translate'
import { useAccountPath } from '../../shell/useAccountPath'
import { Button } from '../../ui/buttons/Button'
import { DialogButtons, Modal } from '../../ui/dialogs/Modal'
import { ErrorBox } from '../../ui/feedback/ErrorBox'
import { VinPlateScanButton } from '../scanning/VinPlateScanButton'
import { VehicleFields } from './VehicleFields'
import { emptyVehicleForm, toVehiclePayload, vehicleFormFromVehicle, vehicleFormValid } from './vehicleForm'

interface VehicleEditorDialogProps {
  open: boolean
  onClose: () => void
  clientId: string
  /** Null for a new one. */
  vehicle: Vehicle | null
  onSaved: (vehicle: Vehicle) => void
}

export function VehicleEditorDialog({ open, ...editor }: VehicleEditorDialogProps) {
  const title = editor.vehicle ? translate('Редактирование автомобиля') : translate('Новый автомобиль')
  return (
    <Modal open={open} onClose={editor.onClose} title={title} size="xl">
      <VehicleForm {...editor} />
    </Modal>
  )
}

/** Lives only while the dialog is open: each opening begins with the vehicle as it is stored. */
function VehicleForm({ onClose, clientId, vehicle, onSaved }: Omit<VehicleEditorDialogProps, 'open'>) {
  const path = `${useAccountPath()}/auto-service-clients/${clientId}/vehicles`
  const { canUse } = useModules()
  const [form, setForm] = useState(vehicle ? vehicleFormFromVehicle(vehicle) : emptyVehicleForm)
  const [showInvalid, setShowInvalid] = useState(false)
  const [saving, setSaving] = useState(false)
  const [error, setError] = useState('')
  useTrackOpen('form_open', 'vehicles.editor')

  const offers = (module: ModuleId) => canUse(module, accessRightOf(module))

  async function save(event: FormEvent) {
    event.preventDefault()
    // The dialog may stand inside the form of a page.
    event.stopPropagation()
    const sent = event.currentTarget
    // Errors and required fields stand at the top: on a phone that is far above the button.
    const showTop = () => sent.scrollIntoView()
    setShowInvalid(true)
    setError('')
    if (saving) return
    if (!vehicleFormValid(form)) {
      showTop()
      return
    }
    setSaving(true)
    const body = toVehiclePayload(form)
    const { content: saved, error: failure } = await outcomeOf(
      vehicle ? apiClient.put<Vehicle>(`${path}/${vehicle.Id}`, body) : apiClient.post<Vehicle>(path, body),
      translate('Ошибка сервера. Попробуйте ещё раз.'),
    )
    setSaving(false)
    if (failure) {
      setError(failure)
      showTop()
      return
    }
    if (saved) onSaved(saved)
    // Closed meanwhile, the dialog may by now show another vehicle.
    if (sent.isConnected) onClose()
  }

  return (
    <form noValidate onSubmit={(event) => void save(event)} className="scroll-mt-24">
      {error && <ErrorBox className="mb-4">{error}</ErrorBox>}
      <VehicleFields
        values={form}
        onChange={setForm}
        showInvalid={showInvalid}
        vehicle={vehicle}
        hasVinLookup={offers(Module.VinLookup)}
        licensePlateAccessory={
          offers(Module.VinScan) && (
            <VinPlateScanButton mode="plate" onResult={(licensePlate) => setForm((typed) => ({ ...typed, licensePlate }))} />
          )
        }
        vinAccessory={offers(Module.VinScan) && <VinPlateScanButton mode="vin" onResult={(vin) => setForm((typed) => ({ ...typed, vin }))} />}
      />
      <DialogButtons>
        <Button variant="ghost" onClick={onClose}>
          {translate('Отмена')}
        </Button>
        <Button type="submit" variant="primary" loading={saving}>
          {saving ? translate('Сохранение...') : translate('Сохранить')}
        </Button>
      </DialogButtons>
    </form>
  )
}
