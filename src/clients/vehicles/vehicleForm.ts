import type { Vehicle, VehicleBody } from '../../../records/clients'
import { newEntryName } from '../../ui/CreatableCombobox'

export interface VehicleFormValues {
  /** Make and model are ids of the catalogue, or new entries with the name that was typed. */
  makeId: string
  modelId: string
  licensePlate: string
  year: string
  vin: string
  mileage: string
}

export const emptyVehicleForm: VehicleFormValues = { makeId: '', modelId: '', licensePlate: '', year: '', vin: '', mileage: '' }

export const vehicleFormFromVehicle = (vehicle: Vehicle): VehicleFormValues => ({
  makeId: vehicle.MakeId,
  modelId: vehicle.ModelId,
  licensePlate: vehicle.LicensePlate ?? '',
  year: vehicle.Year?.toString() ?? '',
  vin: vehicle.VIN ?? '',
  mileage: vehicle.Mileage?.toString() ?? '',
})

export const vehicleFormValid = ({ makeId, modelId }: VehicleFormValues) => makeId !== '' && modelId !== ''

export const vehicleFormTouched = (values: VehicleFormValues) => Object.values(values).some((value) => value !== '')

export const toVehiclePayload = ({ makeId, modelId, licensePlate, year, vin, mileage }: VehicleFormValues): VehicleBody => ({
  MakeId: newEntryName(makeId) ? null : makeId,
  MakeName: newEntryName(makeId),
  ModelId: newEntryName(modelId) ? null : modelId,
  ModelName: newEntryName(modelId),
  LicensePlate: licensePlate.trim(),
  Year: wholeNumberOf(year),
  VIN: vin.trim(),
  Mileage: wholeNumberOf(mileage),
})

/** What a number field holds; null while it is empty. */
export const wholeNumberOf = (text: string) => (text ? Math.trunc(Number(text)) : null)
