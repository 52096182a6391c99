import type { ReactNode } from 'react'

/** What is wider than a phone scrolls sideways by itself, by keyboard too. */
export const WideBlock = ({ children }: { children: ReactNode }) => (
  // Whoever has no pointer scrolls what has the focus.
  // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex
  <div tabIndex={0} className="overflow-x-auto print:overflow-visible">
    {children}
  </div>
)
