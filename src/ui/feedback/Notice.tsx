import { IconAlertCircle, IconAlertTriangle, IconCircleCheck, IconInfoCircle } from '@tabler/icons-react'
import type { ReactNode } from 'react'

const tones = {
  info: { icon: IconInfoCircle, look: 'border-accent/35 bg-accent-soft text-accent-ink' },
  success: { icon: IconCircleCheck, look: 'border-success/45 bg-success-soft text-success-ink' },
  warning: { icon: IconAlertTriangle, look: 'border-warning/45 bg-warning-soft text-warning-ink' },
  error: { icon: IconAlertCircle, look: 'border-error/45 bg-error-soft text-error-ink' },
}

interface NoticeProps {
  tone?: keyof typeof tones
  className?: string
  children: ReactNode
}

/** Stands above what it speaks of. */
export function Notice({ tone = 'info', className = '', children }: NoticeProps) {
  const { icon: Icon, look } = tones[tone]
  return (
    <div role={tone === 'error' ? 'alert' : 'status'} className={`flex items-baseline gap-2.5 rounded-panel border px-4 py-3 ${look} ${className}`}>
      <Icon size={18} stroke={1.75} aria-hidden className="relative top-1 shrink-0" />
      <div className="min-w-0 wrap-break-word">{children}</div>
    </div>
  )
}
