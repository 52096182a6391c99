import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { SalaryAccrualLine, SalaryExclusion, SalaryPayment, SalaryReport } from '../../records/finance'
import { accessRightOf, DELETE_SALARY_PAYMENTS, Module } from '../../records/modules'
import { addUp } from '../../records/money'
import { MasterPricingMode, OrderStatus } from '../../records/orders'
import { db } from '../core/database'
import { makeUser } from '../sample/builders/admin'
import { makeClient, makeVehicle } from '../sample/builders/clients'
import { makeMaster, makeSalaryExclusion, makeSalaryPayment } from '../sample/builders/finance'
import { makeOrder } from '../sample/builders/orders'
import { newId } from '../tables/ids'
import { readPdfText } from '../testing/documentText'
import { openShop } from '../testing/openShop'
import { readAll } from '../testing/readAll'
import { type SignedIn, signIn, useTestServer } from '../testing/testServer'

useTestServer()

let accountId: string
let path: string
let user: SignedIn
let signInEmployee: Awaited<ReturnType<typeof openShop>>['signInEmployee']

beforeEach(async () => {
  ({ accountId, path, administrator: user, signInEmployee } = await openShop())
})
afterEach(() => void vi.useRealTimers())

const showSalary = async (query = '') => (await user.get<SalaryReport>(`${path}/salary?${query}`)).content
const listAccruals = (query = '') => readAll<SalaryAccrualLine>(user, `${path}/salary/lines?${query}`)
const month = (number: string) => `dateFrom=2026-${number}-01&dateTo=2026-${number}-31`

/** A closed order in which a master has earned this much; its salary date is a day in Moscow. */
const closeOrder = (day: string, ...pay: [masterId: string, MasterPrice: number][]) =>
  makeOrder(db, accountId, {
    Status: OrderStatus.Closed,
    SalaryAt: `${day}T10:00:00+03:00`,
    Services: pay.map(([MasterId, MasterPrice]) => ({ MasterId, MasterPricingMode: MasterPricingMode.Price, MasterPrice, MasterQuantity: 1 })),
  })

/** Master, accrued, paid and balance of each row. */
const rows = ({ Masters }: SalaryReport) => Masters.map((master) => [master.MasterName, master.Accrued, master.Paid, master.Balance])

