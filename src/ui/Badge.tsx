import type { CSSProperties, ReactNode } from 'react'
import { breakable } from '../i18n/withSoftHyphens'

interface BadgeProps {
  tone?: 'accent' | 'neutral' | 'outline' | 'solid' | 'muted' | 'error' | 'warning' | 'success'
  style?: CSSProperties
  className?: string
  children: ReactNode
}

export const Badge = ({ tone = 'neutral', style, className = '', children }: BadgeProps) => (
  <span style={style} className={`badge badge-${tone} ${className}`}>
    <span className="min-w-0">{typeof children === 'string' ? breakable(children, 8) : children}</span>
  </span>
)

/** The colours of an order's status. An unknown one looks like a new order. */
export const orderStatusClass = (status: number) => `order-status order-status-${status}`

interface OrderStatusBadgeProps {
  status: number
  label: string
}

export const OrderStatusBadge = ({ status, label }: OrderStatusBadgeProps) => (
  <span className={`badge ${orderStatusClass(status)}`}>
    <span className="min-w-0">{breakable(label, 8)}</span>
  </span>
)
