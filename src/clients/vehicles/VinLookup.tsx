import { IconSearch } from '@tabler/icons-react'
import { useEffect, useEffectEvent, useState } from 'react'
import type { VehicleMake, VehicleModel, VinLookupResult } from '../../../records/clients'
import { lookupVin } from '../../core/api'
import { translate } from '../../i18n/translate'
import { useNav } from '../../shell/NavigationProvider'
import { Button } from '../../ui/buttons/Button'
import { usePassingPill } from '../../ui/feedback/usePassingPill'
import { newEntry, newEntryName } from '../../ui/forms/CreatableCombobox'
import type { VehicleFormValues } from './vehicleForm'

const VIN_LENGTH = 17

interface VinLookupProps {
  values: VehicleFormValues
  onChange: (values: VehicleFormValues) => void
  makes: VehicleMake[]
  /** Those of the chosen make. */
  models: VehicleModel[]
}

/** The button that fills in what is known of the VIN, and a passing note of how it went. */
export function VinLookup({ values, onChange, makes, models }: VinLookupProps) {
  const { accountId } = useNav()
  const [askedVin, setAskedVin] = useState('')
  const { pill, say } = usePassingPill(2500)
  const vin = values.vin.trim()
  const isComplete = vin.length === VIN_LENGTH

  /** The form may have changed since the question was asked. */
  const receive = useEffectEvent((found: VinLookupResult | string) => {
    setAskedVin('')
    if (vin !== askedVin) return
    if (typeof found === 'string') {
      say(found)
      return
    }
    onChange(fillIn(values, found, makes, models))
    say(translate('Найдено по VIN'))
  })

  useEffect(() => {
    if (!askedVin) return
    let ended = false
    void findByVin(accountId, askedVin).then((found) => !ended && receive(found))
    return () => {
      ended = true
    }
  }, [accountId, askedVin])

  return (
    <>
      <Button
        title={isComplete ? translate('Найти по VIN') : translate('VIN должен быть 17 символов')}
        disabled={!isComplete}
        icon={<IconSearch stroke={2} />}
        loading={askedVin !== ''}
        onClick={() => setAskedVin(vin)}
      >
        {translate('Найти по VIN')}
      </Button>
      {pill}
    </>
  )
}

/** What the back end knows of the VIN, or why there is nothing. */
async function findByVin(accountId: string, vin: string): Promise<VinLookupResult | string> {
  try {
    const { Errors, Content } = await lookupVin(accountId, vin)
    return (!Errors?.length && Content) || translate('Не найдено по VIN')
  } catch {
    return translate('Ошибка запроса. Попробуйте ещё раз.')
  }
}

/** What the user has chosen stays. */
function fillIn(values: VehicleFormValues, found: VinLookupResult, makes: VehicleMake[], models: VehicleModel[]): VehicleFormValues {
  const { makeId, modelId, year } = values
  const chosenMake = newEntryName(makeId) ?? makes.find(({ Id }) => Id === makeId)?.Name
  // Another make's model would be stored as one of the chosen make.
  const isSameMake = !chosenMake || !found.MakeName || isSameName(chosenMake, found.MakeName)
  return {
    ...values,
    vin: found.Vin || values.vin,
    makeId: makeId || entryOf(makes, found.MakeName),
    modelId: modelId || (isSameMake ? entryOf(models, found.ModelName) : ''),
    year: year || (found.Year?.toString() ?? ''),
  }
}

function entryOf(entries: (VehicleMake | VehicleModel)[], name: string | null) {
  if (!name) return ''
  return entries.find((entry) => isSameName(entry.Name, name))?.Id ?? newEntry(name)
}

const isSameName = (one: string, other: string) => one.toLowerCase() === other.toLowerCase()
