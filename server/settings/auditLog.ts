import { desc, inArray } from 'drizzle-orm'
import { auditActions, type AuditLogEntry } from '../../records/settings'
import { readPage } from '../core/lists'
import { List, type UserRequest } from '../core/requests'
import { auditLogEntries } from '../tables/settings'

/** The newest first. */
export async function listAuditLog({ tx, query }: UserRequest) {
  const { skip, take } = readPage(query, 100)
  const where = query.action ? inArray(auditLogEntries.Action, findActions(query.action)) : undefined
  const entries: AuditLogEntry[] = await tx
    .select({
      Id: auditLogEntries.Id,
      CreatedAt: auditLogEntries.CreatedAt,
      ActorEmail: auditLogEntries.ActorEmail,
      Action: auditLogEntries.Action,
      TargetUserEmail: auditLogEntries.TargetUserEmail,
      TargetAccountName: auditLogEntries.TargetAccountName,
      Details: auditLogEntries.Details,
      IpAddress: auditLogEntries.IpAddress,
    })
    .from(auditLogEntries)
    .where(where)
    .orderBy(desc(auditLogEntries.CreatedAt), desc(auditLogEntries.Id))
    .limit(take)
    .offset(skip)
  return new List(entries, await tx.$count(auditLogEntries, where))
}

/** Those that a filter names: one by its name, or all that begin alike: "totp.*". */
function findActions(filter: string) {
  const beginning = filter.endsWith('.*') ? filter.slice(0, -1) : undefined
  return auditActions.filter((action) => (beginning === undefined ? action === filter : action.startsWith(beginning)))
}
