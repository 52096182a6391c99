import { desc, eq, sql } from 'drizzle-orm'
import { DEMO_REQUEST_FIELD_LENGTH, DEMO_REQUEST_TASK_LENGTH, type DemoRequest, demoRequestBays, demoRequestBody } from '../../records/operator'
import { anybody } from '../core/access'
import { maskIp } from '../core/addresses'
import { limited } from '../core/attempts'
import type { Queries } from '../core/database'
import { readList } from '../core/lists'
import { readBody } from '../core/readBody'
import { malformed, Refusal, refuseTooLong } from '../core/Refusal'
import type { ApiRequest } from '../core/requests'
import { messageChat } from '../notices/notices'
import { isId } from '../tables/ids'
import { demoRequests } from '../tables/operator'

/** Anybody on the public site; a limit keeps him from sending requests without end. */
export const prospect = limited(anybody, { kind: 'demo request', attempts: 10, minutes: 10 }, ({ network }) => network)

/** A phone is best, but any word of the visitor is better than none. */
export async function addDemoRequest({ tx, body, ip, afterCommit }: ApiRequest) {
  const { Bays, Task, ...fields } = readBody(demoRequestBody, body)
  const texts = Object.values(fields)
  if (!Task && !texts.some(Boolean)) throw new Refusal(400, 'Укажите корректный телефон')
  refuseTooLong(Task ?? '', DEMO_REQUEST_TASK_LENGTH)
  for (const text of texts) refuseTooLong(text ?? '', DEMO_REQUEST_FIELD_LENGTH)

  const [added] = await tx
    .insert(demoRequests)
    .values({ ...fields, Task, Bays: demoRequestBays.find((bays) => bays === Bays), IpMasked: maskIp(ip) })
    .returning({ Number: demoRequests.Number })
  messageChat({ afterCommit }, null, `Новая заявка на демо №${added!.Number}`)
}

/** Strangers can send so many long ones that no reply would hold them all. */
const MOST_LISTED = 5000

/** Newest first. Older ones appear again once those are erased. */
export const listDemoRequests = ({ tx }: ApiRequest): Promise<DemoRequest[]> =>
  readList(tx.select().from(demoRequests).orderBy(desc(demoRequests.CreatedAt), desc(demoRequests.Id)), { skip: 0, take: MOST_LISTED })

/** Marks it as processed, or as new again. Marked twice, it keeps the time of the first. */
export async function processDemoRequest({ tx, params, query }: ApiRequest): Promise<DemoRequest> {
  const { Id } = await findDemoRequest(tx, params.requestId)
  if (query.value !== 'true' && query.value !== 'false') throw malformed()
  const ProcessedAt = query.value === 'true' ? sql`coalesce(${demoRequests.ProcessedAt}, now())` : null
  const [changed] = await tx.update(demoRequests).set({ ProcessedAt }).where(eq(demoRequests.Id, Id)).returning()
  return changed!
}

export async function deleteDemoRequest({ tx, params }: ApiRequest) {
  const { Id } = await findDemoRequest(tx, params.requestId)
  await tx.delete(demoRequests).where(eq(demoRequests.Id, Id))
}

async function findDemoRequest(tx: Queries, requestId: string | undefined) {
  const [request] = isId(requestId) ? await tx.select().from(demoRequests).where(eq(demoRequests.Id, requestId)).for('update') : []
  if (!request) throw new Refusal(404, `Заявка ${requestId} не найдена`)
  return request
}
