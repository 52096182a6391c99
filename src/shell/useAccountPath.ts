import { accountPath } from '../core/api'
import { useNav } from './NavigationProvider'

/** Where the back end keeps what belongs to the account whose section is open. */
export const useAccountPath = () => accountPath(useNav().accountId ?? '')
