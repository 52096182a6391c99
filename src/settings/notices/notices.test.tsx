import { screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, it } from 'vitest'
import type { UserRoleName } from '../../../records/identity'
import { makeProfile } from '../../testing/makeProfile'
import { openShell } from '../../testing/openShell'
import { SettingsPage } from '../SettingsPage'

/** Opens a tab of the settings. `answers` by method and path; a path without one has lost its connection. */
function openSettings(Role: UserRoleName, tab: string, answers: Record<string, object>) {
  const sent: [string, unknown][] = []
  openShell(makeProfile({ Role, AccountId: Role === 'SuperAdmin' ? null : 'account-1' }), {
    address: `/settings?tab=${tab}`,
    pages: { settings: <SettingsPage /> },
    answer(path, { method, body }) {
      if (!/settings/.test(path)) return undefined
      const request = `${method} ${path.slice('/api/'.length)}`
      if (method !== 'GET') sent.push([request, JSON.parse(String(body))])
      if (!answers[request]) throw new TypeError('Failed to fetch')
      return answers[request]
    },
  })
  return sent
}

const waitForCards = () => waitFor(() => expect(screen.queryByLabelText('Загрузка...')).toBeNull())
const press = (name: string) => userEvent.click(screen.getByRole('button', { name }))
const smtp = { Host: 'smtp.example.com', Port: 587, UseSsl: true, Username: 'post', HasPassword: true, FromEmail: '', FromName: '' }
const waitingBot = { HasBotToken: true, BotUsername: 'garage_bot', ChatId: null }

it.each([
  { tab: 'telegram', path: 'system-settings/telegram', failure: 'Не удалось загрузить настройки', stored: waitingBot, label: 'Bot Token' },
  { tab: 'smtp', path: 'system-settings/smtp', failure: 'Не удалось загрузить SMTP-настройки', stored: smtp, label: 'SMTP Host' },
])('nothing can be saved over what could not be loaded: $tab', async ({ tab, path, failure, stored, label }) => {
  const answers: Record<string, object> = {}
  openSettings('SuperAdmin', tab, answers)
  await screen.findByText(failure)
  expect(screen.queryByRole('button', { name: /^Сохранить/ })).toBeNull()
  answers[`GET ${path}`] = { Content: stored }
  await press('Повторить')
  await screen.findByLabelText(label)
})

it('leads from a new bot to its first message', async () => {
  const path = 'account-settings/telegram'
  const sent = openSettings('AccountAdmin', 'telegram', {
    [`GET ${path}`]: { Content: { HasBotToken: false, BotUsername: null, ChatId: null } },
    [`PUT ${path}`]: { Content: waitingBot },
    [`POST ${path}/check`]: { Content: { ...waitingBot, ChatId: '4120' } },
    [`POST ${path}/test`]: { Errors: ['Не удалось отправить тестовое сообщение'] },
  })
  await waitForCards()
  const token = screen.getByLabelText<HTMLInputElement>('Bot Token')
  expect(token.autocomplete).toBe('new-password')
  await userEvent.type(token, ' ')
  expect(screen.getByRole<HTMLButtonElement>('button', { name: 'Сохранить токен' }).disabled).toBe(true)
  await userEvent.type(token, '77:secret ')
  await press('Сохранить токен')
  expect((await screen.findByRole<HTMLAnchorElement>('link', { name: '@garage_bot' })).href).toBe('https://t.me/garage_bot')
  expect(token.value).toBe('')
  await press('Проверить подключение')
  await screen.findByText(/подключён \(chat: 4120\)/)
  await press('Отправить тест')
  await screen.findByText('Не удалось отправить тестовое сообщение')
  expect(sent).toEqual([
    [`PUT ${path}`, { BotToken: '77:secret' }],
    [`POST ${path}/check`, null],
    [`POST ${path}/test`, null],
  ])
})

it('sends the tick of a channel that is not set up as it was, and drops both with the notices themselves', async () => {
  const path = 'account-settings/notifications'
  const stored = { NotifyDevTaskChanges: true, NotifyDevTaskChangesEmail: true, NotifyDevTaskChangesTelegram: false }
  const reply = { Content: { ...stored, IsSmtpConfigured: false, IsTelegramConfigured: true } }
  const sent = openSettings('AccountAdmin', 'notifications', { [`GET ${path}`]: reply, [`PUT ${path}`]: reply })
  const email = await screen.findByRole<HTMLInputElement>('checkbox', { name: 'Email', description: 'SMTP не настроен — обратитесь к администратору' })
  expect(email.disabled).toBe(true)
  await userEvent.click(screen.getByRole('checkbox', { name: 'Telegram' }))
  await press('Сохранить')
  await userEvent.click(screen.getByRole('checkbox', { name: 'Оповещать об изменениях в доработках' }))
  await press('Сохранить')
  expect(sent.map(([, body]) => body)).toEqual([
    { ...stored, NotifyDevTaskChangesTelegram: true },
    { NotifyDevTaskChanges: false, NotifyDevTaskChangesEmail: false, NotifyDevTaskChangesTelegram: false },
  ])
})

it('leaves the stored mail password and what another operator has changed alone, and tells apart what the test letter and the settings say', async () => {
  const path = 'system-settings/smtp'
  const changed = { ...smtp, FromName: 'Гараж' }
  const answers: Record<string, object> = {
    [`GET ${path}`]: { Content: smtp },
    [`PUT ${path}`]: { Content: { ...changed, Port: 465 } },
    [`POST ${path}/test`]: { Content: null },
  }
  const sent = openSettings('SuperAdmin', 'smtp', answers)
  await waitForCards()
  answers[`GET ${path}`] = { Content: changed }
  const port = screen.getByLabelText<HTMLInputElement>('Порт')
  expect(screen.getByLabelText<HTMLInputElement>('Пароль').autocomplete).toBe('new-password')
  await userEvent.clear(port)
  await press('Сохранить')
  await screen.findByText('Сохранено')
  await waitFor(() => expect(port.value).toBe('465'))
  await userEvent.type(screen.getByLabelText('Email'), ' ivan@example.com ')
  await press('Отправить тест')
  await screen.findByText('Тестовое письмо отправлено')
  const { HasPassword: _, ...server } = changed
  expect(sent).toEqual([
    [`PUT ${path}`, { ...server, Port: 0, Password: '' }],
    [`POST ${path}/test`, { Email: 'ivan@example.com' }],
  ])
})
