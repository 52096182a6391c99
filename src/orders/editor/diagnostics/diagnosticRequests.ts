import type { DiagnosticNode } from '../../../../records/catalogues'
import type { DiagnosticSheet } from '../../../../records/orders'
import { accountPath } from '../../../core/accountPath'
import { orderPath } from '../../../core/api'
import { apiClient } from '../../../core/requests'
import { markForTranslation } from '../../../i18n/translate'
import { mergeDiagnosticLines } from './mergeDiagnosticLines'

const sheetPath = (accountId: string, orderId: string) => `${orderPath(accountId, orderId)}/diagnostic`

export const diagnosticRequests = {
  /** The sheet as it is shown: a line for each of the shop's present nodes. */
  async fetch(accountId: string, orderId: string) {
    const [nodes, sheet] = await Promise.all([
      apiClient.get<DiagnosticNode[]>(`${accountPath(accountId)}/auto-service-diagnostic-nodes`),
      apiClient.get<DiagnosticSheet>(sheetPath(accountId, orderId)),
    ])
    const Errors = [...(nodes.Errors ?? []), ...(sheet.Errors ?? [])]
    return { ...sheet, Errors, Content: { Lines: mergeDiagnosticLines(nodes.Content ?? [], sheet.Content?.Lines ?? []) } }
  },
  save: (accountId: string, orderId: string, sheet: DiagnosticSheet) => apiClient.put(sheetPath(accountId, orderId), sheet),
  failureText: markForTranslation('Не удалось загрузить диагностику'),
  /**
   * Nodes that nobody has touched count as in order, and are stored so: for a vehicle without faults, too, and for nodes
   * that are new in the shop's list.
   */
  isNews: ({ Lines }: DiagnosticSheet) => Lines.some((line) => !line.Id),
}
