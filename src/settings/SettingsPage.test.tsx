/*
 * Opens the settings page for a role and an address, then checks the tab named in the banner and
 * the card headings below it. Where the address names no tab, an unknown one or one the role
 * lacks, a tab of that role is expected instead.
 */
import { screen, waitFor, within } from '@testing-library/react'
import { expect, it } from 'vitest'
import type { UserRoleName } from '../../records/identity'
import { Module } from '../../records/modules'
import { makeProfile } from '../testing/makeProfile'
import { openShell } from '../testing/openShell'
import { SettingsPage } from './SettingsPage'
import { ThemeProvider } from './ThemeProvider'

const answers: Record<string, object> = {
  '/api/accounts/account-1/module-settings': { Content: [{ Module: Module.Masters, IsEnabled: true, IsAvailable: true, IsRequired: false, Requires: [] }] },
  '/api/accounts/account-1/language': { Content: null },
  '/api/auth/sessions': { Content: [] },
  '/api/auth/totp': { Content: { Enabled: false, EnabledAt: null } },
  '/api/audit-log': { Content: [], TotalCount: 0 },
}

// The columns are role, query, tab name and headings from top to bottom. Tab names are
// case-sensitive: 'Theme' falls back to the bot, while 'theme' opens. For an administrator 'audit'
// and 'smtp' do open, but without cards, since those belong to the operator.
it.each<[UserRoleName, string, string, string[]]>([
  ['SuperAdmin', '', 'Telegram-бот', ['Telegram-бот']],
  ['SuperAdmin', '?tab=modules', 'Telegram-бот', ['Telegram-бот']],
  ['SuperAdmin', '?tab=notifications', 'Telegram-бот', ['Telegram-бот']],
  ['SuperAdmin', '?tab=password', 'Пароль и сессии', ['Смена пароля', 'Двухфакторная аутентификация', 'Активные сессии']],
  ['SuperAdmin', '?tab=audit', 'Журнал действий', ['Журнал действий']],
  ['AccountAdmin', '', 'Telegram-бот', ['Telegram-бот']],
  ['AccountAdmin', '?tab=Theme', 'Telegram-бот', ['Telegram-бот']],
  ['AccountAdmin', '?tab=theme', 'Тема', ['Размер текста', 'Цветовая тема']],
  ['AccountAdmin', '?tab=modules', 'Модули', ['Автосервис']],
  ['AccountAdmin', '?tab=language', 'Язык', ['Язык интерфейса']],
  ['AccountAdmin', '?tab=password', 'Пароль и сессии', ['Смена пароля', 'Активные сессии']],
  ['AccountAdmin', '?tab=audit', 'Журнал действий', []],
  ['AccountAdmin', '?tab=smtp', 'SMTP (Email)', []],
  ['AccountAdmin', '?tab=notifications', 'Оповещения', ['Оповещения', 'Сообщения поддержки']],
  ['Employee', '?tab=password', 'Оповещения', ['Сообщения поддержки']],
])('shows %s at "/settings%s" the tab "%s"', async (Role, query, tab, cards) => {
  // The account id has to match the one in the paths of the answers above.
  openShell(makeProfile({ Role, AccountId: Role === 'SuperAdmin' ? null : 'account-1' }), {
    address: `/settings${query}`,
    pages: {
      settings: (
        <ThemeProvider>
          <SettingsPage />
        </ThemeProvider>
      ),
    },
    // Drops the query before the lookup, so '/api/audit-log?x=1' finds '/api/audit-log'.
    answer: (path) => answers[path.replace(/\?.*/, '')],
  })
  within(screen.getByRole('banner')).getByText(tab)
  // The query variant gives an empty list where there are no headings, as two rows expect; a get
  // variant would throw.
  const listHeadings = () => within(screen.getByRole('main')).queryAllByRole('heading', { level: 2 }).map((heading) => heading.textContent)
  // Compares the whole list, so a card too many fails just as a missing one does.
  await waitFor(() => expect(listHeadings()).toEqual(cards))
})
