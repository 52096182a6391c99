import { expect, it } from 'vitest'
import { Module, type ModuleId, type ModuleSetting } from '../../records/modules'
import { enabledDependents, groupModuleSettings, missingRequiredModules, moduleOfRight } from './moduleSettings'

const setting = (module: ModuleId, Requires: ModuleId[] = [], IsEnabled = true): ModuleSetting => ({
  Module: module,
  IsEnabled,
  IsAvailable: true,
  IsRequired: false,
  Requires,
})

it('finds the sub-module of a right', () => {
  expect([10501, 10502, 30201, 3].map(moduleOfRight)).toEqual([Module.Orders, Module.Orders, Module.CashDesk, undefined])
})

it('lists the settings by group, each sub-module once', () => {
  const groups = groupModuleSettings([setting(Module.CashDesk), setting(Module.Orders), setting(Module.Clients)])
  expect(groups.map(({ group, rows }) => [group, rows.map((row) => row.name)])).toEqual([
    ['Автосервис', ['Клиенты', 'Заказ-наряды']],
    ['Бухгалтерия', ['Касса']],
  ])
})

it('knows what must be switched on before a sub-module, and what goes off with it', () => {
  const settings = [
    setting(Module.Salary, [Module.Masters, Module.Orders]),
    setting(Module.Planning, [Module.Orders], false),
    setting(Module.Photos, [Module.Orders, Module.Clients]),
    setting(Module.Orders, [Module.Clients]),
    setting(Module.Clients, [], false),
  ]
  expect(missingRequiredModules(settings, Module.Salary)).toEqual([Module.Masters])
  expect(missingRequiredModules(settings, Module.Orders)).toEqual([Module.Clients])
  expect(enabledDependents(settings, Module.Clients)).toEqual([Module.Photos, Module.Orders, Module.Salary])
})
