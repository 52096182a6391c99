import { DocumentType } from '../../../records/documentSettings'
import type { AccountRequest } from '../../core/requests'
import { besideEachOther, listParagraphs, withSignatures } from '../../documents/blocks'
import type { PrintedDocument } from '../../documents/printedDocument'
import { listTotals, tableOfAllLines } from './lines'
import { findPrintedOrder } from './printedOrder'

export async function describeCompletionAct(request: AccountRequest) {
  const { order, prepareLetterhead, customer, vehicle, executorSide, customerSide, textOf, titleOf } = await findPrintedOrder(request)
  return async (): Promise<PrintedDocument> => ({
    title: titleOf('Акт выполненных работ', order.CompletionActNumber, order.CompletionActDate),
    letterhead: await prepareLetterhead(),
    content: withSignatures(
      [...besideEachOther(customer, vehicle), tableOfAllLines(order, listTotals(order)), ...listParagraphs(textOf(DocumentType.CompletionAct), 'note')],
      { sides: [executorSide, customerSide] },
    ),
  })
}
