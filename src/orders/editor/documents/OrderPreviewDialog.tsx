import type { ReactNode } from 'react'
import { clientDisplayName, type Vehicle } from '../../../../records/clients'
import {
  depositsTotal,
  leftToPay,
  masterCostsTotal,
  orderTotal,
  partLineSaleAmount,
  partsTotal,
  serviceLineClientAmount,
  servicesTotal,
} from '../../../../records/lineAmounts'
import { ClientPricingMode, type OrderDeposit, orderStatusLabels } from '../../../../records/orders'
import { formatDateTime } from '../../../i18n/formatDate'
import { formatMoney, formatMoneyRub, formatPrice } from '../../../i18n/formatMoney'
import { formatNumber } from '../../../i18n/formatNumber'
import { translate } from '../../../i18n/translate'
import { OrderStatusBadge } from '../../../ui/Badge'
import { CardTitle, Kicker } from '../../../ui/Card'
import { Modal } from '../../../ui/dialogs/Modal'
import { Cell, HeaderCell, Row, Table } from '../../../ui/lists/table'
import { NoValue } from '../../../ui/NoValue'
import type { OrderDraft } from '../orderDraft'
import type { PartLineState, ServiceLineState } from '../orderLines'

interface OrderPreviewDialogProps {
  /** With all that is unsaved. */
  order: OrderDraft
  /** Those of the client. */
  vehicles: Vehicle[] | null
  deposits: OrderDeposit[]
  onClose: () => void
}

export function OrderPreviewDialog({ order, vehicles, deposits, onClose }: OrderPreviewDialogProps) {
  return (
    <Modal open size="2xl" title={translate('Заказ {num}', { num: order.OrderNumber })} onClose={onClose}>
      <div className="flex flex-col gap-6">
        <People order={order} vehicle={vehicles?.find(({ Id }) => Id === order.VehicleId)} />
        <ServicesTable lines={order.Services} />
        <PartsTable lines={order.Parts} />
        <DepositsTable deposits={deposits} />
        <Totals order={order} deposits={deposits} />
      </div>
    </Modal>
  )
}

function People({ order: { Client, ReceptionManagerName, Status }, vehicle }: { order: OrderDraft; vehicle: Vehicle | undefined }) {
  return (
    <div className="grid gap-4 md:grid-cols-3">
      <Facts caption={translate('Клиент')}>
        <p className="font-semibold">{Client ? clientDisplayName(Client) : translate('Не выбран')}</p>
        {Client?.INN && <p>{translate('ИНН {inn}', { inn: Client.INN })}</p>}
        {Client?.Phone && <bdi>{Client.Phone}</bdi>}
      </Facts>
      <Facts caption={translate('Автомобиль')}>
        <p className="font-semibold">{vehicle ? `${vehicle.MakeName} ${vehicle.ModelName}` : translate('Не выбран')}</p>
        {vehicle?.LicensePlate && <bdi>{vehicle.LicensePlate}</bdi>}
        {vehicle?.Year && (
          <p>
            {translate('Год:')} {vehicle.Year}
          </p>
        )}
        {vehicle?.VIN && <p className="wrap-anywhere">VIN: {vehicle.VIN}</p>}
      </Facts>
      <Facts caption={translate('Приёмщик')}>
        <p className="font-semibold">{ReceptionManagerName || translate('Не назначен')}</p>
        <p>
          {translate('Статус:')} <OrderStatusBadge status={Status} label={translate(orderStatusLabels[Status])} />
        </p>
      </Facts>
    </div>
  )
}

const Facts = ({ caption, children }: { caption: string; children: ReactNode }) => (
  <section className="min-w-0 wrap-break-word">
    <Kicker className="mb-1">{caption}</Kicker>
    {children}
  </section>
)

interface Column {
  label: string
  align?: 'center' | 'right'
  /** Its values keep to one line, as figures always do. */
  isWhole?: true
  /** Leaves the room to the columns behind it. */
  isNarrow?: true
}

interface PreviewTableProps {
  caption: string
  columns: Column[]
  /** A value for each column; a missing one is null. */
  rows: (string | null)[][]
  /** What stands below the last column, and below all others. */
  totals: [others: string, last: string][]
}

