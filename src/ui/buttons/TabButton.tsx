import type { ComponentProps, ReactNode } from 'react'
import { useShownWhole } from '../useShownWhole'

/** The row of tabs above a sheet. The sheet has to follow: its corner makes way for the first tab. */
export function TabStrip({ children }: { children: ReactNode }) {
  return (
    <div ref={scrollByWheel} className="strip relative z-1 -mb-px has-[>:first-child[aria-current=true]]:[&+*]:rounded-ss-none">
      {children}
    </div>
  )
}

/** Most mouse wheels turn one way only. At an end of the strip the page goes on scrolling. */
function scrollByWheel(strip: HTMLElement | null) {
  if (!strip) return
  function turn(event: WheelEvent) {
    if (event.deltaX) return
    const before = strip!.scrollLeft
    strip!.scrollLeft += strip!.matches(':dir(rtl)') ? -event.deltaY : event.deltaY
    if (strip!.scrollLeft !== before) event.preventDefault()
  }
  // React's own listeners can't keep the page from scrolling.
  strip.addEventListener('wheel', turn, { passive: false })
  return () => strip.removeEventListener('wheel', turn)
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
