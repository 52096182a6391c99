/*
 * Fills the account with orders by a fixed plan: listArrivals decides which visit comes when and
 * to which post, and the main loop turns each arrival into an order with services, parts, perhaps
 * a deposit, and its status history. The status follows from the clock: listSteps plans the steps
 * and keeps those already past, so arrivals still ahead stay New. Arrivals are handled oldest
 * first, because the stock that takePart hands out is shared by all orders and runs down along the
 * way. Vehicles and catalogue must exist beforehand.
 */
import { eq } from 'drizzle-orm'
import { orderTotal, salePriceFromMarkup } from '../../records/lineAmounts'
import { ClientPricingMode, MasterPricingMode, OrderStatus, orderStatusLabels } from '../../records/orders'
import type { Queries } from '../core/database'
import { vehicles } from '../tables/clients'
import { historyEntries } from '../tables/orders'
import { makeDeposit, makeOrder } from './builders/orders'
import { type makeSampleCatalogue, postNames } from './catalogue'
import { daysAgo } from './daysAgo'
import { shopDay, shopTime } from './shopClock'

/**
 * Taken from the function that makes the catalogue, so a change to its result shows up here as a
 * type error.
 */
type Catalogue = Awaited<ReturnType<typeof makeSampleCatalogue>>

/**
 * How many days back the first arrivals lie. listArrivals adds four more, for today and the three
 * days after it.
 */
const DAYS = 152
const MINUTE = 60_000
const MARKUP = 30

/** Five months of work, up to the vehicles that stand in the shop now and those expected in the next days. */
export async function makeSampleOrders(tx: Queries, accountId: string, catalogue: Catalogue) {
  // Sorted, because the loop picks vehicles by index and the database promises no order of its
  // own.
  const cars = await tx.select().from(vehicles).where(eq(vehicles.AccountId, accountId)).orderBy(vehicles.LicensePlate)
  const takePart = openStock(catalogue)
  const arrivals = listArrivals()

  // An order is made ten minutes before its start, but for a start still ahead the second limit
  // wins: the last arrival was entered 7 minutes ago, the one before it 14, and so on, so no order
  // is made in the future.
  for (const [at, { start, visit, post }] of arrivals.entries()) {
    // Whoever comes in the next days has called just now.
    const madeAt = new Date(Math.min(start.getTime() - 10 * MINUTE, Date.now() - (arrivals.length - at) * 7 * MINUTE)).toISOString()
    // A vehicle can't have an order from before it was registered. At least one must be older than
    // the first order: with an empty list the remainder is NaN, and reading car.ClientId throws.
    const known = cars.filter((car) => car.CreatedAt < madeAt)
    // Steps of 13 keep neighbouring arrivals on different vehicles. With 40 known, arrivals 0 to 4
    // take numbers 0, 13, 26, 39 and 12.
    const car = known[(at * 13) % known.length]!
    const steps = listSteps(at, start, visit.minutes)
    // The last step gives the present status. With no steps yet the order is New and has changed
    // last when it was made.
    const status = steps.at(-1)?.Status ?? OrderStatus.New
    const changedAt = steps.at(-1)?.ChangedAt ?? madeAt
    // Null for a status the order hasn't reached, so one that is completed but not closed has
    // FinishedAt and neither SalaryAt nor ClosedAt.
    const timeOf = (wanted: OrderStatus) => steps.find((step) => step.Status === wanted)?.ChangedAt ?? null
    // Refused and deleted orders pass no time to takePart, which keeps their parts from using up
    // stock.
    const isOff = status === OrderStatus.Refused || status === OrderStatus.Deleted
    // A work named twice in a visit, such as the left and right shock absorber, becomes two lines.
    const Services = visit.works.map((name) => sellWork(catalogue, name, visit.master))
    const Parts = (visit.parts ?? []).map(([article, quantity = 1]) => takePart(article, quantity, isOff ? undefined : madeAt))

    const orderId = await makeOrder(tx, accountId, {
      ClientId: car.ClientId,
      VehicleId: car.Id,
      Notes: visit.notes,
      ReceptionManagerId: findMaster(catalogue, 'Климова').Id,
      AssignedPostId: catalogue.posts.find(({ Name }) => Name === post)!.Id,
      PlannedStartAt: start.toISOString(),
      PlannedDurationMinutes: visit.minutes,
      Status: status,
      FinishedAt: timeOf(OrderStatus.Completed),
      SalaryAt: timeOf(OrderStatus.Closed),
      ClosedAt: timeOf(OrderStatus.Closed),
      CreatedAt: madeAt,
      UpdatedAt: changedAt,
      StatusChangedAt: changedAt,
      Services,
      Parts,
    })
    // Over 10,000 the client leaves about half, rounded to whole thousands: 12,500 / 2000 is 6.25,
    // which rounds to 6 and gives 6,000. The deposit carries the time at which the order was made.
    const total = orderTotal({ Services, Parts })
    if (total > 10_000) await makeDeposit(tx, orderId, { Amount: Math.round(total / 2000) * 1000, CreatedAt: madeAt })
    await recordSteps(tx, orderId, steps)
  }
}

