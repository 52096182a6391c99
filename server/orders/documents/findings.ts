import { defectSeverityLabels, diagnosticStatusLabels } from '../../../records/orders'
import { listDiagnosticNodes } from '../../catalogues/diagnosticNodes'
import type { AccountRequest } from '../../core/requests'
import { besideEachOther, withSignatures } from '../../documents/blocks'
import type { PrintedDocument, Table } from '../../documents/printedDocument'
import { listDefects } from '../defects'
import { showDiagnostics } from '../diagnosticSheet'
import { findPrintedOrder } from './printedOrder'

export async function describeDefectAct(request: AccountRequest) {
  const defects = await listDefects(request)
  return describeFindings(request, 'Акт дефектовки', {
    heads: ['Дефект', 'Важность', 'Рекомендация'],
    rows: defects.map((defect) => [defect.Description, defectSeverityLabels[defect.Severity], defect.RecommendationText ?? '']),
  })
}

export async function describeDiagnosticSheet(request: AccountRequest) {
  const { Lines } = await showDiagnostics(request)
  const found = Lines.map((line) => [line.NodeName, diagnosticStatusLabels[line.Status], line.Comment ?? ''])
  // Without a sheet there is room to fill one in by hand.
  const rows = found.length ? found : (await listDiagnosticNodes(request)).map((node) => [node.Name, '', ''])
  return describeFindings(request, 'Диагностический лист', { heads: ['Узел', 'Состояние', 'Комментарий'], rows })
}

interface Findings {
  heads: [what: string, state: string, remark: string]
  rows: string[][]
}

/** What the shop has found on the vehicle. */
async function describeFindings(request: AccountRequest, name: string, { heads: [what, state, remark], rows }: Findings) {
  const { prepareLetterhead, customer, vehicle, executorSide, customerSide, titleOf } = await findPrintedOrder(request)
  const table: Table = {
    kind: 'table',
    columns: [{ title: '№', signs: 3 }, { title: what, share: 5 }, { title: state, share: 2 }, { title: remark, share: 5 }],
    rows: rows.map((cells, at) => [String(at + 1), ...cells]),
  }
  return async (): Promise<PrintedDocument> => ({
    title: titleOf(`${name} к заказу`, null, null),
    letterhead: await prepareLetterhead(),
    content: withSignatures([...besideEachOther(customer, vehicle), ...(rows.length ? [table] : [])], { sides: [executorSide, customerSide] }),
  })
}
