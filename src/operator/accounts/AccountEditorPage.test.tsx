import { screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { afterEach, expect, it, vi } from 'vitest'
import type { Account } from '../../../records/operator'
import { clearSession } from '../../core/session'
import { makeProfile } from '../../testing/makeProfile'
import { openShell } from '../../testing/openShell'
import { AccountEditorPage } from './AccountEditorPage'

const shop: Partial<Account> = { Id: 'shop', Name: 'Гараж', Email: 'garage@example.com', Phone: null, IsActive: true, IsAdminEmailConfirmed: false, Modules: [104, 105, 302], DisabledModules: [302] }

let answers: Record<string, object>
let sent: [string, object][]

function openEditor(known: Record<string, object> = {}) {
  sent = []
  answers = { 'GET ': { Content: shop }, 'GET /superadmin-notifications': { Content: { NotifyNewOrders: false } }, 'GET /module-settings': { Content: [] }, ...known }
  return openShell(makeProfile({ Role: 'SuperAdmin', AccountId: null }), {
    address: '/accounts/shop/edit',
    pages: { 'accounts/:id/edit': <AccountEditorPage /> },
    answer(path, { method, body }) {
      const [, address] = path.split('/api/accounts/shop')
      if (address === undefined) return path.startsWith('/api/users') ? answers.users : undefined
      if (body) sent.push([address, JSON.parse(String(body))])
      const answer = answers[`${method} ${address}`]
      if (!answer && method === 'GET') throw new TypeError('Failed to fetch')
      return answer ?? {}
    },
  })
}

afterEach(() => {
  clearSession()
  vi.unstubAllGlobals()
})

const press = async (name: string) => userEvent.click(await screen.findByRole('button', { name }))

it('stores only what was changed, step by step', async () => {
  const router = openEditor({ 'PUT /modules': { Errors: ['Неизвестный модуль'] } })
  await userEvent.clear(await screen.findByLabelText(/Название/))
  await press('Модули')
  await press('Касса')
  await press('Отключить')
  await press('Сохранить')
  expect(sent).toEqual([])
  await userEvent.type(screen.getByLabelText(/Название/), 'Гараж 2')
  await userEvent.click(screen.getByLabelText('Email админа подтверждён'))
  await userEvent.click(await screen.findByLabelText('Оповещать о создании новых заказов'))

  await press('Сохранить')
  await screen.findByText('Неизвестный модуль')
  // Whether the shop is open has been left alone: a colleague may have closed it meanwhile.
  const card = ['', { Name: 'Гараж 2', Email: 'garage@example.com', Phone: '', IsAdminEmailConfirmed: true }]
  const grant = ['/modules', { Modules: [104, 105] }]
  expect(sent).toEqual([card, grant])
  answers['PUT /modules'] = {}
  await press('Сохранить')
  await vi.waitFor(() => expect(router.state.location.pathname).toBe('/accounts'))
  expect(sent.slice(2)).toEqual([card, grant, ['/superadmin-notifications', { NotifyNewOrders: true }]])
})

it('takes back nothing that a colleague grants while it stores the rest', async () => {
  openEditor()
  Object.defineProperty(answers, 'PUT ', {
    get() {
      answers['GET '] = { Content: { ...shop, Modules: [104, 105, 201, 302] } }
      return {}
    },
  })
  await press('Модули')
  await press('Касса')
  await press('Отключить')
  await press('Сохранить')
  await vi.waitFor(() => expect(sent[1]).toEqual(['/modules', { Modules: [104, 105, 201] }]))
})

it('does without notices that are out of reach, and never calls a shop empty whose people are', async () => {
  openEditor({ 'GET /superadmin-notifications': { Errors: ['Нет доступа'] }, users: { Errors: ['Ошибка сервера'] } })
  await userEvent.click(await screen.findByRole('switch'))
  expect(screen.queryByText('Уведомления')).toBeNull()
  await press('Пользователи')
  await screen.findByText('Ошибка сервера')
  expect(screen.queryByText('Нет пользователей')).toBeNull()
  answers.users = { Content: [] }
  await press('Повторить')
  await screen.findByText('Нет пользователей')
  await press('Данные')
  await press('Сохранить')
  expect(sent).toEqual([['', expect.objectContaining({ IsActive: false })]])
})
