import type { ApiRequest } from '../core/requests'
import { auditLogEntries } from '../tables/settings'

/** Notes what a super-administrator has done, also while he works as a user. Others leave no entry here. */
export async function logOperatorsAction({ tx, actor, ip, path }: ApiRequest, method: string) {
  const { caller, target, auditAction } = actor
  const operator = caller?.role === 'SuperAdmin' ? caller : caller?.operator
  if (!operator) return
  const workedAs = caller?.operator ? caller : target
  await tx.insert(auditLogEntries).values({
    ActorEmail: operator.email,
    Action: auditAction ?? (caller?.operator ? 'impersonation.request' : 'superadmin.request'),
    TargetUserEmail: workedAs?.email,
    TargetAccountName: workedAs?.accountName,
    Details: auditAction ? null : `${method} ${path}`,
    IpAddress: ip,
  })
}
