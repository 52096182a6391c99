import type { ReactNode } from 'react'
import { useSidebar } from '../SidebarProvider'
import { SettingsNav } from './SettingsNav'

/** The frame of an administrative page: narrow windows get the list of these pages above it. */
export function SettingsSectionLayout({ children }: { children: ReactNode }) {
  const { isMobile } = useSidebar()
  return (
    <>
      {isMobile && <SettingsNav />}
      {children}
    </>
  )
}
