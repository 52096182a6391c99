import { act, screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { afterEach, describe, expect, it, vi } from 'vitest'
import { clearSession, getCurrentUser, startImpersonation } from '../core/session'
import { makeProfile } from '../testing/makeProfile'
import { openShell } from '../testing/openShell'
import { useNav } from './NavigationProvider'
import { usePageTitle } from './PageHeaderProvider'
import { SettingsSectionLayout } from './settings/SettingsSectionLayout'

const operator = makeProfile({ Role: 'SuperAdmin', AccountId: null, AccountName: null, FirstName: '', LastName: '' })
const employee = makeProfile()

const heading = () => screen.getByRole('heading', { level: 1 }).textContent

afterEach(() => {
  clearSession()
  vi.unstubAllGlobals()
})

function ClientsPage() {
  const { accountId, goToList } = useNav()
  usePageTitle('Клиенты', accountId)
  return (
    <button type="button" onClick={() => goToList('orders')}>
      К заказам
    </button>
  )
}

it('names the page in the header only while it is shown', async () => {
  const pages = { 'accounts/:accountId/clients': <ClientsPage /> }
  const router = openShell(employee, { address: '/accounts/account-1/clients', pages })
  expect([heading(), screen.getByText('account-1')]).toEqual(['Клиенты', expect.anything()])

  await userEvent.click(screen.getByRole('button', { name: 'К заказам' }))
  expect([heading(), router.state.location.pathname]).toEqual(['Гараж на Лесной', '/accounts/account-1/orders'])
})

it('names itself where neither the page nor an account has a name', () => {
  openShell(operator)
  expect(heading()).toBe('Korvalis')
})

it.each([
  [1024, ''],
  [1023, 'Настройки системыОповещения'],
])('lists the settings above a page of theirs where no wide sidebar does: %i pixels', (windowWidth, list) => {
  openShell(employee, { windowWidth, pages: { '': <SettingsSectionLayout>{null}</SettingsSectionLayout> } })
  expect(screen.getByRole('main').textContent).toBe(list)
})

describe('the user menu', () => {
  it('opens and closes by keyboard', async () => {
    openShell(employee)
    const button = screen.getByRole('button', { name: /Анна Петрова/ })
    button.focus()
    await userEvent.keyboard('{Enter}{Tab}')
    expect(document.activeElement).toBe(screen.getByRole('button', { name: 'Выйти' }))
    await userEvent.keyboard('{Escape}')
    expect(screen.queryByRole('button', { name: 'Выйти' })).toBeNull()
    expect(document.activeElement).toBe(button)
  })

  it('closes by a press anywhere else, and stays open for one inside', async () => {
    openShell(employee)
    await userEvent.click(screen.getByRole('button', { name: /Анна Петрова/ }))
    await userEvent.click(screen.getByText('anna@example.com'))
    expect(screen.getByRole('button', { name: 'Выйти' })).toBeTruthy()
    await userEvent.click(screen.getByRole('main'))
    expect(screen.queryByRole('button', { name: 'Выйти' })).toBeNull()
  })

  it('signs out', async () => {
    openShell(operator)
    await userEvent.click(screen.getByRole('button', { name: /anna@example.com/ }))
    await userEvent.click(screen.getByRole('button', { name: 'Выйти' }))
    expect(getCurrentUser()).toBeNull()
  })
})

it('leads the operator back from the user as whom he works', async () => {
  const router = openShell(operator)
  const wayBack = () => screen.queryByRole('button', { name: 'Вернуться в SuperAdmin' })
  expect(wayBack()).toBeNull()

  act(() => startImpersonation(employee))
  const reminder = 'Вы вошли как Анна Петрова (anna@example.com) — Гараж на Лесной'
  await waitFor(() => expect(screen.getAllByRole('status').map(({ textContent }) => textContent)).toContain(reminder))

  await userEvent.click(wayBack()!)
  await waitFor(() => expect(router.state.location.pathname).toBe('/accounts'))
  expect(wayBack()).toBeNull()
})
