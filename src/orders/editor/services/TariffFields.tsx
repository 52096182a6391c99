import { ClientPricingMode, MasterPricingMode } from '../../../../records/orders'
import { markForTranslation, translate } from '../../../i18n/translate'
import { SegmentedControl } from '../../../ui/forms/SegmentedControl'
import type { ServiceLineState } from '../orderLines'
import { NumberField } from './NumberField'

const price = { label: markForTranslation('Цена') }
const quantity = { label: markForTranslation('Кол-во'), integer: true }
const hourlyRate = { label: markForTranslation('Н/ч') }
const hours = { label: markForTranslation('Часы'), hours: true }
const percent = { label: '%', integer: true, correct: (typed: number | null) => typed && Math.min(Math.max(typed, 0), 100) }

const fields = {
  ClientPrice: price,
  ClientQuantity: quantity,
  ClientHourlyRate: hourlyRate,
  ClientHours: hours,
  MasterPrice: price,
  MasterQuantity: quantity,
  MasterHourlyRate: hourlyRate,
  MasterHours: hours,
  MasterPercent: percent,
}
type FieldName = keyof typeof fields

interface Tariff<Mode> {
  value: Mode
  label: string
  fields: FieldName[]
}

export const clientTariffs: Tariff<ClientPricingMode>[] = [
  { value: ClientPricingMode.Price, label: markForTranslation('Цена'), fields: ['ClientPrice', 'ClientQuantity'] },
  { value: ClientPricingMode.HourlyRate, label: markForTranslation('Н/Ч'), fields: ['ClientHourlyRate', 'ClientHours'] },
]

export const masterTariffs: Tariff<MasterPricingMode>[] = [
  { value: MasterPricingMode.Price, label: markForTranslation('Цена'), fields: ['MasterPrice', 'MasterQuantity'] },
  { value: MasterPricingMode.HourlyRate, label: markForTranslation('Н/Ч'), fields: ['MasterHourlyRate', 'MasterHours'] },
  { value: MasterPricingMode.Percent, label: '%', fields: ['MasterPercent'] },
]

interface TariffFieldsProps<Mode> {
  tariffs: Tariff<Mode>[]
  mode: Mode
  onModeChange: (mode: Mode) => void
  line: ServiceLineState
  onChange: (changes: Partial<Record<FieldName, number | null>>) => void
}

/** The choice of a tariff and its fields. What was typed for another tariff stays in the line. */
export const TariffFields = <Mode extends number>({ tariffs, mode, onModeChange, line, onChange }: TariffFieldsProps<Mode>) => (
  <>
    <SegmentedControl
      value={mode}
      options={tariffs.map(({ value, label }) => ({ value, label: translate(label) }))}
      onChange={onModeChange}
      className="max-w-none justify-self-start @max-[16em]:col-span-full"
    />
    {tariffs
      .find(({ value }) => value === mode)
      ?.fields.map((name, place) => {
        const { label, ...look } = fields[name]
        return (
          <NumberField
            key={name}
            label={translate(label)}
            isAmount={place === 0}
            value={line[name]}
            onChange={(value) => onChange({ [name]: value })}
            {...look}
          />
        )
      })}
  </>
)
