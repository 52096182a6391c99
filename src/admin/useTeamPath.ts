import { useAuth } from '../core/AuthProvider'
import { useNav } from '../shell/NavigationProvider'

/** Where the back end lists the account's users or positions. Only the operator has to say whose. */
export function useTeamPath(list: 'users' | 'positions') {
  const { isSuperAdmin } = useAuth()
  const { accountId } = useNav()
  return isSuperAdmin ? `api/${list}?accountId=${accountId}` : `api/${list}`
}
