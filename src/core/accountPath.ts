/** Where the back end keeps what belongs to an account. Screens take `useAccountPath`. */
export const accountPath = (accountId: string) => `api/accounts/${accountId}`
