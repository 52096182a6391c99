import type { ReactNode } from 'react'
import { Card } from '../ui/Card'
import { SheetSection } from '../ui/SheetSection'

interface SettingsCardProps {
  title: string
  description?: string
  /** For tables and many choices; fields don't need the whole page. */
  wide?: boolean
  children: ReactNode
}

/** One subject of a settings tab. */
export const SettingsCard = ({ wide, ...section }: SettingsCardProps) => (
  <Card className={wide ? '' : 'max-w-3xl'}>
    <SheetSection {...section} />
  </Card>
)
