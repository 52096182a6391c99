import { formatMoneyRub } from '../i18n/formatMoney'

/** What came in or went out. Nothing did neither, and has no sign. */
export const signedMoney = (sign: '+' | '−', amount: number) => `${amount === 0 ? '' : sign}${formatMoneyRub(amount)}`
