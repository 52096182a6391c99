import { screen, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { afterEach, expect, it, vi } from 'vitest'
import type { DemoRequest } from '../../../records/operator'
import { clearSession } from '../../core/session'
import { makeProfile } from '../../testing/makeProfile'
import { openShell } from '../../testing/openShell'
import { DemoRequestsPage } from './DemoRequestsPage'

const makeRequest = (Number: number, known: Partial<DemoRequest> = {}): DemoRequest => ({
  Id: String(Number),
  Number,
  CreatedAt: '2026-05-01T10:00:00.000Z',
  ProcessedAt: null,
  Service: null,
  City: null,
  Name: null,
  Phone: null,
  Task: null,
  Bays: null,
  GeoLine: null,
  IpMasked: null,
  ...known,
})

afterEach(() => {
  clearSession()
  vi.unstubAllGlobals()
})

it('lets requests be processed, taken back and erased, and says why one stays as it is', async () => {
  let stored = [makeRequest(2, { Phone: '+7 (900) 555-01-02', Task: '<img src=x onerror=alert(1)>' }), makeRequest(1)]
  let answer: ((request: string) => object) | undefined
  const sent: string[] = []
  const ask = vi.fn(() => false)
  vi.stubGlobal('confirm', ask)
  openShell(makeProfile({ Role: 'SuperAdmin', AccountId: null }), {
    address: '/accounts/demo-requests',
    pages: { 'accounts/demo-requests': <DemoRequestsPage /> },
    answer(path, { method }) {
      const [, request] = path.split('/api/leads/demo-requests')
      if (request === undefined) return undefined
      if (method === 'GET') return { Content: stored }
      sent.push(`${method} ${request}`)
      return answer!(request)
    },
  })
  const card = async (number: number) => within((await screen.findByRole('heading', { name: `№${number}` })).closest('li')!)
  const press = async (name: string) => userEvent.click((await card(2)).getByRole('button', { name }))

  expect((await card(2)).getByRole('link').getAttribute('href')).toBe('tel:+79005550102')
  ;(await card(2)).getByText('<img src=x onerror=alert(1)>')

  answer = (request) => {
    stored = stored.map((each) => (each.Id === '2' ? { ...each, ProcessedAt: request.endsWith('true') ? '2026-05-02T10:00:00.000Z' : null } : each))
    return { Content: stored[0] }
  }
  await press('Обработана')
  await press('Вернуть в новые')
  await (await card(2)).findByText('Новая')

  answer = () => ({ Errors: ['Заявка 2 не найдена'] })
  await press('Обработана')
  await vi.waitFor(() => expect(sent).toHaveLength(3))
  await (await card(2)).findByText('Новая')
  expect(screen.queryByText(/не найдена/)).toBeNull()

  await press('Удалить')
  expect(ask).toHaveBeenCalledWith('Удалить заявку №2? Данные клиента будут стёрты.')
  expect(sent).toEqual(['POST /2/processed?value=true', 'POST /2/processed?value=false', 'POST /2/processed?value=true'])
  ask.mockReturnValue(true)
  answer = () => {
    stored = stored.slice(1)
    return {}
  }
  await press('Удалить')
  await vi.waitFor(() => expect(screen.queryByRole('heading', { name: '№2' })).toBeNull())
  await card(1)
})

it('never says that nobody has asked where the list is out of reach', async () => {
  let reply: object = { Errors: ['Ошибка сервера'] }
  openShell(makeProfile({ Role: 'SuperAdmin', AccountId: null }), {
    address: '/accounts/demo-requests',
    pages: { 'accounts/demo-requests': <DemoRequestsPage /> },
    answer: (path) => (path.endsWith('demo-requests') ? reply : undefined),
  })
  await screen.findByText('Ошибка сервера')
  expect(screen.queryByText('Заявок пока нет')).toBeNull()
  reply = { Content: [] }
  await userEvent.click(screen.getByRole('button', { name: 'Повторить' }))
  await screen.findByText('Заявок пока нет')
})
