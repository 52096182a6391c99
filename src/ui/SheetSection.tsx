import type { ReactNode } from 'react'
import { breakable } from '../i18n/withSoftHyphens'
import { CardTitle } from './Card'

interface SheetSectionProps {
  title: string
  description?: string
  children: ReactNode
}

/** A part of a sheet, with a line before the next one. */
export const SheetSection = ({ title, description, children }: SheetSectionProps) => (
  <section aria-label={title} className="flex flex-col gap-4 has-[+section]:border-b has-[+section]:border-line has-[+section]:pb-5">
    <div>
      <CardTitle>{title}</CardTitle>
      {description && <p className="mt-1 text-muted">{breakable(description)}</p>}
    </div>
    {children}
  </section>
)
