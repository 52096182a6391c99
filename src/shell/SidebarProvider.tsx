import { createContext, type ReactNode, useContext, useSyncExternalStore } from 'react'

/** From this window width on, in pixels, the sidebar has captions; below it is a rail of icons. */
const WIDE_WINDOW = 1024

interface SidebarState {
  isMobile: boolean
}

const SidebarContext = createContext<SidebarState | null>(null)

export function SidebarProvider({ children }: { children: ReactNode }) {
  const isMobile = useSyncExternalStore(
    onWindowResize,
    () => window.innerWidth < WIDE_WINDOW,
    () => false,
  )
  return <SidebarContext value={{ isMobile }}>{children}</SidebarContext>
}

export function useSidebar(): SidebarState {
  const sidebar = useContext(SidebarContext)
  if (!sidebar) throw new Error('useSidebar вне SidebarProvider')
  return sidebar
}

function onWindowResize(listener: () => void) {
  window.addEventListener('resize', listener)
  return () => window.removeEventListener('resize', listener)
}
