import { screen, waitFor, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { afterEach, expect, it, vi } from 'vitest'
import { DELETE_ORDERS, Module } from '../../records/modules'
import { type OrderListItem, OrderStatus } from '../../records/orders'
import { clearSession } from '../core/session'
import { makeProfile } from '../testing/makeProfile'
import { openShell } from '../testing/openShell'
import { OrdersPage } from './OrdersPage'

const address = '/api/accounts/account-1/auto-service-orders'

const makeListItem = (known: Partial<OrderListItem> = {}): OrderListItem => ({
  Id: 'order-1',
  OrderNumber: '4187',
  Status: OrderStatus.New,
  CreatedAt: '2026-03-14T09:00:00Z',
  UpdatedAt: '2026-03-14T09:00:00Z',
  ClientName: 'Лебедева Анна',
  VehicleName: 'Kia Rio',
  VehicleLicensePlate: 'Т562МА178',
  Services: [],
  Parts: [],
  ...known,
})

interface Page {
  orders?: OrderListItem[]
  /** What the server answers to a change or a deletion. */
  reply?: object
  /** The order as it is stored by now. */
  stored?: Partial<OrderListItem>
  rights?: number[]
  windowWidth?: number
}

/** The queries of the list, without paging, and all other requests. */
let queries: string[]
let changes: string[]

function openPage({ orders = [makeListItem()], reply = {}, stored, rights = [DELETE_ORDERS], windowWidth }: Page = {}) {
  queries = []
  changes = []
  openShell(makeProfile({ AccessRights: rights }), {
    address: '/accounts/account-1/orders',
    pages: { 'accounts/:accountId/orders': <OrdersPage /> },
    modules: [Module.Orders],
    windowWidth,
    answer(path, { method, body }) {
      if (!path.startsWith(address)) return undefined
      if (method === 'GET' && !path.startsWith(`${address}?`)) return { Content: makeListItem(stored) }
      if (method === 'GET') {
        queries.push(path.replace(`${address}?`, '').replace('&skip=0&take=50', ''))
        return { Content: orders, TotalCount: orders.length }
      }
      changes.push([method, path.replace(address, ''), body].filter(Boolean).join(' '))
      return reply
    },
  })
  return screen.findByText(/ · \d заказ/)
}

const press = (name: string) => userEvent.click(screen.getByRole('button', { name }))
const status = () => screen.getByRole<HTMLSelectElement>('combobox', { name: 'Статус заказа' })
const shownStatus = () => status().selectedOptions[0]?.text

afterEach(() => {
  clearSession()
  vi.unstubAllGlobals()
})

it('searches once the typing pauses, filters by status and sorts', async () => {
  await openPage()
  await userEvent.type(screen.getByRole('searchbox'), ' т562 ')
  await waitFor(() => expect(queries).toHaveLength(2))
  await press('Новый')
  await press('Создан')
  await press('Клиент')
  await press('Все')
  const search = `search=${encodeURIComponent('т562')}`
  expect(queries).toEqual([
    'status=active&sort=CreatedAt&dir=desc',
    `status=active&${search}&sort=CreatedAt&dir=desc`,
    `status=0&${search}&sort=CreatedAt&dir=desc`,
    `status=0&${search}&sort=CreatedAt&dir=asc`,
    `status=0&${search}&sort=ClientName&dir=asc`,
    `${search}&sort=ClientName&dir=asc`,
  ])
})

it.each([1440, 390])('adds up services and parts in a window %i wide', async (windowWidth) => {
  await openPage({
    windowWidth,
    orders: [
      makeListItem({
        Services: [
          { ServiceName: 'Замена масла', ClientTotal: 0.1 },
          { ServiceName: 'Диагностика', ClientTotal: 0.2 },
        ],
        Parts: [{ Name: 'Фильтр', SalePrice: 2655.75, Quantity: 2 }],
      }),
    ],
  })
  const text = document.body.textContent.replace(/\s/g, ' ')
  expect(text).toMatch(/Замена масла, Диагностика.*0,3 ₽.*Фильтр.*5 311,5 ₽.*5 311,8 ₽/)
})

it('shows a new status at once, and the true one when the server refuses it', async () => {
  const UpdatedAt = '2026-03-15T09:00:00Z'
  await openPage({ reply: { Errors: ['Заказ закрыт', 'Смените статус'] }, stored: { Status: OrderStatus.Closed, UpdatedAt } })
  expect([...status().options].map((option) => option.text)).not.toContain('Удалённый')
  await userEvent.selectOptions(status(), 'Выполняется')
  await screen.findByText('Заказ закрыт, Смените статус')
  await waitFor(() => expect(status().disabled).toBe(false))
  expect(shownStatus()).toBe('Закрыт')

  const ask = vi.fn(() => true)
  vi.stubGlobal('confirm', ask)
  await userEvent.selectOptions(status(), 'Выполняется')
  expect(ask).toHaveBeenCalledWith('Раскрыть заказ для редактирования?')
  // The server is told what the row has shown.
  expect(changes).toEqual(['2026-03-14T09:00:00Z', UpdatedAt].map((seen) => `PUT /order-1/status {"Status":3,"UpdatedAt":"${seen}"}`))
})

it('takes a deleted order out of the active ones', async () => {
  const ask = vi.fn(() => true)
  vi.stubGlobal('confirm', ask)
  await openPage({ orders: [makeListItem(), makeListItem({ Id: 'order-2', OrderNumber: '4186' })] })
  await userEvent.click(screen.getAllByRole('button', { name: 'Удалить заказ' })[0]!)
  await screen.findByText('Всего: 1')
  expect(ask).toHaveBeenCalledWith(
    'Удалить заказ «4187»? Заказ перейдёт в статус «Удалённый» и его можно будет восстановить через смену статуса.',
  )
  expect(changes).toEqual(['DELETE /order-1'])
  expect(screen.queryByText('4187')).toBeNull()
  // The keyboard goes on in the next row.
  expect(document.activeElement).toBe(screen.getByRole('button', { name: 'Удалить заказ' }))
})

it('keeps a deleted order among all, from where another status brings it back', async () => {
  vi.stubGlobal('confirm', () => true)
  await openPage({ reply: { Content: { Status: OrderStatus.New, UpdatedAt: '2026-03-15T09:00:00Z' } } })
  await press('Все')
  await userEvent.click(await screen.findByRole('button', { name: 'Удалить заказ' }))
  await waitFor(() => expect(shownStatus()).toBe('Удалённый'))
  expect(screen.queryByRole('button', { name: 'Удалить заказ' })).toBeNull()

  await userEvent.selectOptions(status(), 'Новый')
  await screen.findByText(/^15\.03\.2026/)
  expect(changes).toEqual(['DELETE /order-1', 'PUT /order-1/status {"Status":0,"UpdatedAt":"2026-03-14T09:00:00Z"}'])
})

it('says why the server deletes nothing', async () => {
  const tell = vi.fn()
  vi.stubGlobal('confirm', () => true)
  vi.stubGlobal('alert', tell)
  await openPage({ reply: { Errors: ['Недостаточно прав для удаления заказа'] } })
  await press('Удалить заказ')
  await waitFor(() => expect(tell).toHaveBeenCalledWith('Недостаточно прав для удаления заказа'))
  expect(shownStatus()).toBe('Новый')
})

it.each([1440, 390])('offers no deletion without the right to it, in a window %i wide', async (windowWidth) => {
  await openPage({ rights: [], windowWidth })
  expect(screen.queryByRole('button', { name: 'Удалить заказ' })).toBeNull()
  expect(screen.queryByText('Действия')).toBeNull()
})

it('invites to the first order only where nothing has been filtered out', async () => {
  await openPage({ orders: [] })
  const main = within(screen.getByRole('main'))
  main.getByText('Заказов пока нет')
  expect(main.getAllByRole('link', { name: 'Новый заказ' })).toHaveLength(2)
  await press('Отказ')
  await main.findByText('Ничего не найдено', { selector: 'p' })
  expect(main.getAllByRole('link', { name: 'Новый заказ' })).toHaveLength(1)
})

it('offers another try after a failed load, and until then claims nothing about the orders', async () => {
  await openPage({ orders: [] })
  const online = fetch
  vi.stubGlobal('fetch', () => Promise.reject(new TypeError('Failed to fetch')))
  await press('Отказ')
  await screen.findByText('Не удалось загрузить список заказов')
  expect(screen.queryByText(/ · \d заказ|Ничего не найдено/)).toBeNull()

  vi.stubGlobal('fetch', online)
  await press('Повторить')
  await screen.findByText('Ничего не найдено', { selector: 'p' })
})
