import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { ProfitMasterWork, ProfitPartLine, ProfitReport, ProfitServiceLine } from '../../records/finance'
import { addUp } from '../../records/money'
import { ClientPricingMode, MasterPricingMode, OrderStatus } from '../../records/orders'
import { db } from '../core/database'
import { makeService } from '../sample/builders/catalogues'
import { makeClient, makeVehicle } from '../sample/builders/clients'
import { makeMaster } from '../sample/builders/finance'
import { makeOrder } from '../sample/builders/orders'
import { openShop } from '../testing/openShop'
import { readAll } from '../testing/readAll'
import { type SignedIn, useTestServer } from '../testing/testServer'

useTestServer()

let accountId: string
let path: string
let user: SignedIn

beforeEach(async () => {
  ({ accountId, path, administrator: user } = await openShop())
})
afterEach(() => void vi.useRealTimers())

const showProfit = async (query = '') => (await user.get<ProfitReport>(`${path}/profit-report?${query}`)).content
const listParts = (query = '') => readAll<ProfitPartLine>(user, `${path}/profit-report/parts?${query}`)
const listServices = (query = '') => readAll<ProfitServiceLine>(user, `${path}/profit-report/services?${query}`)
const listWorks = (query = '') => readAll<ProfitMasterWork>(user, `${path}/profit-report/master-works?${query}`)
const nothing = {
  PartsCount: 0,
  PartsPurchaseTotal: 0,
  PartsSaleTotal: 0,
  PartsProfit: 0,
  ServicesCount: 0,
  ServicesRevenueTotal: 0,
  MasterWorksCount: 0,
  MasterLaborTotal: 0,
  NetServiceProfit: 0,
  GrandTotalProfit: 0,
}

test('an order brings its profit to the kopeck, from the day on which it was finished', async () => {
  const [gusev, melnik] = [await makeMaster(db, accountId, { FullName: 'Гусев' }), await makeMaster(db, accountId, { FullName: 'Мельник' })]
  const [cleaning, welding] = [await makeService(db, accountId, { Name: 'Чистка' }), await makeService(db, accountId, { Name: 'Сварка' })]
  const order = await makeOrder(db, accountId, {
    CreatedAt: '2026-05-20T09:00:00Z',
    VehicleId: await makeVehicle(db, await makeClient(db, accountId)),
    Parts: [
      { Name: 'Фильтр', Article: 'W 811/80', Brand: 'MANN', PurchasePrice: 33.335, SalePrice: 43.3355, Quantity: 3 },
      { Name: 'Масло', Article: '', Brand: '', PurchasePrice: 2350, SalePrice: 2300, Quantity: 1 },
    ],
    Services: [
      // 35 % of 100.10 are 35.035: the half kopeck is the master's.
      { ServiceId: cleaning, ServiceName: 'Чистка по-старому', MasterId: melnik, ClientPrice: 100.1, MasterPricingMode: MasterPricingMode.Percent, MasterPercent: 35 },
      {
        ServiceId: welding,
        MasterId: gusev,
        ClientPricingMode: ClientPricingMode.HourlyRate,
        ClientHourlyRate: 1500,
        ClientHours: 1.5,
        MasterPricingMode: MasterPricingMode.HourlyRate,
        MasterHourlyRate: 800,
        MasterHours: 1.5,
      },
      { ServiceId: cleaning, MasterId: gusev, ClientPrice: 900, ClientQuantity: 2, MasterPricingMode: MasterPricingMode.Price, MasterPrice: 500.5 },
      { ServiceId: cleaning, ClientPrice: 0.05 },
    ],
  })
  const setStatus = async (moment: string, Status: number) => {
    vi.useFakeTimers({ toFake: ['Date'], now: new Date(moment) })
    await user.put(`${path}/auto-service-orders/${order}/status`, { Status })
    vi.useRealTimers()
  }
  const [may, june] = ['dateFrom=2026-05-01&dateTo=2026-05-31', 'dateFrom=2026-06-01&dateTo=2026-06-30']
  const car = { VehicleName: 'LADA Vesta', OrderNumber: '1' }
  const profit: ProfitReport = {
    PartsCount: 2,
    PartsPurchaseTotal: 2450.01,
    PartsSaleTotal: 2430.01,
    PartsProfit: -20,
    ServicesCount: 2,
    ServicesRevenueTotal: 4150.15,
    MasterWorksCount: 3,
    MasterLaborTotal: 1735.54,
    NetServiceProfit: 2414.61,
    GrandTotalProfit: 2394.61,
  }

  expect(await showProfit()).toEqual(nothing)
  // In Moscow it is June already.
  await setStatus('2026-05-31T21:30:00Z', OrderStatus.Completed)
  expect(await showProfit(may)).toEqual(nothing)
  expect(await showProfit(june)).toEqual(profit)
  expect(await listParts(june)).toMatchObject([
    { PartName: 'Фильтр', Article: 'W 811/80', Brand: 'MANN', ...car, Quantity: 3, PurchasePrice: 33.335, SalePrice: 43.3355, PurchaseTotal: 100.01, SaleTotal: 130.01 },
    { PartName: 'Масло', Article: '', Brand: '', ...car, Quantity: 1, PurchasePrice: 2350, SalePrice: 2300, PurchaseTotal: 2350, SaleTotal: 2300 },
  ])
  expect(await listServices(june)).toMatchObject([
    { ServiceName: 'Сварка', Count: 1, Total: 2250 },
    { ServiceName: 'Чистка', Count: 3, Total: 1900.15 },
  ])
  expect(await listWorks(june)).toMatchObject([
    { MasterName: 'Гусев', ServiceName: 'Сварка', Description: '800 ₽/ч × 1,5 ч', Total: 1200 },
    { MasterName: 'Гусев', ServiceName: 'Чистка', Description: '500,5 ₽ × 1', Total: 500.5 },
    { MasterName: 'Мельник', ServiceName: 'Чистка', Description: '35 % от 100,1 ₽', Total: 35.04 },
  ])
  for (const [moment, status] of [
    ['2026-07-02T10:00:00Z', OrderStatus.Closed],
    ['2026-07-03T10:00:00Z', OrderStatus.Completed],
    ['2026-07-04T10:00:00Z', OrderStatus.Closed],
  ] as const) {
    await setStatus(moment, status)
    expect(await showProfit(june)).toEqual(profit)
  }
  await setStatus('2026-07-05T10:00:00Z', OrderStatus.Refused)
  expect(await showProfit()).toEqual(nothing)
  await setStatus('2026-07-06T10:00:00Z', OrderStatus.InProgress)
  expect(await showProfit()).toEqual(nothing)
  await setStatus('2026-07-07T10:00:00Z', OrderStatus.Completed)
  expect(await showProfit(june)).toEqual(profit)
})

