import type { CSSProperties, ReactNode } from 'react'

const tones = {
  accent: 'bg-accent-soft text-accent-ink',
  neutral: 'bg-neutral-soft text-ink',
  outline: 'text-accent-ink ring ring-accent ring-inset',
  solid: 'bg-plaque text-on-dark',
  muted: 'bg-neutral-soft text-muted',
  error: 'bg-error-soft text-error-ink',
  warning: 'bg-warning-soft text-warning-ink',
  success: 'bg-success-soft text-success-ink',
}

interface BadgeProps {
  tone?: keyof typeof tones
  style?: CSSProperties
  className?: string
  children: ReactNode
}

export function Badge({ tone = 'neutral', style, className = '', children }: BadgeProps) {
  return (
    <Pill colors={tones[tone]} style={style} className={className}>
      {children}
    </Pill>
  )
}

const orderStatusColors = [
  tones.accent,
  tones.neutral,
  'bg-accent-mid text-accent-ink',
  'bg-accent-fill text-on-dark',
  tones.solid,
  'bg-neutral-mid text-ink',
  tones.muted,
  'bg-neutral-strong text-on-dark',
]

/** An unknown status looks like a new order. */
export const orderStatusClass = (status: number) => orderStatusColors[status] ?? tones.accent

interface OrderStatusBadgeProps {
  status: number
  label: string
  className?: string
}

export function OrderStatusBadge({ status, label, className = '' }: OrderStatusBadgeProps) {
  return (
    <Pill colors={orderStatusClass(status)} className={className}>
      {label}
    </Pill>
  )
}

interface PillProps {
  colors: string
  style?: CSSProperties
  className: string
  children: ReactNode
}

/** The label is cut inside: cut on the outside, the pill would lose the baseline of its row. */
function Pill({ colors, style, className, children }: PillProps) {
  return (
    <span style={style} className={`inline-flex h-[22px] max-w-full items-center rounded-full px-[9px] text-xs font-medium ${colors} ${className}`}>
      <span className="truncate">{children}</span>
    </span>
  )
}
