import { and, eq } from 'drizzle-orm'
import type { ClientSource } from '../../records/clients'
import type { Queries } from '../core/database'
import { Refusal } from '../core/Refusal'
import type { AccountRequest } from '../core/requests'
import { clientSources } from '../tables/clients'
import { isId } from '../tables/ids'

export const listSources = ({ tx, accountId }: AccountRequest): Promise<ClientSource[]> =>
  tx
    .select({ Id: clientSources.Id, Name: clientSources.Name, IsActive: clientSources.IsActive })
    .from(clientSources)
    .where(eq(clientSources.AccountId, accountId))
    .orderBy(clientSources.Name, clientSources.Id)

/** An inactive source is no reason to refuse: the clients who have it keep it. */
export async function refuseUnknownSource(tx: Queries, accountId: string, sourceId: string) {
  const isKnown = isId(sourceId) && (await tx.$count(clientSources, and(eq(clientSources.Id, sourceId), eq(clientSources.AccountId, accountId))))
  if (!isKnown) throw new Refusal(404, `Источник ${sourceId} не найден`)
}
