import type { ComponentProps, ReactNode } from 'react'
import { useShownWhole } from '../useShownWhole'

/** The row of tabs above a sheet. The sheet has to follow: its corner makes way for the first tab. */
export function TabStrip({ children }: { children: ReactNode }) {
  return (
    <div className="strip relative z-1 -mb-px has-[>:first-child[aria-current=true]]:[&+*]:rounded-ss-none">
      {children}
    </div>
  )
}

export function TabButton({ active, ...rest }: ComponentProps<'button'> & { active: boolean }) {
  return (
    <button
      ref={useShownWhole(active)}
      type="button"
      aria-current={active}
      className={`shrink-0 rounded-t-panel border border-b-0 px-2 pt-2.25 min-[90rem]:px-2.75 pb-2.75 font-medium whitespace-nowrap -outline-offset-2 touch:py-3.5 ${
        active ? 'border-line bg-surface text-accent-ink' : 'border-transparent text-muted hover:text-accent-ink'
      }`}
      {...rest}
    />
  )
}
