import { translate } from '../../i18n/translate'

interface ActiveTogglePillProps {
  active: boolean
  /** The change is on its way. */
  toggling: boolean
  onClick: () => void
}

/** Says whether somebody may sign in, and changes it. */
export const ActiveTogglePill = ({ active, toggling, onClick }: ActiveTogglePillProps) => (
  <button
    type="button"
    title={active ? translate('Деактивировать') : translate('Активировать')}
    // Really disabled, it would lose the focus, and whoever works by keyboard his place.
    aria-disabled={toggling}
    onClick={toggling ? undefined : onClick}
    className={`relative inline-flex h-[22px] max-w-full items-center rounded-full px-[9px] text-xs font-medium aria-disabled:opacity-50 touch:h-9 touch:px-3 touch:after:absolute touch:after:-inset-1 ${
      active ? 'bg-accent-soft text-accent-ink hover:bg-accent-mid' : 'bg-neutral-soft text-ink hover:bg-neutral-mid'
    }`}
  >
    {/* The dot stands in the text, whose baseline is that of the row. */}
    <span className="truncate before:me-1.5 before:inline-block before:size-1.5 before:rounded-full before:bg-current before:align-middle">
      {active ? translate('Активен') : translate('Деактивирован')}
    </span>
  </button>
)
