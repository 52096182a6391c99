import { IconAlertCircle, IconAlertTriangle, IconCircleCheck, IconInfoCircle } from '@tabler/icons-react'
import type { ReactNode } from 'react'

const icons = { info: IconInfoCircle, success: IconCircleCheck, warning: IconAlertTriangle, error: IconAlertCircle }

interface NoticeProps {
  tone?: keyof typeof icons
  className?: string
  children: ReactNode
}

/** Stands above what it speaks of. */
export function Notice({ tone = 'info', className = '', children }: NoticeProps) {
  const Icon = icons[tone]
  return (
    <div role={tone === 'error' ? 'alert' : 'status'} className={`notice notice-${tone} ${className}`}>
      <Icon size={18} stroke={1.75} aria-hidden className="relative top-1 shrink-0" />
      <div className="min-w-0 wrap-break-word">{children}</div>
    </div>
  )
}
