import type { ReactNode } from 'react'

/** The figures of a phone card: each on a line of its own where they have no room side by side. */
export const CardFigures = ({ children }: { children: ReactNode }) => <dl className="mt-3 grid grow gap-x-6 gap-y-1 sm:grid-cols-3">{children}</dl>

export const CardFigure = ({ label, children }: { label: string; children: ReactNode }) => (
  <div className="flex items-baseline justify-between gap-3 sm:block">
    <dt className="text-xs text-muted">{label}</dt>
    <dd className="whitespace-nowrap">
      <bdi>{children}</bdi>
    </dd>
  </div>
)
