import type { ComponentProps, ReactNode } from 'react'

interface CardProps extends ComponentProps<'div'> {
  /** The class of the inner spacing; `p-0` for a table. */
  padding?: string
}

export function Card({ padding = 'p-5', className = '', ...rest }: CardProps) {
  return <div className={`rounded-panel border kit:border-line kit:bg-surface ${padding} ${className}`} {...rest} />
}

interface TextProps {
  className?: string
  children: ReactNode
}

export function CardTitle({ className = '', children }: TextProps) {
  return <h2 className={`text-base font-semibold ${className}`}>{children}</h2>
}

export const kickerLook = 'text-xs font-semibold tracking-[0.06em] text-muted uppercase'

/** The caption above a section. */
export function Kicker({ className = '', children }: TextProps) {
  return <p className={`${kickerLook} ${className}`}>{children}</p>
}

/** A card that carries its caption as a raised tab. */
export function TabCard({ caption, children }: { caption: string; children: ReactNode }) {
  return (
    <div>
      <p className={`relative -mb-px inline-flex h-[34px] items-center rounded-t-panel border border-b-0 border-line bg-surface px-4 pb-0.5 ${kickerLook}`}>
        {caption}
      </p>
      <Card padding="p-6" className="rounded-ss-none">
        {children}
      </Card>
    </div>
  )
}
