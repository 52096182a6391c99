import type { ComponentProps, ReactNode } from 'react'
import { breakable } from '../i18n/withSoftHyphens'

export const Card = ({ className = '', ...rest }: ComponentProps<'div'>) => <div className={`card ${className}`} {...rest} />

interface TextProps {
  className?: string
  children: ReactNode
}

export function CardTitle({ className = '', children }: TextProps) {
  return <h2 className={`card-title ${className}`}>{typeof children === 'string' ? breakable(children) : children}</h2>
}

/** The caption above a section. */
export function Kicker({ className = '', children }: TextProps) {
  return <p className={`kicker ${className}`}>{typeof children === 'string' ? breakable(children) : children}</p>
}

/** A card that carries its caption as a raised tab. */
export function TabCard({ caption, children }: { caption: string; children: ReactNode }) {
  return (
    <div>
      <p className="kicker relative -mb-px inline-flex h-[34px] items-center rounded-t-panel border border-b-0 border-line bg-surface px-4 pb-0.5">
        {caption}
      </p>
      <Card className="rounded-ss-none p-6">{children}</Card>
    </div>
  )
}
