import { DocumentType } from '../../../records/documentSettings'
import type { AccountRequest } from '../../core/requests'
import { besideEachOther, noteWithSignatures } from '../../documents/blocks'
import type { PrintedDocument } from '../../documents/printedDocument'
import { listTotals, tableOfAllLines } from './lines'
import { readPrintedOrder } from './printedOrder'

export async function describeCompletionAct(request: AccountRequest): Promise<PrintedDocument> {
  const { order, letterhead, customer, vehicle, executorSide, customerSide, textOf, titleOf } = await readPrintedOrder(request)
  return {
    title: titleOf('Акт выполненных работ', order.CompletionActNumber, order.CompletionActDate),
    letterhead,
    content: [
      ...besideEachOther(customer, vehicle),
      tableOfAllLines(order, listTotals(order)),
      ...noteWithSignatures(textOf(DocumentType.CompletionAct), executorSide, customerSide),
    ],
  }
}
