import { translate } from '../../i18n/translate'
import { useShownWhole } from '../useShownWhole'

interface FilterChipsProps<Value> {
  options: { value: Value; label: string }[]
  chosen: Value
  onChoose: (value: Value) => void
}

/** The choices of a list's filter. Under fingers one line that scrolls sideways, on phones to the edge of the page; with a mouse they wrap. */
export function FilterChips<Value extends string | number | null>({ options, chosen, onChoose }: FilterChipsProps<Value>) {
  return (
    <div className="strip -m-1 min-w-0 items-center gap-1.5 p-1 not-touch:flex-wrap max-sm:-me-4 max-sm:pe-4">
      {options.map(({ value, label }) => (
        <FilterChip key={value} active={value === chosen} label={translate(label)} onClick={() => onChoose(value)} />
      ))}
    </div>
  )
}

interface FilterChipProps {
  active: boolean
  label: string
  onClick: () => void
}

function FilterChip({ active, label, onClick }: FilterChipProps) {
  return (
    <button
      ref={useShownWhole(active)}
      type="button"
      aria-pressed={active}
      onClick={onClick}
      className="h-control-sm shrink-0 rounded-full border border-faint px-2.5 text-xs font-medium whitespace-nowrap not-aria-pressed:hover:bg-ink/5 aria-pressed:border-plaque aria-pressed:bg-plaque aria-pressed:text-on-dark touch:px-3.5 touch:text-sm"
    >
      {label}
    </button>
  )
}
