import { depositsTotal, leftToPay, orderTotal, partLineSaleAmount, partsTotal, serviceLineClientAmount, servicesTotal } from '../../../records/lineAmounts'
import { ClientPricingMode, type OrderDeposit, type WorkOrder, type WorkOrderPartLine, type WorkOrderServiceLine } from '../../../records/orders'
import { writeNumber, writePrice, writeSum } from '../../documents/figures'
import type { Cell, Column, Table, Total } from '../../documents/printedDocument'

const columns: Column[] = [
  { title: '№', signs: 3 },
  { title: 'Наименование' },
  { title: 'Кол-во', signs: 6, isFigure: true },
  { title: 'Ед.', signs: 4 },
  { title: 'Цена, ₽', signs: 10, isFigure: true },
  { title: 'Сумма, ₽', signs: 11, isFigure: true },
]

const tableOf = (lines: Cell[][], totals: Total[], title?: string): Table & { totals: Total[] } => ({
  kind: 'table',
  title,
  columns,
  rows: lines.map((cells, at) => [String(at + 1), ...cells]),
  totals,
})

/** Works and parts in one table. */
export const tableOfAllLines = ({ Services, Parts }: WorkOrder, totals: Total[]) => tableOf([...Services.map(writeService), ...Parts.map(writePart)], totals)

/** Works and parts, each with a total of its own; those of the order stand below the last table. */
export function tablesOfLines({ Services, Parts }: WorkOrder, totals: Total[]): Table[] {
  const works = tableOf(Services.map(writeService), [{ label: 'Итого за работы', sums: [writeSum(servicesTotal(Services))] }], 'Работы')
  const parts = tableOf(Parts.map(writePart), [{ label: 'Итого за запасные части', sums: [writeSum(partsTotal(Parts))] }], 'Запасные части')
  const tables = [works, parts].filter(({ rows }) => rows.length)
  const last = tables.pop() ?? tableOf([], [])
  return [...tables, { ...last, totals: [...last.totals, ...totals] }]
}

/** What the order costs and, once something is paid, what remains to pay or of the deposit. */
export function listTotals(order: WorkOrder, deposits: OrderDeposit[] = []): Total[] {
  const total = { label: 'Всего', sums: [writeSum(orderTotal(order))], isGrand: true }
  if (!deposits.length) return [total]
  const left = leftToPay(order, deposits)
  return [
    total,
    { label: 'Внесённый задаток', sums: [writeSum(depositsTotal(deposits))] },
    { label: 'К оплате', sums: [writeSum(Math.max(0, left))], isGrand: true },
    ...(left < 0 ? [{ label: 'Остаток задатка', sums: [writeSum(-left)] }] : []),
  ]
}

function writeService(line: WorkOrderServiceLine): Cell[] {
  const [quantity, unit, price] =
    line.ClientPricingMode === ClientPricingMode.HourlyRate
      ? [line.ClientHours ?? 0, 'ч', line.ClientHourlyRate]
      : [line.ClientQuantity ?? 1, 'усл.', line.ClientPrice]
  return [line.ServiceName, writeNumber(quantity), unit, writePrice(price ?? 0), writeSum(serviceLineClientAmount(line))]
}

const writePart = (line: WorkOrderPartLine): Cell[] => [
  [line.Name, [line.Brand, line.Article].filter(Boolean).join(' ')],
  writeNumber(line.Quantity),
  'шт.',
  writePrice(line.SalePrice),
  writeSum(partLineSaleAmount(line)),
]
