import type { SalaryPayment } from '../../../records/finance'
import { addUp } from '../../../records/money'
import { formatDate } from '../../i18n/formatDate'
import { formatMoneyRub } from '../../i18n/formatMoney'
import { translate } from '../../i18n/translate'
import { useAccountPath } from '../../shell/useAccountPath'
import { DeleteButton } from '../../ui/buttons/DeleteButton'
import { Cell, HeaderCell, Row, Table } from '../../ui/lists/table'
import { NoValue } from '../../ui/NoValue'

interface PaymentTableProps {
  masterId: string
  payments: SalaryPayment[]
  dateLabel: string
  periodLabel: string
  noteLabel: string
  /** For which days' work it was paid, if that is known. */
  writePeriod: (payment: SalaryPayment) => string | null
  /** Missing where the user may delete none. */
  onDeleted?: (payment: SalaryPayment) => void
}

/** What a master was paid, with the total. In a narrow place period and note stand below the date. */
export function PaymentTable({ masterId, payments, dateLabel, periodLabel, noteLabel, writePeriod, onDeleted }: PaymentTableProps) {
  const path = `${useAccountPath()}/auto-service-masters/${masterId}/salary-payments`
  return (
    <div className="@container">
      <Table>
        <thead>
          <tr>
            <HeaderCell>{dateLabel}</HeaderCell>
            <HeaderCell align="right">{translate('Сумма')}</HeaderCell>
            <HeaderCell className="@max-xl:hidden">{periodLabel}</HeaderCell>
            <HeaderCell className="@max-xl:hidden">{noteLabel}</HeaderCell>
            {onDeleted && <HeaderCell />}
          </tr>
        </thead>
        <tbody>
          {payments.map((payment) => {
            const period = writePeriod(payment)
            const date = formatDate(payment.PaidAt)
            return (
              <Row key={payment.Id}>
                <Cell>
                  <bdi>{date}</bdi>
                  <div className="text-xs wrap-anywhere text-muted @xl:hidden">
                    {period && <p>{period}</p>}
                    {payment.Note && <p>{payment.Note}</p>}
                  </div>
                </Cell>
                <Cell align="right" className="font-semibold whitespace-nowrap">
                  {formatMoneyRub(payment.Amount)}
                </Cell>
                <Cell className="@max-xl:hidden">{period ?? <NoValue />}</Cell>
                <Cell className="wrap-anywhere whitespace-pre-line @max-xl:hidden">{payment.Note ?? <NoValue />}</Cell>
                {onDeleted && (
                  <Cell align="right" className="w-px ps-0">
                    <DeleteButton
                      title={translate('Удалить')}
                      question={translate('Удалить выплату {amount} от {date}?', { amount: formatMoneyRub(payment.Amount), date })}
                      path={`${path}/${payment.Id}`}
                      onDeleted={() => onDeleted(payment)}
                    />
                  </Cell>
                )}
              </Row>
            )
          })}
        </tbody>
        <tfoot className="border-t border-line font-semibold">
          <tr>
            <Cell>{translate('Итого')}</Cell>
            <Cell align="right" className="whitespace-nowrap">
              {formatMoneyRub(addUp(payments.map(({ Amount }) => Amount)))}
            </Cell>
            <Cell colSpan={3} />
          </tr>
        </tfoot>
      </Table>
    </div>
  )
}
