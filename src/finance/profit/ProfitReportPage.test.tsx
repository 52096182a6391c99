import { act, fireEvent, screen, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import type { ProfitReport } from '../../../records/finance'
import { clearSession } from '../../core/session'
import { makeProfile } from '../../testing/makeProfile'
import { openShell } from '../../testing/openShell'
import { ProfitReportPage } from './ProfitReportPage'

const part = { Id: 'filter', PartName: 'Фильтр', Article: '', Brand: 'MANN', VehicleName: null, OrderNumber: '7', Quantity: 3, PurchasePrice: 0.1, SalePrice: 9, PurchaseTotal: 0.3, SaleTotal: 0.1 }
const lists: Record<string, object[]> = {
  parts: [part, { ...part, Id: 'oil', PartName: 'Масло', SaleTotal: 0.3 }],
  'master-works': [{ Id: 'welding', MasterName: 'Гусев', ServiceName: 'Сварка', Description: '', Total: 500 }],
}
const report: ProfitReport = {
  PartsCount: 2,
  PartsPurchaseTotal: 0.6,
  PartsSaleTotal: 0.4,
  PartsProfit: -0.2,
  ServicesCount: 0,
  ServicesRevenueTotal: 0,
  MasterWorksCount: 1,
  MasterLaborTotal: 500,
  NetServiceProfit: -500,
  GrandTotalProfit: -500.2,
}

let requests: string[]
let answer: object

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2026, 2, 15, 12) })
  requests = []
  answer = { Content: report }
  openShell(makeProfile({ Role: 'AccountAdmin' }), {
    address: '/accounts/account-1/profit',
    pages: { 'accounts/:accountId/profit': <ProfitReportPage /> },
    answer(address) {
      const [, path] = address.split('/account-1/')
      if (!path || path === 'modules') return undefined
      const lines = lists[path.match(/^profit-report.(.+)\?/)?.[1] ?? '']
      if (lines) return { Content: lines, TotalCount: lines.length }
      requests.push(path)
      if (path.startsWith('profit-report')) return answer
      if (path === 'auto-service-masters') return { Content: [{ Id: 'gusev', FullName: 'Гусев Павел' }] }
      if (path.startsWith('vehicles')) return { Content: [{ Id: 'car', MakeName: '', ModelName: 'Rio', LicensePlate: 'А123ВС77' }] }
      return { Content: [] }
    },
  })
})
afterEach(() => {
  act(clearSession)
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

const build = async () => userEvent.click((await screen.findAllByRole('button', { name: 'Сформировать' }))[0]!)
const field = (name: string) => screen.getByLabelText(name)

it('asks for the report of the chosen filters alone, and for vehicles as one types', async () => {
  await screen.findByText('Отчёт не сформирован')
  await screen.findByRole('option', { name: 'Гусев Павел' })
  expect(requests.toSorted()).toEqual(['auto-service-masters', 'auto-service-services'])
  await userEvent.selectOptions(field('Мастер'), 'Гусев Павел')
  await build()
  expect(requests.at(-1)).toBe('profit-report?dateFrom=2026-02-15&dateTo=2026-03-15&masterId=gusev')

  await userEvent.type(field('Автомобиль'), 'ри')
  await vi.waitFor(() => expect(requests.at(-1)).toBe(`vehicles?${new URLSearchParams({ search: 'ри', skip: '0', take: '50' })}`))
  await userEvent.click(await screen.findByRole('option', { name: 'Rio (А123ВС77)' }))
  await build()
  expect(requests.at(-1)).toContain('&masterId=gusev&vehicleId=car')
  await userEvent.click(field('Автомобиль'))
  await vi.waitFor(() => expect(requests.at(-1)).toBe('vehicles?skip=0&take=50'))
  await userEvent.click(await within(screen.getByRole('listbox')).findByRole('option', { name: 'Все' }))
  await build()
  expect(requests.at(-1)).not.toContain('vehicleId')
})

it('shows what the server has reckoned, and mutes it once it is no longer what the filters say', async () => {
  await build()
  const lossMaking = within((await screen.findByText('Фильтр')).closest('tr')!).getByText(/^−0,20/)
  expect(lossMaking.closest('td')!.className).toContain('text-error-ink')
  const even = within(screen.getByText('Масло').closest('tr')!).getByText(/^0,00/)
  expect(even.closest('td')!.className).toContain('text-accent-ink')
  screen.getByText('Нет данных')
  const grandTotal = screen.getByText(/^−500,20/)
  const said = screen.getByText('Итого прибыль: −500,20 ₽', { selector: 'output' })
  expect(grandTotal.closest('[aria-busy=true]')).toBeNull()

  fireEvent.change(field('Дата с'), { target: { value: '2026-01-01' } })
  screen.getByText('Итоги за 01.01 — 15.03')
  expect(grandTotal.closest('[aria-busy=true]')).not.toBeNull()
  expect(said.textContent).toBe('')
  answer = { Errors: ['Нет доступа'] }
  await build()
  await screen.findByText('Нет доступа')
  screen.getByText(/^−500,20/)
})
