import { and, desc, eq } from 'drizzle-orm'
import type { UsageEventType } from '../../records/identity'
import type { Queries } from '../core/database'
import { users } from '../tables/admin'
import { usageEvents } from '../tables/identity'
import { activityLogEntries } from '../tables/operator'
import { orders } from '../tables/orders'
import { daysAgo } from './daysAgo'
import { shopDay, shopTime } from './shopClock'
import { SAMPLE_ACCOUNTANT, SAMPLE_ADMINISTRATOR, SAMPLE_CASHIER, SAMPLE_EMPLOYEE, SAMPLE_PLANNER } from './team'

const DAYS = 92
const MINUTE = 60_000

/** Three months of what the shop's people have opened, pressed and stored. */
export async function makeSampleUsage(tx: Queries, accountId: string) {
  const team = await tx.select().from(users).where(and(eq(users.AccountId, accountId), users.IsActive)).orderBy(users.Email)
  const [order] = await tx.select({ Id: orders.Id }).from(orders).where(eq(orders.AccountId, accountId)).orderBy(desc(orders.CreatedAt)).limit(1)

  for (let at = 0; at < DAYS; at++) {
    const day = shopDay(DAYS - 1 - at)
    const acts = team.flatMap((user, place) => listActs(user, day, at + place)).filter((act) => act.CreatedAt < daysAgo(0))
    if (!acts.length) continue
    await tx.insert(usageEvents).values(
      acts.flatMap(({ user, CreatedAt, page, event }) => {
        const opened = { AccountId: accountId, UserId: user.Id, Path: `/accounts/{id}/${page}`, OccurredAt: CreatedAt, CreatedAt }
        const pageView = { ...opened, EventType: 'page_view' as const }
        return event ? [pageView, { ...opened, EventType: event[0], Component: event[1] }] : [pageView]
      }),
    )
    const changes = acts.flatMap(({ user, CreatedAt, change }, place) => {
      if (!change) return []
      const [Method, path] = change
      const Route = `api/accounts/{accountId}/${path}`
      return {
        AccountId: accountId,
        UserId: user.Id,
        UserName: `${user.FirstName} ${user.LastName}`,
        UserEmail: user.Email,
        UserRole: user.Role,
        IsImpersonated: false,
        Method,
        Path: `/${Route.replace('{accountId}', accountId).replace(/\{\w+\}/, order!.Id)}`,
        Route,
        // Now and then something was missing, or a colleague was first.
        StatusCode: (at + place) % 29 === 0 ? 400 : (at + place) % 43 === 0 ? 409 : 200,
        DurationMs: 9 + ((at * 31 + place * 17) % 70),
        IpMasked: '203.0.113.*',
        UserAgent: 'Mozilla/5.0 (Windows NT 10.0; Win64; x64) AppleWebKit/537.36 (KHTML, like Gecko) Chrome/140.0.0.0 Safari/537.36',
        CreatedAt,
      }
    })
    if (changes.length) await tx.insert(activityLogEntries).values(changes)
  }
}

/** From nine in the morning on. On Sundays the shop is closed, and everybody has a day off besides. */
function listActs(user: typeof users.$inferSelect, day: string, seed: number) {
  const weekday = new Date(day).getUTCDay()
  const habits = habitsOf[user.Email] ?? mechanic
  if (weekday === 0 || seed % 6 === 0 || user.CreatedAt > day) return []
  const start = Date.parse(shopTime(day, '09:00'))
  return Array.from({ length: 3 + (seed % 4) }, (_, place) => ({
    user,
    CreatedAt: new Date(start + (place * 97 + (seed % 13) * 7) * MINUTE).toISOString(),
    ...habits[(seed + place) % habits.length]!,
  }))
}

interface Act {
  /** Below the shop's address. */
  page: string
  event?: [UsageEventType, component: string]
  /** Method and route below the shop's. */
  change?: [method: string, route: string]
}

const ORDER = 'auto-service-orders/{orderId}'
const editor = 'orders/{id}/edit'

const reception: Act[] = [
  { page: 'orders' },
  { page: 'orders/new', event: ['click', 'orders.create'], change: ['POST', 'auto-service-orders'] },
  { page: editor, event: ['editor_open', 'orders.editor'], change: ['PUT', ORDER] },
  { page: editor, event: ['click', 'orders.print.work-order'] },
  { page: editor, event: ['click', 'orders.photo-add'], change: ['POST', `${ORDER}/photos`] },
  { page: 'clients/new', event: ['click', 'clients.create'], change: ['POST', 'auto-service-clients'] },
  { page: 'orders', change: ['PUT', `${ORDER}/status`] },
  { page: editor, event: ['form_open', 'deposit.create'], change: ['POST', `${ORDER}/deposits`] },
  { page: 'booking-requests', event: ['click', 'booking.accept'], change: ['POST', 'booking-requests/{requestId}/convert-to-order'] },
]

const mechanic: Act[] = [
  { page: 'orders' },
  { page: editor, event: ['click', 'orders.defects-open'], change: ['POST', `${ORDER}/defects`] },
  { page: editor, event: ['editor_open', 'orders.editor'] },
  { page: editor, event: ['click', 'orders.diagnostic-open'], change: ['PUT', `${ORDER}/diagnostic`] },
]

const habitsOf: Record<string, Act[]> = {
  [SAMPLE_ADMINISTRATOR]: [
    ...reception,
    { page: 'profit-report' },
    { page: 'warehouse', event: ['form_open', 'warehouse.create'], change: ['POST', 'warehouse-parts'] },
    { page: 'masters', event: ['editor_open', 'masters.editor'] },
  ],
  [SAMPLE_EMPLOYEE]: reception,
  [SAMPLE_CASHIER]: [
    { page: 'cashdesk', event: ['form_open', 'cashdesk.open-shift'], change: ['POST', 'cashdesk/shifts/open'] },
    { page: 'cashdesk', event: ['form_open', 'cashdesk.operation'], change: ['POST', 'cashdesk/shifts/{shiftId}/transactions'] },
    { page: 'cashdesk-report' },
  ],
  [SAMPLE_ACCOUNTANT]: [{ page: 'salary' }, { page: 'salary', event: ['form_open', 'salary.pay'], change: ['POST', 'auto-service-masters/{masterId}/salary-payments'] }],
  [SAMPLE_PLANNER]: [{ page: 'planning' }, { page: 'planning', change: ['PUT', `${ORDER}/planning`] }],
}
