import { and, eq, isNull } from 'drizzle-orm'
import { type Master, masterBody } from '../../records/finance'
import { Module } from '../../records/modules'
import { mayUse } from '../core/access'
import { readBody } from '../core/readBody'
import type { AccountRequest } from '../core/requests'
import { masters } from '../tables/finance'

/** Many choose a master; his passport concerns only those who keep the masters. */
export async function listMasters({ tx, accountId, caller }: AccountRequest): Promise<Master[]> {
  const list = await tx
    .select(masterFields)
    .from(masters)
    .where(and(eq(masters.AccountId, accountId), isNull(masters.DeletedAt)))
    .orderBy(masters.FullName, masters.Id)
  return mayUse(caller, Module.Masters) ? list : list.map((master) => ({ ...master, PassportData: null }))
}

export async function addMaster({ tx, accountId, body }: AccountRequest) {
  const [added] = await tx
    .insert(masters)
    .values({ AccountId: accountId, ...readBody(masterBody, body) })
    .returning(masterFields)
  return added
}

const masterFields = {
  Id: masters.Id,
  FullName: masters.FullName,
  Phone: masters.Phone,
  PassportData: masters.PassportData,
  Notes: masters.Notes,
}
