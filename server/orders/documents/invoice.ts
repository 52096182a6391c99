import { DocumentType } from '../../../records/documentSettings'
import type { AccountRequest } from '../../core/requests'
import { besideEachOther, noteWithSignatures } from '../../documents/blocks'
import type { PrintedDocument } from '../../documents/printedDocument'
import { listDeposits } from '../deposits'
import { listTotals, tableOfAllLines } from './lines'
import { describePayee, listClientRequisites } from './parties'
import { readPrintedOrder } from './printedOrder'

export async function describeInvoice(request: AccountRequest): Promise<PrintedDocument> {
  const { order, shop, letterhead, executorSide, textOf, titleOf } = await readPrintedOrder(request)
  return {
    title: titleOf('Счёт на оплату', order.InvoiceNumber, order.InvoiceDate),
    letterhead,
    content: [
      ...besideEachOther(describePayee(shop), { title: 'Плательщик', ...listClientRequisites(order.Client) }),
      tableOfAllLines(order, listTotals(order, await listDeposits(request))),
      ...noteWithSignatures(textOf(DocumentType.Invoice), executorSide),
    ],
  }
}
