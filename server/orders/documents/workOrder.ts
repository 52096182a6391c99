import { DocumentType } from '../../../records/documentSettings'
import type { AccountRequest } from '../../core/requests'
import { besideEachOther, listParagraphs, withSignatures } from '../../documents/blocks'
import type { PrintedDocument } from '../../documents/printedDocument'
import { listDeposits } from '../deposits'
import { listTotals, tablesOfLines } from './lines'
import { findPrintedOrder } from './printedOrder'

export async function describeWorkOrder(request: AccountRequest) {
  const { order, prepareLetterhead, customer, vehicle, executorSide, customerSide, textOf, titleOf } = await findPrintedOrder(request)
  const totals = listTotals(order, await listDeposits(request))
  return async (): Promise<PrintedDocument> => ({
    title: titleOf('Заказ-наряд', order.WorkOrderNumber, order.WorkOrderDate),
    subtitle: order.ReceptionManagerName ? `Мастер-приёмщик: ${order.ReceptionManagerName}` : undefined,
    letterhead: await prepareLetterhead(),
    content: withSignatures(
      [...besideEachOther(customer, vehicle), ...tablesOfLines(order, totals), ...listParagraphs(textOf(DocumentType.WorkOrder), 'note')],
      { sides: [executorSide, customerSide] },
    ),
  })
}
