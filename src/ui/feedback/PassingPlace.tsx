import type { ReactNode } from 'react'

/** At the lower edge, over the page or dialog that speaks. Read aloud only if it is there before what it says. */
export const PassingPlace = ({ children }: { children: ReactNode }) => (
  <output className="pointer-events-none fixed inset-x-4 bottom-[max(--spacing(6),env(safe-area-inset-bottom))] z-110 flex justify-center">{children}</output>
)
