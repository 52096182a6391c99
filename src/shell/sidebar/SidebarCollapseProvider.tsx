import { createContext, type ReactNode, useContext, useState } from 'react'

export const SETTINGS_GROUP_KEY = 'settings'

interface SidebarCollapse {
  isCollapsed: (key: string) => boolean
  toggle: (key: string) => void
}

const SidebarCollapseContext = createContext<SidebarCollapse | null>(null)

/** Which groups of the sidebar are folded away. */
export function SidebarCollapseProvider({ children }: { children: ReactNode }) {
  const [collapsed, setCollapsed] = useState<Record<string, boolean>>({ [SETTINGS_GROUP_KEY]: true })

  const isCollapsed = (key: string) => collapsed[key] ?? false
  // From the flag as drawn: an effect that runs twice in development must not flip it back.
  const toggle = (key: string) => setCollapsed({ ...collapsed, [key]: !isCollapsed(key) })

  return <SidebarCollapseContext value={{ isCollapsed, toggle }}>{children}</SidebarCollapseContext>
}

export function useSidebarCollapse(): SidebarCollapse {
  const collapse = useContext(SidebarCollapseContext)
  if (!collapse) throw new Error('useSidebarCollapse must be used within SidebarCollapseProvider')
  return collapse
}
