import type { ReactNode } from 'react'

/** The figures of a card: each on a line of its own where they have no room side by side. */
export const CardFigures = ({ children }: { children: ReactNode }) => (
  <div className="@container mt-3">
    <dl className="grid gap-x-6 gap-y-1 @min-[21em]:grid-cols-3">{children}</dl>
  </div>
)

export const CardFigure = ({ label, children }: { label: string; children: ReactNode }) => (
  <div className="flex flex-wrap items-baseline justify-between gap-x-3 @min-[21em]:block">
    <dt className="text-xs text-muted">{label}</dt>
    <dd className="ms-auto whitespace-nowrap">
      <bdi>{children}</bdi>
    </dd>
  </div>
)
