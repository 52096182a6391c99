import { IconPlus } from '@tabler/icons-react'
import { useState } from 'react'
import type { Master, SalaryPayment } from '../../../records/finance'
import { findAdded } from '../../core/findAdded'
import { apiClient } from '../../core/requests'
import { saveAmong } from '../../core/saveAmong'
import type { Loaded } from '../../core/useLoaded'
import { formatDate } from '../../i18n/formatDate'
import { formatMoneyRub } from '../../i18n/formatMoney'
import { translate } from '../../i18n/translate'
import { Button } from '../../ui/buttons/Button'
import { EmptyState } from '../../ui/feedback/EmptyState'
import { LoadedContent } from '../../ui/feedback/LoadedContent'
import { PaymentTable } from '../salary/PaymentTable'
import { SalaryPaymentDialog } from '../salary/SalaryPaymentDialog'

interface MasterPaymentsProps {
  master: Master
  /** The payments' address at the back end. */
  path: string
  payments: Loaded<SalaryPayment[]>
}

/** Everything that the master was ever paid. */
export function MasterPayments({ master, path, payments }: MasterPaymentsProps) {
  const [isPaying, setIsPaying] = useState(false)

  return (
    <>
      <div className="flex justify-end border-b border-line p-4">
        <Button variant="primary" onClick={() => setIsPaying(true)}>
          <IconPlus stroke={2} />
          {translate('Добавить выплату')}
        </Button>
      </div>
      <LoadedContent of={payments} className="m-4">
        {(list) =>
          list.length === 0 ? (
            <EmptyState title={translate('Выплат пока нет')} hint={translate('Добавьте первую выплату мастеру')} />
          ) : (
            <PaymentTable
              masterId={master.Id}
              payments={list}
              dateLabel={translate('Дата выплаты')}
              periodLabel={translate('За период')}
              noteLabel={translate('Комментарий')}
              writePeriod={writePeriod}
              onDeleted={({ Id }) => payments.setData((known) => known.filter((payment) => payment.Id !== Id))}
            />
          )
        }
      </LoadedContent>
      {isPaying && (
        <SalaryPaymentDialog
          masterId={master.Id}
          masterName={master.FullName}
          readFigure={() => apiClient.get<SalaryPayment[]>(path)}
          findChange={findAdded(payments, ({ Amount, PaidAt }) =>
            translate('Уже записана выплата {amount} от {date}', { amount: formatMoneyRub(Amount), date: formatDate(PaidAt) }),
          )}
          onClose={() => setIsPaying(false)}
          onSaved={(saved) => payments.setData((known) => saveAmong(known, saved))}
        />
      )}
    </>
  )
}

function writePeriod({ PeriodFrom, PeriodTo }: SalaryPayment) {
  if (PeriodFrom && PeriodTo) return `${formatDate(PeriodFrom)} — ${formatDate(PeriodTo)}`
  if (PeriodFrom) return translate('с {date}', { date: formatDate(PeriodFrom) })
  return PeriodTo && translate('по {date}', { date: formatDate(PeriodTo) })
}
