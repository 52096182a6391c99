import type { SalaryPayment, SalaryReportMaster } from '../../../records/finance'
import { DELETE_SALARY_PAYMENTS } from '../../../records/modules'
import { useAuth } from '../../core/AuthProvider'
import { useLoaded } from '../../core/useLoaded'
import { formatDate } from '../../i18n/formatDate'
import { translate } from '../../i18n/translate'
import { useAccountPath } from '../../shell/useAccountPath'
import { Button } from '../../ui/buttons/Button'
import { DialogButtons, Modal } from '../../ui/dialogs/Modal'
import { EmptyState } from '../../ui/feedback/EmptyState'
import { LoadedContent } from '../../ui/feedback/LoadedContent'
import { Skeleton } from '../../ui/feedback/Skeleton'
import type { ReportPeriod } from '../reports/periods'
import { PaymentTable } from './PaymentTable'

interface SalaryPayoutsDialogProps {
  master: SalaryReportMaster
  period: ReportPeriod
  /** When the report was built: with each new one the payouts may be others. */
  builtAt: number
  onClose: () => void
  /** A payout was deleted. */
  onChanged: () => void
}

/** What a master was paid in the report's period. */
export function SalaryPayoutsDialog({ master: { MasterId, MasterName }, period: { dateFrom, dateTo }, builtAt, onClose, onChanged }: SalaryPayoutsDialogProps) {
  const mayDelete = useAuth().hasRight(DELETE_SALARY_PAYMENTS)
  const payments = useLoaded<SalaryPayment[]>(
    `${useAccountPath()}/auto-service-masters/${MasterId}/salary-payments`,
    translate('Не удалось загрузить выплаты'),
    { version: String(builtAt) },
  )
  const isInPeriod = ({ PaidAt }: SalaryPayment) => (!dateFrom || PaidAt >= dateFrom) && (!dateTo || PaidAt <= dateTo)

  function drop({ Id }: SalaryPayment) {
    payments.setData((known) => known.filter((payment) => payment.Id !== Id))
    onChanged()
  }

  return (
    <Modal open onClose={onClose} title={translate('Выплаты: {name}', { name: MasterName })} size="xl">
      <LoadedContent of={payments} skeleton={<Skeleton rows={4} />}>
        {(all) => {
          const payouts = all.filter(isInPeriod)
          return payouts.length === 0 ? (
            <EmptyState
              title={translate('Нет выплат за период')}
              hint={
                dateFrom || dateTo
                  ? translate('В выбранном периоде выплат не было. Расширьте диапазон в отчёте.')
                  : translate('Выплаты ещё не создавались.')
              }
            />
          ) : (
            <>
              <div className="-mx-4">
                <PaymentTable
                  masterId={MasterId}
                  payments={payouts}
                  dateLabel={translate('Дата')}
                  periodLabel={translate('Период')}
                  noteLabel={translate('Примечание')}
                  writePeriod={writePeriod}
                  onDeleted={mayDelete ? drop : undefined}
                />
              </div>
              {!mayDelete && <p className="mt-3 text-xs text-muted">{translate('Нет прав на удаление выплат. Обратитесь к администратору аккаунта.')}</p>}
            </>
          )
        }}
      </LoadedContent>
      <DialogButtons>
        <Button onClick={onClose}>{translate('Закрыть')}</Button>
      </DialogButtons>
    </Modal>
  )
}

const writePeriod = ({ PeriodFrom, PeriodTo }: SalaryPayment) => (PeriodFrom && PeriodTo ? `${formatDate(PeriodFrom)} — ${formatDate(PeriodTo)}` : null)
