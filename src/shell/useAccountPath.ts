import { accountPath } from '../core/accountPath'
import { useNav } from './NavigationProvider'

/** Where the back end keeps what belongs to the account whose section is open. */
export const useAccountPath = () => accountPath(useNav().accountId)