/** Nothing without rows. */
function PreviewTable({ caption, columns, rows, totals }: PreviewTableProps) {
  if (rows.length === 0) return null
  return (
    <section className="-mx-4">
      <CardTitle className="px-4">{caption}</CardTitle>
      <Table>
        <thead>
          <tr>
            {columns.map(({ label, align, isNarrow }) => (
              <HeaderCell key={label} align={align} className={isNarrow && 'w-px'}>
                {label}
              </HeaderCell>
            ))}
          </tr>
        </thead>
        <tbody>
          {rows.map((values, row) => (
            <Row key={row}>
              {columns.map(({ label, align, isWhole }, column) => (
                <Cell key={label} align={align} className={align || isWhole ? 'whitespace-nowrap' : 'wrap-anywhere'}>
                  {values[column] || <NoValue />}
                </Cell>
              ))}
            </Row>
          ))}
        </tbody>
        <tfoot className="border-t border-line">
          {totals.map(([others, last], line) => (
            <tr key={others} className={line === 0 ? 'font-semibold' : 'text-muted'}>
              <Cell colSpan={columns.length - 1} align={columns[0]!.align} className="whitespace-nowrap">
                {others}
              </Cell>
              <Cell align={columns.at(-1)!.align} className="whitespace-nowrap">
                {last}
              </Cell>
            </tr>
          ))}
        </tfoot>
      </Table>
    </section>
  )
}

function ServicesTable({ lines }: { lines: ServiceLineState[] }) {
  const masterCosts = masterCostsTotal(lines)
  const totals: PreviewTableProps['totals'] = [[translate('Итого услуги (клиенту)'), formatMoney(servicesTotal(lines))]]
  if (masterCosts > 0) totals.push([translate('Затраты на мастеров'), formatMoney(masterCosts)])

  return (
    <PreviewTable
      caption={translate('Услуги')}
      columns={[
        { label: translate('Услуга') },
        { label: translate('Мастер') },
        { label: translate('Тариф'), isWhole: true },
        { label: translate('Сумма'), align: 'right' },
      ]}
      rows={lines.map((line) => [line.ServiceName, line.MasterName, tariffOf(line), formatMoney(serviceLineClientAmount(line))])}
      totals={totals}
    />
  )
}

function tariffOf(line: ServiceLineState): string {
  if (line.ClientPricingMode === ClientPricingMode.HourlyRate) {
    return translate('{rate} ₽/ч × {hours} ч', { rate: formatPrice(line.ClientHourlyRate ?? 0), hours: formatNumber(line.ClientHours ?? 0) })
  }
  return `${formatPrice(line.ClientPrice ?? 0)} × ${formatNumber(line.ClientQuantity ?? 1)}`
}

const PartsTable = ({ lines }: { lines: PartLineState[] }) => (
  <PreviewTable
    caption={translate('Запчасти')}
    columns={[
      { label: translate('Название') },
      { label: translate('Артикул') },
      { label: translate('Цена'), align: 'right' },
      { label: translate('Кол-во'), align: 'center' },
      { label: translate('Итого'), align: 'right' },
    ]}
    rows={lines.map((line) => [
      line.Name,
      line.Article,
      formatPrice(line.SalePrice),
      formatNumber(line.Quantity),
      formatMoney(partLineSaleAmount(line)),
    ])}
    totals={[[translate('Итого запчасти'), formatMoney(partsTotal(lines))]]}
  />
)

const DepositsTable = ({ deposits }: { deposits: OrderDeposit[] }) => (
  <PreviewTable
    caption={translate('Задатки')}
    columns={[{ label: translate('Сумма'), align: 'right', isNarrow: true }, { label: translate('Дата') }]}
    rows={deposits.map(({ CreatedAt, Amount }) => [formatMoneyRub(Amount), formatDateTime(CreatedAt)])}
    totals={[[formatMoneyRub(depositsTotal(deposits)), translate('Всего внесено')]]}
  />
)

function Totals({ order, deposits }: { order: OrderDraft; deposits: OrderDeposit[] }) {
  const left = leftToPay(order, deposits)
  return (
    <dl className="grid grid-cols-[1fr_auto] gap-x-4 gap-y-1 rounded-panel bg-page px-4 py-3 [&>dd]:text-end">
      <dt className="text-base font-semibold">{translate('Общая сумма заказа')}</dt>
      <dd className="text-base font-semibold">{formatMoneyRub(orderTotal(order))}</dd>
      {deposits.length > 0 && (
        <>
          <dt>{translate('Внесено задатков')}</dt>
          <dd>{formatMoneyRub(depositsTotal(deposits))}</dd>
          <dt>{translate('Осталось внести')}</dt>
          <dd className={`font-semibold ${left > 0 ? 'text-error-ink' : 'text-success-ink'}`}>{formatMoneyRub(left)}</dd>
        </>
      )}
    </dl>
  )
}
