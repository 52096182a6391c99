import type { ReactNode } from 'react'
import { Card } from '../ui/Card'
import { SheetSection } from '../ui/SheetSection'

interface SettingsCardProps {
  title: string
  description?: string
  className?: string
  children: ReactNode
}

/** One subject of a settings tab. It is no wider than its fields need. */
export const SettingsCard = ({ className = 'max-w-3xl', ...section }: SettingsCardProps) => (
  <Card className={className}>
    <SheetSection {...section} />
  </Card>
)
