import type { Vehicle, VehicleBody } from '../../../records/clients'
import { mergeChanges } from '../../core/mergeChanges'
import { newEntryName } from '../../ui/forms/CreatableCombobox'

export interface VehicleFormValues {
  /** Make and model are ids of the catalogue, or new entries with the name that was typed. */
  makeId: string
  modelId: string
  licensePlate: string
  year: string
  vin: string
  mileage: number | null
}

export const vehicleFormFromVehicle = (vehicle: Vehicle | null): VehicleFormValues => ({
  makeId: vehicle?.MakeId ?? '',
  modelId: vehicle?.ModelId ?? '',
  licensePlate: vehicle?.LicensePlate ?? '',
  year: vehicle?.Year?.toString() ?? '',
  vin: vehicle?.VIN ?? '',
  mileage: vehicle?.Mileage ?? null,
})

export const emptyVehicleForm = vehicleFormFromVehicle(null)

/** A model is one of its make's. */
export const mergeVehicleForms: typeof mergeChanges<VehicleFormValues> = (edited, known, stored) => mergeChanges(edited, known, stored, [['makeId', 'modelId']])

export const vehicleFormTouched = (values: VehicleFormValues) => Object.values(values).some((value) => value !== '' && value !== null)

export const toVehiclePayload = ({ makeId, modelId, licensePlate, year, vin, mileage }: VehicleFormValues): VehicleBody => ({
  MakeId: newEntryName(makeId) ? null : makeId,
  MakeName: newEntryName(makeId),
  ModelId: newEntryName(modelId) ? null : modelId,
  ModelName: newEntryName(modelId),
  LicensePlate: licensePlate.trim(),
  Year: year.trim() ? Number(year) : null,
  VIN: vin.trim(),
  Mileage: mileage,
})
