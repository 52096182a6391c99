import type { ComponentProps, ReactNode } from 'react'
import { toLatinDigits } from '../../../records/digits'
import type { Vehicle, VehicleMake, VehicleModel } from '../../../records/clients'
import { useLoaded } from '../../core/useLoaded'
import { translate } from '../../i18n/translate'
import { CreatableCombobox, newEntryName } from '../../ui/forms/CreatableCombobox'
import { FieldGroup, FormField } from '../../ui/forms/FormField'
import { TextInput } from '../../ui/forms/inputs'
import { NumberInput } from '../../ui/forms/NumberInput'
import { vehicleFormTouched, type VehicleFormValues } from './vehicleForm'
import { VinLookup } from './VinLookup'

interface VehicleFieldsProps {
  values: VehicleFormValues
  onChange: (values: VehicleFormValues) => void
  /** There may be no vehicle: make and model are missed only once something else is known of it. */
  optional?: boolean
  /** The stored vehicle that is being edited: names its make and model before the catalogue has come. */
  vehicle?: Vehicle | null
  /** Offers to fill the fields in by the VIN. */
  hasVinLookup?: boolean
  /** Stand beside the fields they fill. */
  licensePlateAccessory?: ReactNode
  vinAccessory?: ReactNode
}

export function VehicleFields(props: VehicleFieldsProps) {
  const { values, onChange, optional, vehicle, hasVinLookup, licensePlateAccessory, vinAccessory } = props
  const { makes, models, modelsPending } = useVehicleCatalogue(values.makeId)
  const change = (changed: Partial<VehicleFormValues>) => onChange({ ...values, ...changed })
  const isExpected = !optional || vehicleFormTouched(values)
  const gap = (id: string) => isExpected && !id && translate('Обязательное поле')

  return (
    <FieldGroup>
      <FormField label={translate('Марка')} required error={gap(values.makeId)}>
        <CreatableCombobox
          items={makes.map(toChoice)}
          value={values.makeId}
          selectedLabel={values.makeId === vehicle?.MakeId ? vehicle.MakeName : ''}
          onChange={(makeId) => makeId !== values.makeId && change({ makeId, modelId: '' })}
          placeholder={translate('Выберите марку')}
          allowCreate
        />
      </FormField>
      <FormField label={translate('Модель')} required error={gap(values.modelId)}>
        <CreatableCombobox
          items={models.map(toChoice)}
          value={values.modelId}
          selectedLabel={values.modelId === vehicle?.ModelId ? vehicle.ModelName : ''}
          onChange={(modelId) => change({ modelId })}
          placeholder={modelsPending ? translate('Загрузка...') : translate('Выберите модель')}
          // Not disabled while the models load: the Tab key would skip the field, and the model would be typed into the plate.
          disabled={!values.makeId}
          searching={modelsPending}
          allowCreate={!modelsPending}
        />
      </FormField>
      <div className={fieldWithButtons}>
        <FormField label={translate('Гос. №')}>
          <CapitalsInput size={10} placeholder="А123БВ777" value={values.licensePlate} onChange={(licensePlate) => change({ licensePlate })} />
        </FormField>
        {licensePlateAccessory}
      </div>
      <FormField label={translate('Год выпуска')} error={!/^\d*$/.test(values.year.trim()) && translate('Введите целое число')}>
        <TextInput
          inputMode="numeric"
          autoComplete="off"
          // Also a month or a fraction that doesn't belong there can be read.
          size={7}
          placeholder="2024"
          value={values.year}
          onChange={({ target }) => change({ year: target.value })}
        />
      </FormField>
      <div className={`${fieldWithButtons} sm:col-span-2`}>
        <FormField label="VIN">
          <CapitalsInput size={19} placeholder="XTA210990Y2696969" lang="en" value={values.vin} onChange={(vin) => change({ vin })} />
        </FormField>
        {hasVinLookup && <VinLookup values={values} onChange={onChange} makes={makes} models={models} />}
        {vinAccessory}
      </div>
      <FormField label={translate('Пробег, км')}>
        <NumberInput integer placeholder="50000" className="text-start" value={values.mileage} onChange={(mileage) => change({ mileage })} />
      </FormField>
    </FieldGroup>
  )
}

/** In a narrow window the dialog of a button takes a line of its own. */
const fieldWithButtons = 'flex flex-wrap items-end gap-2'

/** The makes and models that all shops share. A make that was typed has no models yet. */
function useVehicleCatalogue(makeId: string) {
  const isListed = makeId !== '' && !newEntryName(makeId)
  const makes = useLoaded<VehicleMake[]>('api/vehicle-makes', '')
  const models = useLoaded<VehicleModel[]>(isListed ? `api/vehicle-makes/${makeId}/models` : null, '')
  return {
    makes: makes.data ?? [],
    models: models.data ?? [],
    modelsPending: models.pending,
  }
}

const toChoice = ({ Id, Name }: VehicleMake | VehicleModel) => ({ id: Id, label: Name })

interface CapitalsInputProps extends Omit<ComponentProps<typeof TextInput>, 'onChange'> {
  onChange: (text: string) => void
}

/** For VINs and plates: turns what is typed into capitals and the digits 0 to 9. */
function CapitalsInput({ onChange, ...rest }: CapitalsInputProps) {
  return (
    <TextInput
      autoCapitalize="characters"
      autoComplete="off"
      autoCorrect="off"
      spellCheck={false}
      rewrite={(typed) => toLatinDigits(typed.toUpperCase())}
      {...rest}
      onChange={({ target }) => onChange(target.value)}
    />
  )
}
