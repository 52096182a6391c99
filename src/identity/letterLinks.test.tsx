import { act, fireEvent, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { openGuestPage } from '../testing/openGuestPage'
import { ForgotPasswordPage } from './recovery/ForgotPasswordPage'
import { ResetPasswordPage } from './recovery/ResetPasswordPage'
import { ConfirmEmailPage } from './registration/ConfirmEmailPage'

/** What the back end answers, by the path's end; a failure stands for a lost connection. */
let replies: Record<string, object | Error>
const requests: [path: string, body: object][] = []
const offline = new TypeError('Failed to fetch')
const offlineText = 'Нет связи с сервером. Проверьте интернет и попробуйте ещё раз.'

beforeEach(() => {
  replies = {}
  requests.length = 0
  vi.stubGlobal('fetch', async (address: string, { body }: RequestInit) => {
    const path = address.replace('/api/auth/', '')
    requests.push([path, JSON.parse(String(body)) as object])
    const reply = replies[path] ?? {}
    if (reply instanceof Error) throw reply
    return Response.json(reply)
  })
})

afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

const open = (address: string) =>
  openGuestPage(address, {
    '/confirm-email': <ConfirmEmailPage />,
    '/forgot-password': <ForgotPasswordPage />,
    '/reset-password': <ResetPasswordPage />,
    '/login': 'Вход',
  })
const press = (name: string) => userEvent.click(screen.getByRole('button', { name }))
const alertText = () => screen.getByRole('alert').textContent

it.each([
  ['/confirm-email', 'Не удалось подтвердить', 'В ссылке нет токена подтверждения'],
  ['/reset-password', 'Ссылка не подошла', 'В ссылке нет токена'],
])('%s asks nothing without a token', (address, title, reason) => {
  open(address)
  expect(screen.getByRole('heading', { name: title })).toBeTruthy()
  expect(alertText()).toBe(reason)
  expect(requests).toEqual([])
})

it('confirms the address, at the second try if the connection was lost, and keeps the token out of the history', async () => {
  replies['confirm-email'] = offline
  const { router } = open('/confirm-email?token=secret')
  await screen.findByText(offlineText)
  expect(router.state.location).toMatchObject({ pathname: '/confirm-email', search: '' })

  replies['confirm-email'] = {}
  await press('Повторить')
  expect(await screen.findByText('Email подтверждён. Теперь можно войти в систему.')).toBeTruthy()
  expect(requests).toEqual([1, 2].map(() => ['confirm-email', { Token: 'secret' }]))
})

it('keeps the form for another confirmation letter until one has been sent', async () => {
  replies['confirm-email'] = { Errors: ['Срок действия ссылки истёк. Запросите письмо повторно'] }
  open('/confirm-email?token=old')
  await userEvent.type(await screen.findByLabelText('Выслать письмо заново'), 'anna@example.com')

  for (const [reply, text] of [
    [{ Errors: ['Повторите попытку позже'] }, 'Повторите попытку позже'],
    [offline, 'Не удалось отправить письмо, попробуйте позже'],
  ] as const) {
    replies['resend-confirmation'] = reply
    await press('Отправить')
    expect(await screen.findByText(text)).toBeTruthy()
  }

  replies['resend-confirmation'] = {}
  await press('Отправить')
  expect(await screen.findByText(/письмо отправлено/)).toBeTruthy()
  expect(screen.queryByLabelText('Выслать письмо заново')).toBeNull()
})

it('sends the link to a new password to an address without the blanks around it', async () => {
  open('/forgot-password')
  const email = screen.getByLabelText('Email')
  await userEvent.type(email, '   ')
  expect(screen.getByRole<HTMLButtonElement>('button', { name: 'Выслать ссылку' }).disabled).toBe(true)
  await userEvent.type(email, 'anna{Enter}')
  expect(screen.getByText('Укажите email')).toBeTruthy()
  expect(requests).toEqual([])

  replies['forgot-password'] = offline
  await userEvent.type(email, '@example.com {Enter}')
  expect(await screen.findByText(offlineText)).toBeTruthy()
  replies['forgot-password'] = {}
  await press('Выслать ссылку')
  expect(await screen.findByRole('heading', { name: 'Проверьте почту' })).toBeTruthy()
  expect(requests[1]).toEqual(['forgot-password', { Email: 'anna@example.com' }])
})

it.each([
  [{ Content: { Valid: false, Email: '', Message: '' } }, 'Ссылка недействительна'],
  [{ Content: { Valid: false, Email: '', Message: '' }, Errors: ['Срок действия ссылки истёк'] }, 'Срок действия ссылки истёк'],
  [offline, `${offlineText}Повторить`],
])('says why a link leads to no new password: %o', async (reply, reason) => {
  replies['verify-reset-token'] = reply
  open('/reset-password?token=bad')
  await screen.findByRole('heading', { name: 'Ссылка не подошла' })
  expect(alertText()).toBe(reason)
  expect(screen.getByRole('link', { name: 'Запросить новую ссылку' })).toBeTruthy()
})

it('takes a new password that is long enough and typed twice alike, and then leads to the sign-in', async () => {
  replies['verify-reset-token'] = { Content: { Valid: true, Email: 'anna@example.com', Message: '' } }
  const { router } = open('/reset-password?token=good')
  const password = await screen.findByLabelText('Новый пароль')
  const repeated = screen.getByLabelText('Повторите пароль')
  await userEvent.type(password, '12345')
  await userEvent.type(repeated, '12345{Enter}')
  expect(screen.getByText('Пароль должен быть не короче 6 символов')).toBeTruthy()
  await userEvent.type(password, '6')
  await press('Задать пароль')
  expect(screen.getByText('Пароли не совпадают')).toBeTruthy()
  expect(requests).toHaveLength(1)

  replies['reset-password'] = { Errors: ['Ссылка недействительна'] }
  await userEvent.type(repeated, '6{Enter}')
  expect((await screen.findByRole('alert')).textContent).toBe('Ссылка недействительна')
  replies['reset-password'] = {}
  vi.useFakeTimers()
  fireEvent.click(screen.getByRole('button', { name: 'Задать пароль' }))
  await act(() => vi.advanceTimersByTimeAsync(0))
  expect(screen.getByText('Пароль изменён. Переносим на страницу входа…')).toBeTruthy()
  await act(() => vi.advanceTimersByTimeAsync(2500))
  expect(router.state.location.pathname).toBe('/login')
  expect(requests.at(-1)).toEqual(['reset-password', { Token: 'good', NewPassword: '123456' }])
})