/**
 * A visit that has been given its time and a definite post; Visit itself may leave the post open.
 */
interface Arrival {
  start: Date
  visit: Visit
  post: string
}

function listArrivals(): Arrival[] {
  // Runs from 152 days ago to three days ahead. Closed days are dropped before numbering, so the
  // at passed on counts working days, not calendar days.
  const days = Array.from({ length: DAYS + 4 }, (_, at) => shopDay(DAYS - at)).filter(isWorkday)
  const yesterday = shopDay(1)
  // From yesterday on the days are filled completely. The sort is needed because fillDay returns
  // its arrivals post by post, and the main loop relies on the order of time.
  return days.flatMap((day, at) => (day < yesterday ? listFewArrivals(day, at) : fillDay(day, at))).toSorted((a, b) => a.start.getTime() - b.start.getTime())
}

/** Closed on Sundays, but never on the day of the first start: the calendar opens with it. */
const isWorkday = (day: string) => new Date(day).getUTCDay() !== 0 || day === shopDay(0)

/** One vehicle on one day, two on the next. */
function listFewArrivals(day: string, at: number): Arrival[] {
  // For at = 3 there are two arrivals: visits[4] at 14:00 on lift 1 and visits[11] at 09:00 on
  // lift 2. The hours of a pair lie two places apart in a list of five, so they never coincide,
  // and neither do their lifts. As 29 visits share no factor with 11, the first arrivals go
  // through the whole list before one repeats.
  const hours = ['09:00', '10:30', '12:00', '14:00', '15:30']
  return Array.from({ length: 1 + (at % 2) }, (_, place) => {
    const visit = visits[(at * 11 + place * 7) % visits.length]!
    return { start: new Date(shopTime(day, hours[(at + 2 * place) % 5]!)), visit, post: visit.post ?? `Подъёмник ${1 + ((at + place) % 3)}` }
  })
}

/** The days around today, which the calendar shows: one vehicle after the other on every post. */
function fillDay(day: string, at: number): Arrival[] {
  return postNames.flatMap((post, place) => {
    // Drops the number from a post's name, so that "Подъёмник 2" takes the visits without a post
    // of their own, while a post without a number takes those that name it. Each post needs at
    // least one such visit, or the lookup below yields undefined.
    const usual = visits.filter((visit) => (visit.post ?? 'Подъёмник') === post.replace(/ \d$/, ''))
    const arrivals: Arrival[] = []
    const closing = Date.parse(shopTime(day, '19:00'))
    // Posts at odd places open at 09:30, so the columns of the calendar don't all begin alike.
    let start = Date.parse(shopTime(day, '09:00')) + (place % 2) * 30 * MINUTE
    // at and place shift the first turn, which varies the visits between days and posts. The limit
    // applies to the start alone: a long job begun before 19:00 may end after it.
    for (let turn = at * 5 + place * 3; start < closing; turn++) {
      const visit = usual[turn % usual.length]!
      arrivals.push({ start: new Date(start), visit, post })
      // The pause after a visit is 30, 60 or 90 minutes by turn. A 60-minute visit at 09:00 with
      // turn % 3 = 0 puts the next one at 10:30.
      start += (visit.minutes + 30 * (1 + (turn % 3))) * MINUTE
    }
    return arrivals
  })
}

/**
 * One change of status. The status before it isn't kept here; recordSteps reads it from the
 * preceding step.
 */
interface Step {
  Status: OrderStatus
  ChangedAt: string
}

