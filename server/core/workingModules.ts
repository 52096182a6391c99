import { and, eq, not } from 'drizzle-orm'
import { type ModuleId, moduleIds, modulesNeededBy } from '../../records/modules'
import { accountModules } from '../tables/operator'
import type { Queries } from './database'

/** The sub-modules that an account can use at the moment. */
export async function findModulesOn(tx: Queries, accountId: string) {
  const rows = await tx
    .select({ Module: accountModules.Module })
    .from(accountModules)
    .where(and(eq(accountModules.AccountId, accountId), not(accountModules.IsSwitchedOff)))
  return modulesThatWork(rows.map((row) => row.Module))
}

/** Of the sub-modules that are switched on, those whose needs are on too. */
export function modulesThatWork(switchedOn: ModuleId[]): ModuleId[] {
  const works = (module: ModuleId): boolean => switchedOn.includes(module) && modulesNeededBy(module).every(works)
  return switchedOn.filter(works).sort((a, b) => a - b)
}

export const isModule = (module: number): module is ModuleId => moduleIds.some((each) => each === module)
