import { screen, waitFor, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, it, vi } from 'vitest'
import { Module, type ModuleId, type ModuleSetting, modulesNeededBy, requiredModules } from '../../../records/modules'
import { makeProfile } from '../../testing/makeProfile'
import { openShell } from '../../testing/openShell'
import { ModuleSwitchesPanel } from './ModuleSwitchesPanel'

const makeSetting = (module: ModuleId, known: Partial<ModuleSetting> = {}): ModuleSetting => ({
  Module: module,
  IsEnabled: true,
  IsAvailable: true,
  IsRequired: requiredModules.includes(module),
  Requires: modulesNeededBy(module),
  ...known,
})

const settings = [
  makeSetting(Module.Suppliers, { IsAvailable: false, IsEnabled: false }),
  makeSetting(Module.Masters),
  makeSetting(Module.Orders),
  makeSetting(Module.Salary),
  makeSetting(Module.CashDesk),
]
const withoutMasters = settings.map((setting) => ({ ...setting, IsEnabled: setting.IsEnabled && ![103, 301].includes(setting.Module) }))

const path = '/api/accounts/account-1/module-settings'

/** `answers` by the sub-module that is switched. */
function openPanel({ answers = {}, stored = settings, forSuperAdmin = false }: { answers?: Record<number, object>; stored?: ModuleSetting[]; forSuperAdmin?: boolean } = {}) {
  const sent: string[] = []
  openShell(makeProfile({ Role: 'AccountAdmin' }), {
    address: '/settings',
    pages: { settings: <ModuleSwitchesPanel accountId="account-1" forSuperAdmin={forSuperAdmin} /> },
    answer(asked, { body }) {
      if (asked === path) return { Content: stored }
      if (!asked.startsWith(path)) return undefined
      const module = asked.slice(path.length + 1)
      sent.push(`${module} ${String(body)}`)
      return answers[Number(module)]
    },
  })
  return sent
}

const findSwitch = (name: string) => screen.findByRole<HTMLButtonElement>('switch', { name })
const listOn = () => screen.getAllByRole('switch', { checked: true }).map(({ ariaLabel }) => ariaLabel)
const confirmDialog = async () => userEvent.click(within(await screen.findByRole('dialog')).getByRole('button', { name: 'Выключить' }))

it('a sub-module goes off with what needs it, after a question, and the menu follows', async () => {
  const onChange = vi.fn<() => void>()
  window.addEventListener('account-modules:changed', onChange, { once: true })
  const sent = openPanel({ answers: { [Module.Masters]: { Content: withoutMasters } } })
  await userEvent.click(await findSwitch('Мастера'))
  within(screen.getByRole('dialog', { name: 'Выключить «Мастера»?' })).getByText('Вместе с ним выключатся: Зарплата.')
  expect(sent).toEqual([])
  await confirmDialog()
  await screen.findByText('Модуль «Мастера» выключен')

  expect(sent).toEqual(['103 {"Enabled":false,"Cascade":true}'])
  expect([listOn(), onChange.mock.calls.length]).toEqual([['Заказ-наряды', 'Касса'], 1])
  screen.getByText(/^Включено 2 из 4\./)
  screen.getByText('Нужен модуль «Мастера»')
  expect((await findSwitch('Зарплата')).disabled).toBe(true)
  expect(screen.queryByRole('dialog')).toBeNull()
})

it('what nothing depends on goes off alone, and on without a question', async () => {
  const off = settings.map((setting) => ({ ...setting, IsEnabled: setting.IsEnabled && setting.Module !== Module.CashDesk }))
  const sent = openPanel({ answers: { [Module.CashDesk]: { Content: off } } })
  await userEvent.click(await findSwitch('Касса'))
  expect(screen.queryByText(/Вместе с ним/)).toBeNull()
  await confirmDialog()
  await screen.findByText('Модуль «Касса» выключен')
  await userEvent.click(await findSwitch('Касса'))
  await screen.findByText('Модуль «Касса» включён')
  expect(sent).toEqual(['302 {"Enabled":false,"Cascade":false}', '302 {"Enabled":true,"Cascade":false}'])
})

it('after a refusal every switch is back where it was', async () => {
  openPanel({ answers: { [Module.Masters]: { Errors: ['Нет доступа'] } } })
  await userEvent.click(await findSwitch('Мастера'))
  await confirmDialog()
  expect((await screen.findByRole('alert')).textContent).toBe('Нет доступа')
  await waitFor(() => expect(listOn()).toEqual(['Мастера', 'Заказ-наряды', 'Зарплата', 'Касса']))
})

it.each([
  [true, 'Не выдан аккаунту', []],
  [false, 'Подключает поддержка · Написать', ['/support']],
])('a sub-module that was not granted has no switch; for the operator: %s', async (forSuperAdmin, text, links) => {
  openPanel({ forSuperAdmin })
  await findSwitch('Касса')
  const row = screen.getByText('Поставщики', { selector: 'li p' }).closest('li')!
  expect(row.textContent).toContain(text)
  expect(within(row).queryByRole('switch')).toBeNull()
  expect(within(row).queryAllByRole('link').map((link) => link.getAttribute('href'))).toEqual(links)
})
