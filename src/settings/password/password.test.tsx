import { screen, waitFor, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { describe, expect, it } from 'vitest'
import type { UserSession } from '../../../records/identity'
import { makeProfile } from '../../testing/makeProfile'
import { openShell } from '../../testing/openShell'
import { ActiveSessionsCard } from './ActiveSessionsCard'
import { ChangePasswordCard } from './ChangePasswordCard'
import { describeUserAgent } from './describeUserAgent'
import { groupTotpSecret, TwoFactorCard } from './TwoFactorCard'

/** `answer` gets "METHOD path" below api/auth/. */
function openCard(card: React.ReactNode, answer: (request: string, body: unknown) => object | undefined = () => undefined) {
  openShell(makeProfile({ Role: 'SuperAdmin', AccountId: null }), {
    address: '/settings',
    pages: { settings: card },
    answer: (path, { method, body }) =>
      path.startsWith('/api/auth/') ? answer(`${method} ${path.slice('/api/auth/'.length)}`, body && JSON.parse(String(body))) : undefined,
  })
}

it.each([
  ['secret', 'new pass', 'new pass', true],
  ['', 'new pass', 'new pass', false],
  ['secret', 'short', 'short', false],
  ['secret', 'new pass', 'new pass ', false],
])('a password can be changed from "%s" to "%s", repeated as "%s": %s', async (current, chosen, repeated, isOffered) => {
  openCard(<ChangePasswordCard />)
  for (const [label, text] of [['Текущий пароль', current], ['Новый пароль', chosen], ['Повторите новый пароль', repeated]] as const) {
    if (text) await userEvent.type(screen.getByLabelText(label), text)
  }
  expect(screen.getByRole<HTMLButtonElement>('button', { name: 'Сменить пароль' }).disabled).toBe(!isOffered)
  expect(Boolean(screen.queryByText('Подтверждение не совпадает с новым паролем'))).toBe(repeated === 'new pass ')
})

describe('the devices on which somebody is signed in', () => {
  const makeSession = (Id: string, IsCurrent = false): UserSession => ({
    Id,
    UserAgent: null,
    IpAddress: null,
    LastUsedAt: '2026-03-02T10:00:00.000Z',
    CreatedAt: '2026-03-01T10:00:00.000Z',
    IsCurrent,
  })
  const listEndButtons = () => screen.queryAllByRole('button', { name: /Завершить/ })

  it('can be signed out, one or all others, but not this one', async () => {
    let live = [makeSession('this', true), makeSession('phone'), makeSession('tablet'), makeSession('stranger')]
    openCard(<ActiveSessionsCard />, (request) => {
      if (request === 'GET sessions') return { Content: live }
      live = request === 'POST sessions/end-others' ? live.slice(0, 1) : live.filter(({ Id }) => request !== `DELETE sessions/${Id}`)
      return { Content: null }
    })
    const rows = await screen.findAllByRole('listitem')
    expect(rows).toHaveLength(4)
    expect(within(rows[0]!).queryByRole('button')).toBeNull()
    within(rows[0]!).getByText(/^IP неизвестен · активность 02\.03\.2026, \d\d:00 · вход 01\.03\.2026, \d\d:00$/)

    await userEvent.click(within(rows[1]!).getByRole('button'))
    await waitFor(() => expect(screen.getAllByRole('listitem')).toHaveLength(3))
    // By keyboard one goes on with the next.
    expect(document.activeElement).toBe(listEndButtons()[0])
    await screen.findByText('Активные сессии: 3')
    await userEvent.click(screen.getByRole('button', { name: 'Завершить все, кроме этого устройства' }))
    await waitFor(() => expect(listEndButtons()).toEqual([]))
  })

  it('stay in the list when that is refused', async () => {
    openCard(<ActiveSessionsCard />, (request) =>
      request === 'GET sessions' ? { Content: [makeSession('this', true), makeSession('phone')] } : { Errors: ['Сессия не найдена'] },
    )
    await userEvent.click((await screen.findAllByRole('button', { name: 'Завершить' }))[0]!)
    await screen.findByText('Сессия не найдена')
    await waitFor(() => expect(listEndButtons().map((button) => button.ariaDisabled)).toEqual(['false', 'false']))
  })
})

it('the second factor goes on and off with a code from the phone, and stays as it is after a wrong one', async () => {
  let enabledAt: string | null = null
  openCard(<TwoFactorCard />, (request, body) => {
    if (request === 'GET totp') return { Content: { Enabled: enabledAt !== null, EnabledAt: enabledAt } }
    if (request === 'POST totp/setup') return { Content: { Secret: 'ABCDEFGHIJ', Uri: 'otpauth://totp/x' } }
    if ((body as { Code: string }).Code !== '123456') return { Errors: ['Неверный код'] }
    enabledAt = request === 'POST totp/enable' ? '2026-03-02T10:00:00.000Z' : null
    return { Content: null }
  })
  const press = (name: string) => userEvent.click(screen.getByRole('button', { name }))
  const typeCode = async (code: string) => {
    const field = screen.getByLabelText('Код из приложения')
    await userEvent.clear(field)
    await userEvent.click(field)
    await userEvent.paste(code)
  }

  await userEvent.click(await screen.findByRole('button', { name: 'Настроить' }))
  await screen.findByText('ABCD EFGH IJ')
  expect(screen.getByRole('link', { name: 'ссылку на телефоне' }).getAttribute('href')).toBe('otpauth://totp/x')
  await typeCode('000 000')
  await press('Включить')
  await screen.findByText('Неверный код')
  await typeCode('123 456 78')
  await press('Включить')

  await screen.findByText(/Включена с 02\.03\.2026\./)
  expect(screen.getByRole<HTMLButtonElement>('button', { name: 'Отключить' }).disabled).toBe(true)
  await typeCode('123456')
  await press('Отключить')
  await screen.findByRole('button', { name: 'Настроить' })
})

it('a key is shown in runs of four signs', () => {
  expect(['', 'ABCD', 'ABCDEFGHIJKLMNOPQR'].map(groupTotpSecret)).toEqual(['', 'ABCD', 'ABCD EFGH IJKL MNOP QR'])
})

it.each([
  ['Mozilla/5.0 (Windows NT 10.0) Chrome/120.0 Safari/537.36 Edg/120.0', 'Edge · Windows'],
  ['Mozilla/5.0 (Windows NT 10.0) Chrome/120.0 YaBrowser/24.1 Safari/537.36', 'Яндекс Браузер · Windows'],
  ['Mozilla/5.0 (X11; Linux x86_64) Chrome/120.0 Safari/537.36 OPR/106.0', 'Opera · Linux'],
  ['Mozilla/5.0 (iPhone; CPU iPhone OS 17_0 like Mac OS X) Version/17.0 Safari/604.1', 'Safari · iOS'],
  ['Mozilla/5.0 (Linux; Android 14) Chrome/120.0 Safari/537.36', 'Chrome · Android'],
  ['Mozilla/5.0 (Macintosh; Intel) Firefox/120.0', 'Firefox · macOS'],
  [`curl/8.4.0 ${'x'.repeat(100)}`, `curl/8.4.0 ${'x'.repeat(49)}`],
  ['', 'Неизвестное устройство'],
  [null, 'Неизвестное устройство'],
])('the device of "%s" is called "%s"', (agent, name) => {
  expect(describeUserAgent(agent)).toBe(name)
})
