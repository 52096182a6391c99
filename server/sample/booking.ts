import { and, desc, eq, isNotNull, lte } from 'drizzle-orm'
import { BookingRequestStatus } from '../../records/catalogues'
import type { Queries } from '../core/database'
import { dayOf } from '../core/days'
import { clients } from '../tables/clients'
import { orders, serviceLines } from '../tables/orders'
import { makeBookingRequest } from './builders/catalogues'
import { daysAgo } from './daysAgo'
import { shopTime } from './shopClock'

/** What visitors of the sample shop's website have asked for, and what became of it. */
export async function makeSampleBookings(tx: Queries, accountId: string) {
  for (const { age, wait, ...request } of requests) {
    const day = dayOf(daysAgo(age - wait))
    await makeBookingRequest(tx, accountId, { ...request, CreatedAt: daysAgo(age), DesiredAt: shopTime(day, '10:00') })
  }
  for (const order of await findLatestOrders(tx, accountId)) {
    await makeBookingRequest(tx, accountId, { ...order, Status: BookingRequestStatus.ConvertedToOrder })
  }
}

/** Those of clients who have booked by themselves. */
async function findLatestOrders(tx: Queries, accountId: string) {
  const found = await tx
    .selectDistinctOn([orders.CreatedAt, orders.Id], {
      ConvertedToOrderId: orders.Id,
      CreatedAt: orders.CreatedAt,
      DesiredAt: orders.PlannedStartAt,
      ClientName: clients.FirstName,
      ClientPhone: clients.Phone,
      ServiceName: serviceLines.ServiceName,
    })
    .from(orders)
    .innerJoin(clients, eq(clients.Id, orders.ClientId))
    .innerJoin(serviceLines, eq(serviceLines.OrderId, orders.Id))
    .where(and(eq(orders.AccountId, accountId), eq(clients.ClientType, 0), isNotNull(clients.Phone), isNotNull(orders.PlannedStartAt), lte(orders.CreatedAt, daysAgo(1))))
    .orderBy(desc(orders.CreatedAt), orders.Id)
    .limit(9)
  // Every third has.
  return found.filter((_, at) => at % 3 === 0).map((order) => ({ ...order, DesiredAt: order.DesiredAt!, ClientPhone: order.ClientPhone! }))
}

const { New, Confirmed, Rejected } = BookingRequestStatus

/** `age` and `wait` count the days since the booking came, and from then until the visit. */
const requests = [
  { age: 0.03, wait: 1, Status: New, ServiceName: 'Замена масла', ClientName: 'Игорь', ClientPhone: '+7 (900) 555-02-11', VehicleInfo: 'Skoda Octavia, 2019, К318ОР197' },
  { age: 0.12, wait: 3, Status: New, ServiceName: 'Стучит спереди справа, нужна диагностика ходовой', ClientName: 'Светлана Рябова', ClientPhone: '89005550218', VehicleInfo: 'Hyundai Creta' },
  { age: 0.6, wait: 2, Status: New, ServiceName: 'Шиномонтаж R17', ClientName: 'Артур', ClientPhone: '+7 900 555 02 24', VehicleInfo: null },
  { age: 1.2, wait: 3, Status: Confirmed, ServiceName: 'Замена ремня ГРМ', ClientName: 'Николай Петрович', ClientPhone: '8 (900) 555-02-37', VehicleInfo: 'Renault Logan 1.6, пробег 92 000', Notes: 'Привезёт свой комплект' },
  { age: 2.1, wait: 5, Status: Confirmed, ServiceName: 'Заправка кондиционера', ClientName: 'Динара', ClientPhone: '+7 (900) 555-02-45', VehicleInfo: 'Kia Rio, Т604МС750' },
  { age: 3.4, wait: 1, Status: Rejected, ServiceName: 'Покраска бампера', ClientName: 'Максим', ClientPhone: '+7 (900) 555-02-52', VehicleInfo: 'BMW X3', Notes: 'Кузовным ремонтом не занимаемся' },
  { age: 9.5, wait: 2, Status: Rejected, ServiceName: 'ТО', ClientName: 'тест', ClientPhone: '1111111111', VehicleInfo: null },
]
