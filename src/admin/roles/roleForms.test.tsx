import { screen, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { afterEach, expect, it, vi } from 'vitest'
import type { AccountRole } from '../../../records/admin'
import { Module, moduleIds, type ModuleSetting } from '../../../records/modules'
import { clearSession } from '../../core/session'
import { makeProfile } from '../../testing/makeProfile'
import { openShell } from '../../testing/openShell'
import { buildRightsGroups } from './buildRightsGroups'
import { RoleEditorPage } from './RoleEditorPage'

const makeSettings = (known: Partial<Record<number, Partial<ModuleSetting>>> = {}): ModuleSetting[] =>
  moduleIds.map((module) => ({ Module: module, IsAvailable: true, IsEnabled: true, IsRequired: false, Requires: [], ...known[module] }))

const role: AccountRole = { Id: 'role-1', Name: 'Кассир', AccessRights: [10502, 1], CreatedAt: '2026-01-01T00:00:00.000Z' }

let settings: object
let sent: object[]

function openEditor() {
  sent = []
  openShell(makeProfile({ Role: 'AccountAdmin' }), {
    address: '/accounts/account-1/roles/role-1/edit',
    pages: { 'accounts/:accountId/roles/:roleId/edit': <RoleEditorPage /> },
    answer(path, { method, body }) {
      if (path.endsWith('/module-settings')) return settings
      if (!path.endsWith('/roles/role-1')) return undefined
      if (method === 'PUT') sent.push(JSON.parse(String(body)))
      return { Content: role }
    },
  })
}

const list = (name: string) => within(screen.getByRole('region', { name }))
const press = (name: string) => userEvent.click(screen.getByRole('button', { name }))

afterEach(() => {
  clearSession()
  vi.unstubAllGlobals()
})

it('offers the rights of what the account may use, and says what is switched off', () => {
  const groups = buildRightsGroups(makeSettings({ [Module.Orders]: { IsAvailable: false }, [Module.Salary]: { IsEnabled: false } }))
  const labels = groups.map(({ label }) => label)
  expect(labels.slice(0, 2)).toEqual(['Базовые справочники', 'Автосервис > Поставщики'])
  expect(labels).not.toContain('Автосервис > Заказ-наряды')
  expect(groups.find(({ label }) => label === 'Бухгалтерия > Зарплата · модуль выключен')?.rights.map(({ value }) => value)).toEqual([30101, 30102])
})

it('moves a right that stands in two groups in both, and keeps those that no list shows', async () => {
  settings = { Content: makeSettings({ [Module.Orders]: { IsAvailable: false } }) }
  openEditor()
  const [cashDesk] = await screen.findAllByText(/^Бухгалтерия > (Касса|Отчёт по кассе)$/)
  await userEvent.click(within(cashDesk!.parentElement!).getByRole('button'))
  expect(list('Доступно').getAllByRole('button', { pressed: true })).toHaveLength(2)
  await press('Назначить')
  expect(list('Назначено').getAllByText('Доступ к подмодулю')).toHaveLength(2)
  await press('Справочник ролей')
  await press('Отозвать')
  await press('Сохранить')
  expect(sent).toEqual([{ Name: 'Кассир', AccessRights: [10502, 30201] }])
})

it('can be used while the modules are out of reach, and never says that the role has no rights', async () => {
  settings = { Errors: ['Нет связи'] }
  openEditor()
  await screen.findByText('Нет связи')
  await userEvent.type(screen.getByLabelText(/^Название/), ' смены')
  await press('Справочник ролей')
  await press('Отозвать')
  expect(screen.queryByText('Прав пока не назначено')).toBeNull()

  settings = { Content: makeSettings() }
  await press('Повторить')
  await list('Назначено').findByText('Удалять заказы')
  await press('Сохранить')
  expect(sent).toEqual([{ Name: 'Кассир смены', AccessRights: [10502] }])
})