test('each filter keeps its orders with all their parts, and every total is the sum of its rows', async () => {
  const client = await makeClient(db, accountId)
  const cars = [await makeVehicle(db, client), await makeVehicle(db, client)]
  const staff = [await makeMaster(db, accountId, { FullName: 'Абрамов' }), await makeMaster(db, accountId, { FullName: 'Ёлкин' }), await makeMaster(db, accountId, { FullName: 'Абрамов' })]
  const catalogue = [await makeService(db, accountId, { Name: 'Ёлочка' }), await makeService(db, accountId, { Name: 'Диагностика' })]
  // More lines than come at once.
  for (let at = 0; at < 510; at++) {
    const line = (place: number) => ({ ServiceId: catalogue[(at + place) % 2]!, MasterId: staff[(at + place) % 3]!, ClientPrice: 100.1 + at / 3, MasterPricingMode: MasterPricingMode.Percent, MasterPercent: 35 })
    await makeOrder(db, accountId, {
      Status: at % 4 ? OrderStatus.Closed : OrderStatus.Completed,
      FinishedAt: `2026-0${1 + (at % 9)}-15T10:00:00Z`,
      VehicleId: cars[at % 3],
      Services: at % 2 ? [line(0), line(1)] : [line(0)],
      Parts: [{ PurchasePrice: 10.005 + at, SalePrice: 13.0065 + at, Quantity: 1 + (at % 3) }],
    })
  }
  const count = async (query: string) => {
    const report = await showProfit(query)
    const [parts, services, works] = [await listParts(query), await listServices(query), await listWorks(query)]
    const numbers = parts.map(({ OrderNumber }) => Number(OrderNumber))
    expect(numbers).toEqual(numbers.toSorted((a, b) => ((a - 1) % 9) - ((b - 1) % 9) || a - b))
    const names = works.map((work) => `${work.MasterName} ${work.ServiceName}`)
    expect(names).toEqual(names.toSorted((a, b) => a.localeCompare(b, 'ru')))
    expect(report).toMatchObject({
      PartsCount: parts.length,
      ServicesCount: services.length,
      MasterWorksCount: works.length,
      PartsPurchaseTotal: addUp(parts.map((part) => part.PurchaseTotal)),
      PartsSaleTotal: addUp(parts.map((part) => part.SaleTotal)),
      PartsProfit: addUp(parts.flatMap((part) => [part.SaleTotal, -part.PurchaseTotal])),
      ServicesRevenueTotal: addUp(services.map((service) => service.Total)),
      MasterLaborTotal: addUp(works.map((work) => work.Total)),
      NetServiceProfit: addUp([report.ServicesRevenueTotal, -report.MasterLaborTotal]),
      GrandTotalProfit: addUp([report.PartsProfit, report.NetServiceProfit]),
    })
    return [parts.length, addUp(services.map((service) => service.Count)), works.length]
  }
  expect(await count('')).toEqual([510, 765, 765])
  expect(await count('dateFrom=2026-03-01&dateTo=2026-03-31')).toEqual([57, 85, 85])
  expect(await count(`vehicleId=${cars[1]}`)).toEqual([170, 255, 255])
  expect(await count(`masterId=${staff[0]}`)).toEqual([255, 255, 255])
  expect(await count(`serviceId=${catalogue[0]}`)).toEqual([510, 510, 510])
  expect(await count(`masterId=${staff[0]}&serviceId=${catalogue[1]}`)).toEqual([85, 85, 85])
  expect(await listServices(`serviceId=${catalogue[0]}`)).toMatchObject([{ ServiceName: 'Ёлочка' }])

  const other = await makeMaster(db, (await openShop()).accountId)
  for (const query of [`masterId=${other}`, 'serviceId=-', `vehicleId=${staff[0]}`, 'dateFrom=2027-01-01']) expect(await showProfit(query)).toEqual(nothing)
})
