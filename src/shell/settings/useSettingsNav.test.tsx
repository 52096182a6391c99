import { renderHook } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { afterEach, expect, it } from 'vitest'
import { AuthProvider } from '../../core/AuthProvider'
import { clearSession, setSession } from '../../core/session'
import { makeProfile } from '../../testing/makeProfile'
import { useSettingsNav } from './useSettingsNav'

const operator = makeProfile({ Role: 'SuperAdmin', AccountId: null })
const admin = makeProfile({ Role: 'AccountAdmin' })
const employee = makeProfile()

afterEach(clearSession)

it.each([
  { user: operator, address: '/accounts/demo-requests', active: ['Аккаунты', 'Заявки на демо'] },
  { user: operator, address: '/accounts/account-1/dashboard', active: ['Аккаунты'] },
  { user: operator, address: '/settings', active: ['Telegram-бот'] },
  { user: admin, address: '/settings?tab=theme', active: ['Тема'] },
  { user: admin, address: '/accounts/account-1/users', active: ['Пользователи'] },
  { user: admin, address: '/accounts/account-1/users/new', active: [] },
  { user: employee, address: '/settings', active: [] },
  { user: employee, address: '/settings?tab=notifications', active: ['Оповещения'] },
])('a $user.Role on $address is at $active', ({ user, address, active }) => {
  setSession(user)
  const { groups, isActive } = renderNav(address)
  expect(groups.flatMap((group) => group.items).filter(isActive).map((item) => item.label)).toEqual(active)
})

it('has nothing for an administrator without an account', () => {
  setSession(makeProfile({ Role: 'AccountAdmin', AccountId: null }))
  expect(renderNav('/').groups).toEqual([])
})

function renderNav(address: string) {
  return renderHook(useSettingsNav, {
    wrapper: ({ children }) => (
      <MemoryRouter initialEntries={[address]}>
        <AuthProvider>{children}</AuthProvider>
      </MemoryRouter>
    ),
  }).result.current
}
