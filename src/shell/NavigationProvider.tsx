import { createContext, type ReactNode, useContext, useState } from 'react'
import { useNavigate, useParams } from 'react-router'

interface Navigation {
  /** The account whose section is open; none outside /accounts/{accountId}/. */
  accountId: string | undefined
  /** Opens a section such as "clients", of the current account if there is one. */
  goToList: (section: string) => void
  /** What `useListView` keeps, by entry of the browser's history. */
  listViews: Map<string, object>
}

const NavigationContext = createContext<Navigation | null>(null)

export function NavigationProvider({ children }: { children: ReactNode }) {
  const { accountId } = useParams()
  const navigate = useNavigate()
  const [listViews] = useState(() => new Map<string, object>())
  const goToList = (section: string) => void navigate(accountId ? `/accounts/${accountId}/${section}` : `/${section}`)

  return <NavigationContext value={{ accountId, goToList, listViews }}>{children}</NavigationContext>
}

export function useNav(): Navigation {
  const navigation = useContext(NavigationContext)
  if (!navigation) throw new Error('useNav must be used within NavigationProvider')
  return navigation
}
