import { screen, within } from '@testing-library/react'
import { expect, it } from 'vitest'
import type { UserRoleName } from '../../records/identity'
import { makeProfile } from '../testing/makeProfile'
import { openShell } from '../testing/openShell'
import { SettingsPage } from './SettingsPage'
import { ThemeProvider } from './ThemeProvider'

it.each<[UserRoleName, string, string, string[]]>([
  ['SuperAdmin', '', 'Telegram-бот', ['Telegram-бот']],
  ['SuperAdmin', '?tab=modules', 'Telegram-бот', ['Telegram-бот']],
  ['SuperAdmin', '?tab=notifications', 'Telegram-бот', ['Telegram-бот']],
  ['SuperAdmin', '?tab=theme', 'Тема', ['Размер текста', 'Цветовая тема']],
  ['AccountAdmin', '', 'Telegram-бот', ['Telegram-бот']],
  ['AccountAdmin', '?tab=Theme', 'Telegram-бот', ['Telegram-бот']],
  ['AccountAdmin', '?tab=theme', 'Тема', ['Размер текста', 'Цветовая тема']],
  ['AccountAdmin', '?tab=audit', 'Журнал действий', []],
  ['AccountAdmin', '?tab=smtp', 'SMTP (Email)', []],
  ['AccountAdmin', '?tab=notifications', 'Оповещения', ['Оповещения', 'Сообщения поддержки']],
  ['Employee', '?tab=password', 'Оповещения', ['Сообщения поддержки']],
])('shows %s at "/settings%s" the tab "%s"', (Role, query, tab, cards) => {
  openShell(makeProfile({ Role, AccountId: Role === 'SuperAdmin' ? null : 'account-1' }), {
    address: `/settings${query}`,
    pages: {
      settings: (
        <ThemeProvider>
          <SettingsPage />
        </ThemeProvider>
      ),
    },
  })
  within(screen.getByRole('banner')).getByText(tab)
  const headings = within(screen.getByRole('main')).queryAllByRole('heading', { level: 2 })
  expect(headings.map((heading) => heading.textContent)).toEqual(cards)
})
