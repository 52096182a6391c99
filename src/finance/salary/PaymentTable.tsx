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

/** What a master was paid, with the total. In a narrow place period and note stand in a line of their own, in the narrowest with the bin. */
export function PaymentTable({ masterId, payments, dateLabel, periodLabel, noteLabel, writePeriod, onDeleted }: PaymentTableProps) {
  const path = `${useAccountPath()}/auto-service-masters/${masterId}/salary-payments`
  return (
    <div className="@container">
      <Table className="@max-[41em]:block @max-[41em]:*:block">
        <thead className="@max-[41em]:hidden!">
          <tr>
            <HeaderCell>{dateLabel}</HeaderCell>
            <HeaderCell align="right">{translate('Сумма')}</HeaderCell>
            <HeaderCell>{periodLabel}</HeaderCell>
            <HeaderCell>{noteLabel}</HeaderCell>
            {onDeleted && <HeaderCell />}
          </tr>
        </thead>
        <tbody>
          {payments.map((payment) => (
            <Row key={payment.Id} className={lineOnPhones}>
              <Cell isRowHeader className="whitespace-nowrap @max-[41em]:grow">
                <bdi>{formatDate(payment.PaidAt)}</bdi>
              </Cell>
              <SumCell isRowHeader>{payment.Amount}</SumCell>
              <Cell className="whitespace-nowrap @max-[41em]:hidden">{writePeriod(payment) ?? <NoValue />}</Cell>
              <Cell className="wrap-anywhere whitespace-pre-line @max-[41em]:hidden">{payment.Note ?? <NoValue />}</Cell>
              <Cell className="order-1 basis-full px-4 pt-0 text-xs wrap-anywhere text-muted empty:hidden @max-[16em]:grow @max-[16em]:basis-2/3 @min-[41em]:hidden">
                {[writePeriod(payment), payment.Note].filter(Boolean).join(' · ')}
              </Cell>
              {onDeleted && (
                <Cell align="right" className="ps-0 @max-[16em]:order-1 @max-[16em]:ms-auto @min-[41em]:w-px">
                  <DeleteButton
                    title={translate('Удалить')}
                    question={translate('Удалить выплату {amount} от {date}?', {
                      amount: formatMoneyRub(payment.Amount),
                      date: formatDate(payment.PaidAt),
                    })}
                    path={`${path}/${payment.Id}`}
                    onDeleted={() => onDeleted(payment)}
                  />
                </Cell>
              )}
            </Row>
          ))}
        </tbody>
        <tfoot className="border-t border-line font-semibold">
          <tr className={lineOnPhones}>
            <Cell className="@max-[41em]:grow">{translate('Итого')}</Cell>
            <SumCell>{addUp(payments.map(({ Amount }) => Amount))}</SumCell>
            {/* As wide as the bins above. */}
            <Cell colSpan={3} className={onDeleted ? '@max-[41em]:w-12 @max-[16em]:hidden' : '@max-[41em]:hidden'} />
          </tr>
        </tfoot>
      </Table>
    </div>
  )
}

const lineOnPhones = '@max-[41em]:flex @max-[41em]:flex-wrap @max-[41em]:items-baseline'

const SumCell = ({ isRowHeader, children }: { isRowHeader?: boolean; children: number }) => (
  <Cell isRowHeader={isRowHeader} align="right" className="font-semibold whitespace-nowrap @max-[41em]:px-0 @max-[16em]:ms-auto @max-[16em]:pe-4">
    {formatMoneyRub(children)}
  </Cell>
)
