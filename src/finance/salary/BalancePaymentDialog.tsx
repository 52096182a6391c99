import { useState } from 'react'
import type { SalaryPayment, SalaryReport, SalaryReportMaster } from '../../../records/finance'
import { apiClient } from '../../core/requests'
import { useLoaded } from '../../core/useLoaded'
import { formatMoneyRub } from '../../i18n/formatMoney'
import { translate } from '../../i18n/translate'
import { useAccountPath } from '../../shell/useAccountPath'
import type { ReportPeriod } from '../reports/periods'
import { withFilters } from '../reports/useReport'
import { SalaryPaymentDialog } from './SalaryPaymentDialog'

interface BalancePaymentDialogProps {
  master: SalaryReportMaster
  period: ReportPeriod
  onClose: () => void
  onSaved: (payment: SalaryPayment) => void
  /** He is owed something else than the report says. */
  onOutdated: () => void
}

/** Suggests what the master is owed by now: somebody may have paid him since the report was built. Until that is known, it suggests nothing. */
export function BalancePaymentDialog({ master: { MasterId, MasterName, Balance }, period: { dateFrom, dateTo }, onOutdated, ...dialog }: BalancePaymentDialogProps) {
  const shop = useAccountPath()
  const path = withFilters(`${shop}/salary`, { dateFrom, dateTo, masterId: MasterId })
  const { data: present, setData } = useLoaded<SalaryReport>(path, '')
  const balance = present?.TotalBalance ?? 0
  /** What the user was told last; at first by the report, which may be old. */
  const [toldBalance, setToldBalance] = useState(Balance)

  /** The back end compares the payments. They are read first: one that comes in between shows in the balance. */
  async function readBalance() {
    const { Source } = await apiClient.get<SalaryPayment[]>(`${shop}/auto-service-masters/${MasterId}/salary-payments`)
    return { ...(await apiClient.get<SalaryReport>(path)), Source }
  }

  function findChange(latest: SalaryReport) {
    if (latest.TotalBalance === toldBalance) return false
    setToldBalance(latest.TotalBalance)
    setData(() => latest)
    onOutdated()
    return translate('Остаток к выплате изменился: {value}', { value: formatMoneyRub(latest.TotalBalance) })
  }

  return (
    <SalaryPaymentDialog
      masterId={MasterId}
      masterName={MasterName}
      suggestion={{ Amount: balance > 0 ? balance : null, PeriodFrom: dateFrom, PeriodTo: dateTo }}
      readFigure={readBalance}
      findChange={findChange}
      {...dialog}
    />
  )
}
