import { useState } from 'react'
import type { Vehicle } from '../../../records/clients'
import { accessRightOf, Module, type ModuleId } from '../../../records/modules'
import { useModules } from '../../core/ModulesProvider'
import { apiClient } from '../../core/requests'
import { useTrackOpen } from '../../core/telemetry'
import { translate } from '../../i18n/translate'
import { useAccountPath } from '../../shell/useAccountPath'
import { FormDialog } from '../../ui/forms/FormDialog'
import { VinPlateScanButton } from '../scanning/VinPlateScanButton'
import { VehicleFields } from './VehicleFields'
import { emptyVehicleForm, toVehiclePayload, vehicleFormFromVehicle } from './vehicleForm'

interface VehicleEditorDialogProps {
  clientId: string
  /** Null for a new one. */
  vehicle: Vehicle | null
  onClose: () => void
  onSaved: (vehicle: Vehicle) => void
}

export function VehicleEditorDialog({ clientId, vehicle, ...dialog }: VehicleEditorDialogProps) {
  const { canUse } = useModules()
  const [form, setForm] = useState(vehicle ? vehicleFormFromVehicle(vehicle) : emptyVehicleForm)
  useTrackOpen('form_open', 'vehicles.editor')

  const offers = (module: ModuleId) => canUse(module, accessRightOf(module))
  const path = `${useAccountPath()}/auto-service-clients/${clientId}/vehicles`
  const body = toVehiclePayload(form)

  return (
    <FormDialog
      title={vehicle ? translate('Редактирование автомобиля') : translate('Новый автомобиль')}
      size="xl"
      busyLabel={translate('Сохранение...')}
      send={() => (vehicle ? apiClient.put<Vehicle>(`${path}/${vehicle.Id}`, body) : apiClient.post<Vehicle>(path, body))}
      {...dialog}
    >
      <VehicleFields
        values={form}
        onChange={setForm}
        vehicle={vehicle}
        hasVinLookup={offers(Module.VinLookup)}
        licensePlateAccessory={
          offers(Module.VinScan) && (
            <VinPlateScanButton mode="plate" onResult={(licensePlate) => setForm((typed) => ({ ...typed, licensePlate }))} />
          )
        }
        vinAccessory={offers(Module.VinScan) && <VinPlateScanButton mode="vin" onResult={(vin) => setForm((typed) => ({ ...typed, vin }))} />}
      />
    </FormDialog>
  )
}
