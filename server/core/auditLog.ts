import { sql } from 'drizzle-orm'
import { newId } from '../tables/ids'
import type { ApiRequest } from './requests'

/** Notes what a super-administrator has done, also while he works as a user. Others leave no entry here. */
export async function logOperatorsAction({ tx, actor, ip, path }: ApiRequest, method: string) {
  const { caller, target, auditAction } = actor
  const operator = caller?.role === 'SuperAdmin' ? caller : caller?.operator
  if (!operator) return
  const action = auditAction ?? (caller?.operator ? 'impersonation.request' : 'superadmin.request')
  const details = auditAction ? null : `${method} ${path}`
  const workedAs = caller?.operator ? caller : target
  await tx.execute(sql`
    insert into "AuditLogEntry" ("Id", "ActorEmail", "Action", "TargetUserEmail", "TargetAccountName", "Details", "IpAddress")
    values (${newId()}, ${operator.email}, ${action}, ${workedAs?.email ?? null}, ${workedAs?.accountName ?? null}, ${details}, ${ip})`)
}
