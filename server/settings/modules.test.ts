import { beforeEach, describe, expect, test } from 'vitest'
import { Module, type ModuleId, moduleIds, type ModuleSetting } from '../../records/modules'
import { db } from '../core/database'
import { makeUser } from '../sample/builders/admin'
import { openShop } from '../testing/openShop'
import { type SignedIn, signIn, useTestServer } from '../testing/testServer'

useTestServer()


let accountId: string
let administrator: SignedIn
let operator: SignedIn

beforeEach(async () => {
  ({ accountId, administrator } = await openShop())
  operator = await signIn(await makeUser(db, null))
})

const turn = (module: number | string, Enabled: boolean, Cascade = false) =>
  administrator.put<ModuleSetting[]>(`accounts/${accountId}/module-settings/${module}`, { Enabled, Cascade })
const grant = (Modules: number[]) => operator.put(`accounts/${accountId}/modules`, { Modules })
const modulesOff = async () => {
  const { content } = await administrator.get<ModuleId[]>(`accounts/${accountId}/modules`)
  return moduleIds.filter((module) => !content.includes(module))
}

describe('a sub-module that others need', () => {
  test('goes off only together with them, and comes back alone', async () => {
    const refused = await turn(Module.Masters, false)
    expect(refused).toMatchObject({ status: 409, errors: ['Выключатся зависимые модули: «Зарплата»'] })
    expect(await modulesOff()).toEqual([])

    const { content } = await turn(Module.Masters, false, true)
    expect(content.filter((setting) => !setting.IsEnabled).map((setting) => setting.Module)).toEqual([Module.Masters, Module.Salary])

    expect(await turn(Module.Salary, true)).toMatchObject({ status: 409, errors: ['Сначала включите модуль «Мастера»'] })
    await turn(Module.Masters, true)
    expect(await modulesOff()).toEqual([Module.Salary])
  })

  test('takes them along when the operator withdraws it, and they return with it', async () => {
    await grant(moduleIds.filter((module) => module !== Module.Clients))
    expect(await modulesOff()).toEqual(expect.arrayContaining([Module.Clients, Module.Orders, Module.Salary, Module.Profit]))
    await grant(moduleIds)
    expect(await modulesOff()).toEqual([])
  })
})

test('a withdrawn sub-module forgets that it was switched off', async () => {
  await turn(Module.CashDesk, false)
  await grant([...moduleIds, Module.Orders])
  expect(await modulesOff()).toEqual([Module.CashDesk])
  await grant([])
  await grant(moduleIds)
  expect(await modulesOff()).toEqual([])
})

test.each([
  ['an unknown one', () => turn(999, false), 404, 'Неизвестный модуль'],
  ['a main one', () => turn(Module.Orders, false, true), 409, 'Основной модуль нельзя выключить'],
  ['one that was not granted', () => turn(Module.CashDesk, true), 403, 'Модуль не подключён к аккаунту — обратитесь в поддержку'],
  ['an unknown one by the operator', () => grant([Module.Orders, 999]), 400, 'Неизвестный модуль'],
])('refuses to switch %s', async (_title, send, status, text) => {
  await grant(moduleIds.filter((module) => module !== Module.CashDesk))
  expect(await send()).toMatchObject({ status, errors: [text] })
  expect(await modulesOff()).toEqual([Module.CashDesk])
})
