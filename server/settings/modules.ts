import { and, eq, inArray, sql } from 'drizzle-orm'
import { type ModuleId, moduleIds, moduleName, type ModuleSetting, modulesNeededBy, moduleSwitch, requiredModules } from '../../records/modules'
import { prepareQuery, type Queries } from '../core/database'
import { lockAccount } from '../core/lockAccount'
import { readBody } from '../core/readBody'
import { Refusal } from '../core/Refusal'
import type { AccountRequest } from '../core/requests'
import { isModule, modulesThatWork } from '../core/workingModules'
import { accountModules } from '../tables/operator'

const switchedOnQuery = prepareQuery<{ Module: ModuleId }>(
  'modules',
  sql`select ${accountModules.Module} from ${accountModules} where ${accountModules.AccountId} = $1 and not ${accountModules.IsSwitchedOff}`,
)

/** A prepared query: every page asks for the modules. */
export async function listModules({ accountId }: AccountRequest) {
  const rows = await switchedOnQuery(accountId)
  return modulesThatWork(rows.map((row) => row.Module))
}

export const listModuleSettings = ({ tx, accountId }: AccountRequest) => findModuleSettings(tx, accountId)

export async function switchModule({ tx, accountId, params, body }: AccountRequest) {
  const module = Number(params.module)
  if (!isModule(module)) throw new Refusal(404, 'Неизвестный модуль')
  const { Enabled, Cascade } = readBody(moduleSwitch, body)

  // Two switches at once could otherwise leave a sub-module on without what it needs.
  await lockAccount(tx, accountId)
  const settings = await findModuleSettings(tx, accountId)
  const isOn = (each: ModuleId) => settings.some((setting) => setting.Module === each && setting.IsEnabled)
  if (!settings.some((setting) => setting.Module === module && setting.IsAvailable)) {
    throw new Refusal(403, 'Модуль не подключён к аккаунту — обратитесь в поддержку')
  }
  if (isOn(module) === Enabled) return settings

  if (Enabled) {
    const missing = modulesNeededBy(module).find((needed) => !isOn(needed))
    if (missing) throw new Refusal(409, `Сначала включите модуль «${moduleName(missing)}»`)
    await setSwitchedOff(tx, accountId, [module], false)
  } else {
    if (requiredModules.includes(module)) throw new Refusal(409, 'Основной модуль нельзя выключить')
    const dependents = findDependents(moduleIds.filter(isOn), module)
    if (dependents.length && !Cascade) {
      throw new Refusal(409, `Выключатся зависимые модули: «${dependents.map(moduleName).join(', ')}»`)
    }
    await setSwitchedOff(tx, accountId, [module, ...dependents], true)
  }
  return findModuleSettings(tx, accountId)
}

/** Of the sub-modules that are on, those that can't work without this one. */
function findDependents(modulesOn: ModuleId[], module: ModuleId) {
  const others = modulesOn.filter((each) => each !== module)
  const remaining = modulesThatWork(others)
  return others.filter((each) => !remaining.includes(each))
}

async function findModuleSettings(tx: Queries, accountId: string): Promise<ModuleSetting[]> {
  const granted = await tx.select().from(accountModules).where(eq(accountModules.AccountId, accountId))
  const modulesOn = modulesThatWork(granted.filter((row) => !row.IsSwitchedOff).map((row) => row.Module))
  return moduleIds.map((module) => ({
    Module: module,
    IsAvailable: granted.some((row) => row.Module === module),
    IsEnabled: modulesOn.includes(module),
    IsRequired: requiredModules.includes(module),
    Requires: modulesNeededBy(module),
  }))
}

const setSwitchedOff = (tx: Queries, accountId: string, modules: ModuleId[], isSwitchedOff: boolean) =>
  tx
    .update(accountModules)
    .set({ IsSwitchedOff: isSwitchedOff })
    .where(and(eq(accountModules.AccountId, accountId), inArray(accountModules.Module, modules)))