test('an order brings its masters their pay to the kopeck, from its closing on, and keeps its month when it is closed again', async () => {
  const [gusev, melnik] = [await makeMaster(db, accountId, { FullName: 'Гусев Павел' }), await makeMaster(db, accountId, { FullName: 'Мельник Илья' })]
  const car = await makeVehicle(db, await makeClient(db, accountId))
  const order = await makeOrder(db, accountId, {
    CreatedAt: '2026-05-20T09:00:00Z',
    VehicleId: car,
    Services: [
      // 35 % of 100.10 are 35.035: the half kopeck is the master's.
      { ServiceName: 'Чистка', MasterId: gusev, ClientPrice: 100.1, MasterPricingMode: MasterPricingMode.Percent, MasterPercent: 35 },
      { ServiceName: 'Сварка', MasterId: melnik, MasterPricingMode: MasterPricingMode.HourlyRate, MasterHourlyRate: 800, MasterHours: 1.5 },
      { ServiceName: 'Осмотр', MasterId: gusev, MasterPricingMode: MasterPricingMode.Price, MasterPrice: 500.5, MasterQuantity: null },
      { ServiceName: 'Без мастера', MasterPricingMode: MasterPricingMode.Price, MasterPrice: 900, MasterQuantity: 1 },
    ],
  })
  const setStatus = async (moment: string, Status: number) => {
    vi.useFakeTimers({ toFake: ['Date'], now: new Date(moment) })
    await user.put(`${path}/auto-service-orders/${order}/status`, { Status })
    vi.useRealTimers()
  }
  const pay = [['Гусев Павел', 535.54, 0, 535.54], ['Мельник Илья', 1200, 0, 1200]]

  await setStatus('2026-05-25T10:00:00Z', OrderStatus.Completed)
  expect(rows(await showSalary())).toEqual([])
  // In Moscow it is June already.
  await setStatus('2026-05-31T21:30:00Z', OrderStatus.Closed)
  expect(rows(await showSalary(month('05')))).toEqual([])
  const june = await showSalary(month('06'))
  expect(rows(june)).toEqual(pay)
  expect(june.Masters[0]).toMatchObject({ OrdersCount: 1, ServicesCount: 2 })
  expect(await listAccruals(`${month('06')}&masterId=${gusev}`)).toMatchObject([
    { OrderId: order, OrderNumber: '1', OrderDate: '2026-06-01', ServiceName: 'Чистка', VehicleName: 'LADA Vesta', Description: '35 % от 100,1 ₽', Amount: 35.04 },
    { ServiceName: 'Осмотр', Description: '500,5 ₽ × 1', Amount: 500.5 },
  ])
  expect(await listAccruals(`masterId=${melnik}`)).toMatchObject([{ Description: '800 ₽/ч × 1,5 ч', Amount: 1200 }])

  await setStatus('2026-07-03T10:00:00Z', OrderStatus.Completed)
  expect(rows(await showSalary())).toEqual([])
  await setStatus('2026-07-04T10:00:00Z', OrderStatus.Closed)
  expect(rows(await showSalary(month('06')))).toEqual(pay)
  await setStatus('2026-07-05T10:00:00Z', OrderStatus.Refused)
  expect(rows(await showSalary())).toEqual([])
})

test('a balance is what is still owed for the work up to the end of the period, whenever it was paid', async () => {
  const abramov = await makeMaster(db, accountId, { FullName: 'Абрамов' })
  const gone = await makeMaster(db, accountId, { FullName: 'Ушёл', DeletedAt: new Date().toISOString() })
  const idle = await makeMaster(db, accountId, { FullName: 'Ещё не работал' })
  await closeOrder('2026-05-12', [abramov, 50_000])
  await closeOrder('2026-06-12', [abramov, 60_000])
  await makeSalaryPayment(db, abramov, { Amount: 50_000, PaidAt: '2026-06-05', PeriodFrom: '2026-05-01', PeriodTo: '2026-05-31' })
  await makeSalaryPayment(db, gone, { Amount: 700.1, PaidAt: '2026-06-30', PeriodTo: '2026-07-31' })

  expect(rows(await showSalary(month('05')))).toEqual([['Абрамов', 50_000, 0, 0]])
  expect(rows(await showSalary(month('06')))).toEqual([['Абрамов', 60_000, 50_000, 60_000], ['Ушёл', 0, 700.1, -700.1]])
  // A debt remains on the first of the next month; he who has left is no longer listed for it.
  expect(rows(await showSalary(month('07')))).toEqual([['Абрамов', 0, 0, 60_000]])
  expect(rows(await showSalary('dateTo=2026-06-30'))).toEqual([['Абрамов', 110_000, 50_000, 60_000], ['Ушёл', 0, 700.1, -700.1]])
  expect(await showSalary(`masterId=${idle}`)).toEqual({ Masters: [], TotalAccrued: 0, TotalPaid: 0, TotalBalance: 0 })
  expect((await showSalary('masterId=-')).Masters).toEqual([])
})

