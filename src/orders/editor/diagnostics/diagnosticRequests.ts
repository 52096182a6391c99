import type { DiagnosticNode } from '../../../../records/catalogues'
import type { DiagnosticSheet } from '../../../../records/orders'
import { apiClient } from '../../../core/requests'
import { markForTranslation } from '../../../i18n/translate'
import { mergeDiagnosticLines } from './mergeDiagnosticLines'

export const diagnosticRequests = {
  /** The sheet as it is shown: a line for each of the shop's present nodes. */
  async fetch(orderPath: string, accountPath: string) {
    const [nodes, sheet] = await Promise.all([
      apiClient.get<DiagnosticNode[]>(`${accountPath}/auto-service-diagnostic-nodes`),
      apiClient.get<DiagnosticSheet>(`${orderPath}/diagnostic`),
    ])
    const Errors = [...(nodes.Errors ?? []), ...(sheet.Errors ?? [])]
    return { ...sheet, Errors, Content: { Lines: mergeDiagnosticLines(nodes.Content ?? [], sheet.Content?.Lines ?? []) } }
  },
  save: (orderPath: string, sheet: DiagnosticSheet) => apiClient.put(`${orderPath}/diagnostic`, sheet),
  failureText: markForTranslation('Не удалось загрузить диагностику'),
  /**
   * Nodes that nobody has touched count as in order, and are stored so: for a vehicle without faults, too, and for nodes
   * that are new in the shop's list.
   */
  isNews: ({ Lines }: DiagnosticSheet) => Lines.some((line) => !line.Id),
}