/** The statuses that an order has gone through until now. */
function listSteps(at: number, start: Date, minutes: number): Step[] {
  // Waits are counted in minutes from the start of the visit, not from the previous step, and must
  // be given in rising order.
  const after = (wait: number, Status: OrderStatus) => ({ Status, ChangedAt: new Date(start.getTime() + wait * MINUTE).toISOString() })
  const isRecent = start.toISOString() > daysAgo(8)
  const work = after(5, OrderStatus.InProgress)
  const done = after(minutes, OrderStatus.Completed)
  // The usual course, closed 50 minutes after the work is done. The branches below replace it for
  // some orders.
  let steps = [work, done, after(minutes + 50, OrderStatus.Closed)]
  // Recent orders with remainder 1 to 4 are left at different stages, so that the shop has work in
  // hand. Remainder 0 falls through to the rarer endings: arrival 120 gives 120 % 23 = 5 and is
  // refused 40 minutes after its start.
  if (isRecent && at % 5 === 1) steps = [work, after(50, OrderStatus.WaitingForParts)]
  else if (isRecent && at % 5 === 2) steps = [work]
  else if (isRecent && at % 5 === 3) steps = [work, after(70, OrderStatus.WaitingForClient)]
  else if (isRecent && at % 5 === 4) steps = [work, done]
  else if (at % 23 === 5) steps = [after(40, OrderStatus.Refused)]
  else if (at % 47 === 11) steps = [after(15, OrderStatus.Deleted)]
  // Drops what hasn't happened yet. On the usual course, a 360-minute job begun two hours ago
  // keeps just its InProgress step. ISO strings in UTC sort as their times do, so comparing text
  // is enough.
  return steps.filter((step) => step.ChangedAt < new Date().toISOString())
}

async function recordSteps(tx: Queries, OrderId: string, steps: Step[]) {
  // An order that hasn't begun has no history, and Drizzle refuses an insert with an empty list.
  if (!steps.length) return
  // The first entry has no step before it and so starts from New. A third step exists on the usual
  // course alone and is its closing, which is why index 2 carries another user's name.
  await tx.insert(historyEntries).values(
    steps.map(({ Status, ChangedAt }, at) => ({
      OrderId,
      FieldName: 'Статус',
      OldValue: orderStatusLabels[steps[at - 1]?.Status ?? OrderStatus.New],
      NewValue: orderStatusLabels[Status],
      ChangedByUserName: at === 2 ? 'Ольга Климова' : 'Сергей Дорохов',
      ChangedAt,
    })),
  )
}

/**
 * Matches the beginning of FullName, so the last name has to come first there. An unknown name
 * gives undefined, and reading its Id throws.
 */
const findMaster = (catalogue: Catalogue, lastName: string) => catalogue.masters.find((master) => master.FullName.startsWith(lastName))!

function sellWork(catalogue: Catalogue, name: string, master: keyof typeof masterPay) {
  // The name must match a service of the catalogue exactly, or the next read of service fails.
  const service = catalogue.services.find((each) => each.Name === name)!
  // For these two the catalogue price is taken as an hourly rate and billed for 1.5 hours; other
  // works have a fixed price and quantity 1.
  const isByHour = name === 'Слесарные работы' || name === 'Сварочные работы'
  return {
    ServiceId: service.Id,
    ServiceName: name,
    ...(isByHour
      ? { ClientPricingMode: ClientPricingMode.HourlyRate, ClientPrice: null, ClientQuantity: null, ClientHourlyRate: service.price, ClientHours: 1.5 }
      : { ClientPricingMode: ClientPricingMode.Price, ClientPrice: service.price, ClientQuantity: 1 }),
    MasterId: findMaster(catalogue, master).Id,
    ...masterPay[master],
  }
}

