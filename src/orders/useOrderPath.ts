import { orderPath } from '../core/api'
import { useNav } from '../shell/NavigationProvider'

/** Where the back end keeps an order of the account whose section is open. */
export const useOrderPath = (orderId: string) => orderPath(useNav().accountId, orderId)
