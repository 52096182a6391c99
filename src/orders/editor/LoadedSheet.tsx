import { type ReactNode, useEffect, useEffectEvent } from 'react'
import { LoadError } from '../../ui/feedback/LoadError'
import { Skeleton } from '../../ui/feedback/Skeleton'
import type { OrderSheet } from './useOrderSheet'

interface LoadedSheetProps<Sheet> {
  sheet: OrderSheet<Sheet>
  /** For what stands here until the sheet is loaded. */
  className?: string
  children: (data: Sheet) => ReactNode
}

/** A sheet in its tab, or how its loading goes. */
export function LoadedSheet<Sheet>({ sheet, className, children }: LoadedSheetProps<Sheet>) {
  const load = useEffectEvent(sheet.load)
  // Runs whenever the tab comes into view.
  useEffect(() => load(), [])

  if (sheet.data) return children(sheet.data)
  if (!sheet.error) return <Skeleton rows={12} className={className} />
  return (
    <LoadError onRetry={sheet.load} className={className}>
      {sheet.error}
    </LoadError>
  )
}
