import type { ReactNode } from 'react'
import { breakable, withSoftHyphens } from '../../../i18n/withSoftHyphens'

/** Facts to look at between the fields. On phones there is no room for a frame, and in large type none beside the labels. */
export function InfoCard({ head, children }: { head?: ReactNode; children: ReactNode }) {
  return (
    <section className="@container rounded-panel border-line sm:border sm:bg-page sm:px-4 sm:py-2">
      {head}
      <dl className="grid gap-x-2 @min-[15em]:grid-cols-[minmax(min-content,110px)_minmax(min-content,1fr)] sm:@min-[15em]:grid-cols-[minmax(min-content,130px)_minmax(0,1fr)]">{children}</dl>
    </section>
  )
}

interface InfoRowProps {
  label: string
  value: string | number | null | false
  /** On phones the labels make room for it. */
  neverBreaks?: boolean
}

/** One fact; nothing while it is unknown. */
export function InfoRow({ label, value, neverBreaks }: InfoRowProps) {
  if (!value) return null
  return (
    <div className="col-span-full grid grid-cols-subgrid items-baseline border-b border-line py-1.5 last:border-0">
      <dt className="text-muted max-sm:text-xs">{breakable(label)}</dt>
      <dd className={`min-w-0 wrap-anywhere ${neverBreaks ? '@min-[15em]:whitespace-nowrap' : ''}`}>
        <bdi>{withSoftHyphens(String(value), 14)}</bdi>
      </dd>
    </div>
  )
}
