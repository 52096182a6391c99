import { eq } from 'drizzle-orm'
import { diagnosticBody, type DiagnosticSheet } from '../../records/orders'
import type { Queries } from '../core/database'
import { insertRows } from '../core/insertRows'
import { readBody } from '../core/readBody'
import type { AccountRequest } from '../core/requests'
import { keepIds } from '../tables/ids'
import { diagnosticLines } from '../tables/orders'
import { findOrder, findOrderForChange } from './findOrder'

export async function showDiagnostics({ tx, accountId, params }: AccountRequest) {
  const order = await findOrder(tx, accountId, params.orderId)
  return findSheet(tx, order.Id)
}

/** Replaces the whole sheet. */
export async function changeDiagnostics({ tx, accountId, params, body }: AccountRequest) {
  const order = await findOrderForChange(tx, accountId, params.orderId)
  const { Lines } = readBody(diagnosticBody, body)

  const replaced = await tx.delete(diagnosticLines).where(eq(diagnosticLines.OrderId, order.Id)).returning({ Id: diagnosticLines.Id })
  await insertRows(tx, diagnosticLines, keepIds(Lines, replaced).map((line) => ({ ...line, OrderId: order.Id })))
  return findSheet(tx, order.Id)
}

async function findSheet(tx: Queries, orderId: string): Promise<DiagnosticSheet> {
  const Lines = await tx
    .select({
      Id: diagnosticLines.Id,
      NodeName: diagnosticLines.NodeName,
      Status: diagnosticLines.Status,
      Comment: diagnosticLines.Comment,
      SortOrder: diagnosticLines.SortOrder,
    })
    .from(diagnosticLines)
    .where(eq(diagnosticLines.OrderId, orderId))
    .orderBy(diagnosticLines.SortOrder, diagnosticLines.Id)
  return { Lines }
}