test('no month asks for what a later payment has covered, and all show what was paid beyond the work', async () => {
  const abramov = await makeMaster(db, accountId, { FullName: 'Абрамов' })
  await closeOrder('2026-01-20', [abramov, 1100])
  await closeOrder('2026-02-03', [abramov, 2000.5])
  const pay = (Amount: number) => makeSalaryPayment(db, abramov, { Amount, PaidAt: '2026-02-10', PeriodFrom: '2026-01-01', PeriodTo: '2026-02-28' })
  const balances = async () => [await showSalary(month('01')), await showSalary(month('02')), await showSalary()].map(({ TotalBalance }) => TotalBalance)

  expect(await balances()).toEqual([1100, 3100.5, 3100.5])
  await pay(600)
  expect(await balances()).toEqual([500, 2500.5, 2500.5])
  await pay(2500.5)
  expect(await balances()).toEqual([0, 0, 0])
  await pay(200)
  expect(await balances()).toEqual([-200, -200, -200])
})

test('an excluded order counts in no period, for its one master or for all, until it is returned', async () => {
  const [a, b] = [await makeMaster(db, accountId, { FullName: 'А' }), await makeMaster(db, accountId, { FullName: 'Б' })]
  const first = await closeOrder('2026-05-12', [a, 100], [a, 0.5], [b, 200])
  const second = await closeOrder('2026-06-12', [a, 1000], [b, 2000])
  const exclude = (OrderId: string, MasterId: string | null) => user.post<SalaryExclusion>(`${path}/salary/exclusions`, { OrderId, MasterId })

  const { content: exclusion } = await exclude(first, a)
  expect(exclusion).toMatchObject({ OrderNumber: '1', MasterName: 'А', ExcludedByUserName: 'Ольга Климова', Reason: null })
  expect(rows(await showSalary(month('05')))).toEqual([['Б', 200, 0, 200]])
  expect(rows(await showSalary(month('06')))).toEqual([['А', 1000, 0, 1000], ['Б', 2000, 0, 2200]])

  const replies = await Promise.all([exclude(second, null), exclude(second, null), exclude(first, a)])
  expect(replies.map(({ status }) => status)).toEqual([200, 200, 200])
  expect((await user.get<SalaryExclusion[]>(`${path}/salary/exclusions`)).content.map((each) => [each.OrderNumber, each.MasterName])).toEqual([['2', null], ['1', 'А']])
  await exclude(second, b)
  expect(rows(await showSalary())).toEqual([['Б', 200, 0, 200]])

  expect((await user.delete(`${path}/salary/exclusions/${exclusion.Id}`)).status).toBe(200)
  expect(rows(await showSalary())).toEqual([['А', 100.5, 0, 100.5], ['Б', 200, 0, 200]])

  const other = await openShop()
  expect(await exclude(newId(), a)).toMatchObject({ status: 404 })
  expect(await exclude(await makeOrder(db, other.accountId), a)).toMatchObject({ status: 403, errors: ['Нет доступа к этому заказу'] })
  expect(await exclude(first, await makeMaster(db, other.accountId))).toMatchObject({ status: 403, errors: ['Мастер не принадлежит этому аккаунту'] })
})

