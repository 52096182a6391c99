import { type ReactNode, useEffect, useRef } from 'react'
import { announce } from '../../ui/announce'

interface BannerProps {
  /** Says what the button does. */
  action: string
  onAction: () => void
  children: ReactNode
}

/** Stands above every page while there is something to know about the sign-in. */
export function Banner({ action, onAction, children }: BannerProps) {
  const text = useRef<HTMLSpanElement>(null)
  useEffect(() => announce(text.current!.textContent), [])
  return (
    <div className="flex shrink-0 flex-wrap items-center justify-center gap-x-4 gap-y-2 bg-plaque px-4 py-2 text-on-dark md:px-6">
      <span ref={text} className="min-w-0 text-center wrap-break-word">
        {children}
      </span>
      <button
        type="button"
        onClick={onAction}
        className="h-control-sm rounded-small border border-on-dark/50 px-3 text-xs font-semibold outline-on-dark hover:bg-on-dark/10"
      >
        {action}
      </button>
    </div>
  )
}