/** Sells the shop's parts. They come from its present stock as far as they had arrived and were sold since. */
function openStock({ parts }: Catalogue) {
  // What has left the shelf: 10 received and 4 present leave 6 for orders to claim. Keeping to
  // this number makes the orders agree with the stock that the catalogue shows.
  const sold = new Map(parts.map((part) => [part.Id, part.ReceivedQuantity - part.CurrentQuantity]))
  return function takePart(article: string, Quantity: number, takenAt: string | undefined) {
    const { Id, Article, Brand, Name, PurchasePrice, ReceivedAt } = parts.find((part) => part.Article === article)!
    // All or nothing: the part must have arrived before the order was made, and the full quantity
    // must still be unclaimed. Otherwise the whole line counts as bought for the order, without
    // PartId or held quantity.
    const isFromStock = takenAt !== undefined && ReceivedAt !== null && ReceivedAt < takenAt && sold.get(Id)! >= Quantity
    if (isFromStock) sold.set(Id, sold.get(Id)! - Quantity)
    return {
      PartId: isFromStock ? Id : null,
      HeldQuantity: isFromStock ? Quantity : 0,
      Article,
      Brand,
      Name,
      SupplierCode: isFromStock ? 'warehouse' : 'manual',
      PurchasePrice,
      SalePrice: salePriceFromMarkup(PurchasePrice, MARKUP),
      Quantity,
      MarkupPercent: MARKUP,
    }
  }
}

/**
 * How each master is paid for a service line, spread into it by sellWork. The keys are also the
 * allowed values of Visit.master, and each must begin the FullName of a master in the catalogue.
 */
const masterPay = {
  Абрамов: { MasterPricingMode: MasterPricingMode.Percent, MasterPercent: 45 },
  Гусев: { MasterPricingMode: MasterPricingMode.Percent, MasterPercent: 40 },
  Ерёмин: { MasterPricingMode: MasterPricingMode.HourlyRate, MasterHourlyRate: 700, MasterHours: 1.5 },
  Мельник: { MasterPricingMode: MasterPricingMode.Price, MasterPrice: 900, MasterQuantity: 1 },
  Семёнов: { MasterPricingMode: MasterPricingMode.Percent, MasterPercent: 35 },
  Хасанов: { MasterPricingMode: MasterPricingMode.Percent, MasterPercent: 45 },
}

/**
 * A template for an order, used many times over with different vehicles and days.
 */
interface Visit {
  /**
   * Also the key by which findings.ts finds defects and marks, so a changed wording has to be
   * changed there too.
   */
  notes?: string
  works: string[]
  /**
   * Article and quantity, where a missing quantity means 1. The article must exist in the
   * catalogue, since takePart doesn't check for it.
   */
  parts?: [article: string, quantity?: number][]
  master: keyof typeof masterPay
  /**
   * Serves as planned duration, as the time until Completed on the usual course, and as the
   * spacing of arrivals in fillDay.
   */
  minutes: number
  /** Unless any lift will do. */
  post?: string
}

/**
 * Visits are picked by position, so adding, removing or moving one changes which orders the sample
 * gets.
 */
