import { depositsTotal, leftToPay, partsTotal, servicesTotal } from '../../../records/lineAmounts'
import type { OrderDeposit } from '../../../records/orders'
import { formatMoney, formatMoneyRub } from '../../i18n/formatMoney'
import { translate } from '../../i18n/translate'
import { Card, CardTitle } from '../../ui/Card'
import { KeyFigure } from '../../ui/KeyFigure'
import { NoValue } from '../../ui/NoValue'
import type { OrderDraft } from './orderDraft'

interface OrderTotalsProps {
  draft: OrderDraft
  /** Null while they are unknown: nobody may be asked for money that he has paid already. */
  deposits: OrderDeposit[] | null
}

export function OrderTotals({ draft, deposits }: OrderTotalsProps) {
  return (
    <Card>
      <CardTitle className="mb-2">{translate('Итоги')}</CardTitle>
      <dl>
        <Total label={translate('Услуги')} amount={servicesTotal(draft.Services)} />
        <Total label={translate('Запчасти')} amount={partsTotal(draft.Parts)} />
        <Total label={translate('Задаток')} amount={deposits && depositsTotal(deposits)} />
        <div className="mt-2 border-t border-line pt-3">
          <dt className="text-muted">{translate('Осталось внести')}</dt>
          <dd className="text-2xl">{deposits ? <KeyFigure>{formatMoneyRub(leftToPay(draft, deposits))}</KeyFigure> : <NoValue />}</dd>
        </div>
      </dl>
    </Card>
  )
}

const Total = ({ label, amount }: { label: string; amount: number | null }) => (
  <div className="flex flex-wrap justify-between gap-x-4 py-1">
    <dt className="text-muted">{label}</dt>
    <dd className="ms-auto">{amount === null ? <NoValue /> : formatMoney(amount)}</dd>
  </div>
)
