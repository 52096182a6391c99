import { useAccountPath } from '../shell/useAccountPath'

/** Where the back end keeps an order of the account whose section is open. */
export const useOrderPath = (orderId: string) => `${useAccountPath()}/auto-service-orders/${orderId}`
