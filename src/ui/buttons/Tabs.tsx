import { translate } from '../../i18n/translate'
import { TabButton, TabStrip } from './TabButton'

interface TabsProps<Value> {
  options: { value: Value; label: string }[]
  chosen: Value
  onChoose: (value: Value) => void
}

/** Chooses which sheet stands below. */
export const Tabs = <Value extends string | number>({ options, chosen, onChoose }: TabsProps<Value>) => (
  <TabStrip>
    {options.map(({ value, label }) => (
      <TabButton key={value} active={value === chosen} onClick={() => onChoose(value)}>
        {translate(label)}
      </TabButton>
    ))}
  </TabStrip>
)
