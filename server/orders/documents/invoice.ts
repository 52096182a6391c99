import { DocumentType } from '../../../records/documentSettings'
import type { AccountRequest } from '../../core/requests'
import { besideEachOther, listParagraphs, withSignatures } from '../../documents/blocks'
import type { PrintedDocument } from '../../documents/printedDocument'
import { listDeposits } from '../deposits'
import { listTotals, tableOfAllLines } from './lines'
import { describePayee, listClientRequisites } from './parties'
import { findPrintedOrder } from './printedOrder'

export async function describeInvoice(request: AccountRequest) {
  const { order, shop, prepareLetterhead, executorSide, textOf, titleOf } = await findPrintedOrder(request)
  const totals = listTotals(order, await listDeposits(request))
  return async (): Promise<PrintedDocument> => ({
    title: titleOf('Счёт на оплату', order.InvoiceNumber, order.InvoiceDate),
    letterhead: await prepareLetterhead(),
    content: withSignatures(
      [
        ...besideEachOther(describePayee(shop), { title: 'Плательщик', ...listClientRequisites(order.Client) }),
        tableOfAllLines(order, totals),
        ...listParagraphs(textOf(DocumentType.Invoice), 'note'),
      ],
      { sides: [executorSide] },
    ),
  })
}
