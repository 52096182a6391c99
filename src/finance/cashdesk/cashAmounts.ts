import { CashOperationType } from '../../../records/finance'
import { formatMoneyRub } from '../../i18n/formatMoney'
import { signedMoney } from '../signedMoney'

/** An operation's amount with the way that the money went. */
export const signedAmount = (type: CashOperationType, amount: number) => signedMoney(type === CashOperationType.Income ? '+' : '−', amount)

/** Above zero there is more money than there should be. */
export const formatDiscrepancy = (discrepancy: number) => `${discrepancy > 0 ? '+' : ''}${formatMoneyRub(discrepancy)}`