test('every total is the sum of its rows, in the reply and in the PDF, however long the period', async () => {
  const staff = [await makeMaster(db, accountId, { FullName: 'Абрамов' }), await makeMaster(db, accountId, { FullName: 'Гусев' })]
  // More lines than come at once.
  for (let at = 0; at < 510; at++) await closeOrder(`2026-0${1 + (at % 9)}-15`, [staff[at % 2]!, 0.1 + at / 100])
  await makeSalaryPayment(db, staff[0]!, { Amount: 300.07 })
  await makeSalaryExclusion(db, accountId, await closeOrder('2026-02-20', [staff[0]!, 1_000_000]))

  for (const query of ['', month('03'), `${month('03')}&masterId=${staff[1]}`, 'dateFrom=2026-08-01']) {
    const report = await showSalary(query)
    expect(report.Masters.length).toBeGreaterThan(0)
    for (const master of report.Masters) {
      const lines = await listAccruals(`${query}&masterId=${master.MasterId}`)
      expect(master).toMatchObject({ Accrued: addUp(lines.map(({ Amount }) => Amount)), ServicesCount: lines.length, OrdersCount: lines.length })
      expect(lines).toEqual(lines.toSorted((x, y) => x.OrderDate.localeCompare(y.OrderDate) || Number(x.OrderNumber) - Number(y.OrderNumber)))
    }
    expect(report.TotalAccrued).toBe(addUp(report.Masters.map(({ Accrued }) => Accrued)))
    expect(report.TotalPaid).toBe(addUp(report.Masters.map(({ Paid }) => Paid)))
    expect(report.TotalBalance).toBe(addUp(report.Masters.map(({ Balance }) => Balance)))
  }

  const print = async (query: string) => readPdfText((await user.get(`${path}/salary/pdf?${query}`)).reply.rawPayload)
  const march = await showSalary(month('03'))
  const text = (await print(month('03'))).replaceAll(/\s/g, ' ')
  const { MasterName, Accrued } = march.Masters[1]!
  const line = (await listAccruals(`${month('03')}&masterId=${staff[1]}`))[3]!
  for (const part of ['Гараж на Лесной', 'Период с 01.03.2026 по 31.03.2026', 'Остаток за работу по 31.03.2026', MasterName, writeSum(Accrued), writeSum(march.TotalBalance), line.Description, writeSum(line.Amount)]) {
    expect(text).toContain(part)
  }
})

test('a long report is printed without its lines, and says so', async () => {
  const master = await makeMaster(db, accountId, { FullName: 'Абрамов' })
  for (const day of ['12', '13', '14']) await closeOrder(`2026-05-${day}`, ...Array.from({ length: 1667 }, (): [string, number] => [master, 2]))
  const { reply } = await user.get(`${path}/salary/pdf`)
  const text = readPdfText(reply.rawPayload).replaceAll(/\s/g, ' ')
  expect(text).toContain('10 002,00')
  expect(text).toContain('Строк в отчёте: 5 001')
  expect(text).not.toContain('2 ₽ × 1')
})

const writeSum = (sum: number) => sum.toLocaleString('ru-RU', { minimumFractionDigits: 2 }).replaceAll(/\s/g, ' ')

test('a payment is stored in kopecks, and deleted only by those who may', async () => {
  const master = await makeMaster(db, accountId, { DeletedAt: new Date().toISOString() })
  const payments = `${path}/auto-service-masters/${master}/salary-payments`
  const cashier = await signInEmployee(Module.Salary)
  const pay = (fields: object) => cashier.post<SalaryPayment>(payments, { Amount: 100, PaidAt: '2026-05-31', ...fields })

  const { content: payment } = await pay({ Amount: 1000.005, PeriodFrom: '', Note: ' аванс ' })
  expect(payment).toEqual({ Id: expect.any(String), Amount: 1000.01, PaidAt: '2026-05-31', PeriodFrom: null, PeriodTo: null, Note: 'аванс' })
  for (const Amount of [0, -5, 0.004]) expect(await pay({ Amount })).toMatchObject({ status: 400, errors: ['Сумма выплаты должна быть больше нуля'] })
  expect(await pay({ PaidAt: '2026-02-30' })).toMatchObject({ status: 400, errors: ['Некорректный запрос'] })
  await pay({ Amount: 1 })
  await pay({ Amount: 2, PaidAt: '2026-04-01' })
  expect((await cashier.get<SalaryPayment[]>(payments)).content.map(({ Amount }) => Amount)).toEqual([1, 1000.01, 2])

  expect(await cashier.delete(`${payments}/${payment.Id}`)).toMatchObject({ status: 403, errors: ['Недостаточно прав для удаления выплаты'] })
  const chief = await signIn(await makeUser(db, accountId, { rights: [accessRightOf(Module.Salary), DELETE_SALARY_PAYMENTS] }))
  expect((await chief.delete(`${payments}/${payment.Id}`)).status).toBe(200)
  expect((await cashier.get<SalaryPayment[]>(payments)).content).toHaveLength(2)
})
