import { IconAlertCircle, IconAlertTriangle, IconCircleCheck, IconInfoCircle } from '@tabler/icons-react'
import { type ReactNode, useEffect, useRef } from 'react'
import { announce } from '../announce'

const icons = { info: IconInfoCircle, success: IconCircleCheck, warning: IconAlertTriangle, error: IconAlertCircle }

interface NoticeProps {
  tone?: keyof typeof icons
  className?: string
  /** It tells nothing new, or is said in another way. */
  isSilent?: boolean
  children: ReactNode
}

/** Stands above what it speaks of. */
export function Notice({ tone = 'info', className = '', isSilent = false, children }: NoticeProps) {
  const Icon = icons[tone]
  const text = useRef<HTMLDivElement>(null)
  const isError = tone === 'error'

  // A box that comes with its text is read aloud only if it is an alert.
  useEffect(() => {
    if (!isError && !isSilent) announce(text.current!.textContent)
  }, [isError, isSilent])

  return (
    <div role={isError ? 'alert' : undefined} className={`notice notice-${tone} ${className}`}>
      <Icon size={18} stroke={1.75} aria-hidden className="relative top-1 shrink-0" />
      <div ref={text} className="min-w-0 wrap-break-word">
        {children}
      </div>
    </div>
  )
}
