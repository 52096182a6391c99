import { formatMoneyRub } from '../i18n/formatMoney'

/** What came in (+) or went out (−). A sum of 0 has no sign. */
export const signedMoney = (sign: '+' | '−', amount: number) => `${amount === 0 ? '' : sign}${formatMoneyRub(amount)}`
