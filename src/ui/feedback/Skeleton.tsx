import { translate } from '../../i18n/translate'

/** Holds the place of rows that are still loading. */
export function Skeleton({ rows = 3, className = '' }: { rows?: number; className?: string }) {
  return (
    <output aria-label={translate('Загрузка...')} className={`skeleton ${className}`}>
      {Array.from({ length: rows }, (_, row) => (
        <span key={row} className="h-12 animate-pulse rounded-panel bg-neutral-soft" />
      ))}
    </output>
  )
}
