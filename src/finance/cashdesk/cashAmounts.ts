import { CashOperationType } from '../../../records/finance'
import { formatMoneyRub } from '../../i18n/formatMoney'

export const amountSign = (type: CashOperationType) => (type === CashOperationType.Income ? '+' : '−')

/** An operation's amount with the way that the money went. */
export const signedAmount = (type: CashOperationType, amount: number) => `${amountSign(type)}${formatMoneyRub(amount)}`

/** Above zero there is more money than there should be. */
export const formatDiscrepancy = (discrepancy: number) => `${discrepancy > 0 ? '+' : ''}${formatMoneyRub(discrepancy)}`