const visits: Visit[] = [
  { works: ['Замена масла и масляного фильтра'], parts: [['3148675'], ['W 811/80'], ['249.100']], master: 'Семёнов', minutes: 60 },
  {
    notes: 'ТО 60 000 км. Проверить подвеску, клиент едет в отпуск на юг',
    works: ['Замена масла и масляного фильтра', 'Замена воздушного фильтра', 'Замена салонного фильтра', 'Диагностика ходовой части'],
    parts: [['550052679'], ['W 811/80'], ['28113-1R100'], ['97133-4L000'], ['249.100']],
    master: 'Семёнов',
    minutes: 120,
  },
  { notes: 'Скрип при торможении', works: ['Замена передних тормозных колодок'], parts: [['GDB3548'], ['PFG110', 2]], master: 'Гусев', minutes: 60 },
  { notes: 'Биение на руле при торможении со скорости', works: ['Замена передних тормозных дисков и колодок', 'Замена тормозной жидкости'], parts: [['09.9145.11', 2], ['GDB3548'], ['03.9901-5802.2']], master: 'Гусев', minutes: 120 },
  { notes: 'Стук спереди справа на мелких кочках', works: ['Диагностика ходовой части', 'Замена стойки стабилизатора', 'Замена втулок стабилизатора'], parts: [['CLKH-38', 2], ['HYSB-SOLF', 2]], master: 'Гусев', minutes: 90 },
  { works: ['Шиномонтаж и балансировка R16, комплект'], master: 'Мельник', minutes: 60, post: 'Шиномонтаж' },
  { notes: 'Машину тянет вправо', works: ['Развал-схождение'], master: 'Мельник', minutes: 60, post: 'Развал-схождение' },
  { notes: 'Горит Check Engine, пропуски зажигания в третьем цилиндре', works: ['Компьютерная диагностика', 'Замена свечей зажигания'], parts: [['LZKR6B-10E', 4], ['27301-2B010']], master: 'Ерёмин', minutes: 90 },
  { notes: 'Пробег 90 000 км, ремень ни разу не меняли', works: ['Замена ремня ГРМ с роликами', 'Замена помпы', 'Замена охлаждающей жидкости'], parts: [['KP25578XS'], ['430206032']], master: 'Абрамов', minutes: 300 },
  { notes: 'Утром не заводится', works: ['Диагностика электрооборудования', 'Замена аккумулятора'], parts: [['560 408 054']], master: 'Ерёмин', minutes: 60 },
  { works: ['Замена лампы ближнего света', 'Регулировка света фар'], parts: [['64210', 2]], master: 'Ерёмин', minutes: 30 },
  { notes: 'Сцепление буксует на подъёме', works: ['Замена сцепления', 'Замена масла в МКПП'], parts: [['620 3091 00'], ['132629', 2]], master: 'Хасанов', minutes: 360 },
  { notes: 'Рывок при переключении со второй на третью', works: ['Компьютерная диагностика', 'Частичная замена масла в АКПП'], parts: [['04500-00100', 5]], master: 'Хасанов', minutes: 120 },
  { notes: 'Гул растёт со скоростью, слева', works: ['Замена ступичного подшипника'], parts: [['VKBA 3643']], master: 'Гусев', minutes: 150 },
  { notes: 'Подтекает передний амортизатор', works: ['Замена переднего амортизатора', 'Замена переднего амортизатора', 'Развал-схождение'], parts: [['333517'], ['333516'], ['KB655.15', 2]], master: 'Гусев', minutes: 210 },
  { notes: 'Кондиционер дует тёплым', works: ['Заправка кондиционера', 'Замена салонного фильтра'], parts: [['R134A-1'], ['CU 1829']], master: 'Ерёмин', minutes: 90 },
  { works: ['Осмотр автомобиля перед покупкой'], notes: 'Продавец будет в 14:00, нужен отчёт с фото', master: 'Абрамов', minutes: 90 },
  { notes: 'Греется в пробках', works: ['Замена термостата', 'Замена охлаждающей жидкости'], parts: [['TH30482G1'], ['430206032']], master: 'Абрамов', minutes: 120 },
  { notes: 'Масло на клапанной крышке', works: ['Замена прокладки клапанной крышки'], parts: [['12-AB']], master: 'Абрамов', minutes: 120 },
  { notes: 'Хруст при повороте налево', works: ['Замена пыльника ШРУСа'], parts: [['22917']], master: 'Семёнов', minutes: 120 },
  { works: ['Замена задних тормозных колодок', 'Регулировка стояночного тормоза'], parts: [['GDB3550'], ['PFG110', 2]], master: 'Гусев', minutes: 90 },
  { works: ['Ремонт прокола шины'], master: 'Мельник', minutes: 30, post: 'Шиномонтаж' },
  { notes: 'Свистит ремень на холодную', works: ['Замена ремня навесного оборудования'], parts: [['6PK1193']], master: 'Абрамов', minutes: 60 },
  { notes: 'Люфт рулевого наконечника, замечание на техосмотре', works: ['Замена рулевого наконечника', 'Замена рулевого наконечника', 'Развал-схождение'], parts: [['CEKH-45L'], ['CEKH-45R']], master: 'Мельник', minutes: 120, post: 'Развал-схождение' },
  { notes: 'Закисли болты защиты картера, срезать и поставить новые', works: ['Слесарные работы', 'Замена масла и масляного фильтра'], parts: [['106377'], ['W 712/95'], ['249.100']], master: 'Семёнов', minutes: 150 },
  { notes: 'Рычит глушитель, трещина по шву', works: ['Сварочные работы'], master: 'Семёнов', minutes: 90 },
  { notes: 'Плавают обороты на холостом ходу', works: ['Чистка дроссельной заслонки с адаптацией', 'Промывка форсунок на стенде'], master: 'Ерёмин', minutes: 180 },
  { works: ['Замена шаровой опоры', 'Замена сайлентблоков переднего рычага', 'Развал-схождение'], parts: [['CBKH-44', 2], ['25910 01', 2]], master: 'Гусев', minutes: 240 },
  { notes: 'Договорились созвониться после дефектовки', works: ['Ремонт генератора'], master: 'Ерёмин', minutes: 180 },
]
