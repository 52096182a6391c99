import { createContext, type ReactNode, useContext } from 'react'
import { useIsWindowWide } from './useIsWindowWide'

/** From this window width on, in pixels, the sidebar has captions; below it is a rail of icons. */
const WIDE_WINDOW = 1024

interface SidebarState {
  isMobile: boolean
}

const SidebarContext = createContext<SidebarState | null>(null)

export function SidebarProvider({ children }: { children: ReactNode }) {
  const isMobile = !useIsWindowWide(WIDE_WINDOW)
  return <SidebarContext value={{ isMobile }}>{children}</SidebarContext>
}

export function useSidebar(): SidebarState {
  const sidebar = useContext(SidebarContext)
  if (!sidebar) throw new Error('useSidebar вне SidebarProvider')
  return sidebar
}
