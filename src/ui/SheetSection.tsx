import type { ReactNode } from 'react'
import { CardTitle } from './Card'

interface SheetSectionProps {
  title: string
  description?: string
  children: ReactNode
}

/** A part of a sheet. */
export const SheetSection = ({ title, description, children }: SheetSectionProps) => (
  <section className="flex flex-col gap-4 not-last:border-b not-last:border-line not-last:pb-5">
    <div>
      <CardTitle>{title}</CardTitle>
      {description && <p className="mt-1 text-muted">{description}</p>}
    </div>
    {children}
  </section>
)
