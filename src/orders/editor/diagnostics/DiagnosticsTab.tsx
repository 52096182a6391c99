import { type DiagnosticSheet, OrderStatus } from '../../../../records/orders'
import { useAuth } from '../../../core/AuthProvider'
import { translate } from '../../../i18n/translate'
import { useNav } from '../../../shell/NavigationProvider'
import { LinkButton } from '../../../ui/buttons/Button'
import { EmptyState } from '../../../ui/feedback/EmptyState'
import { useOrderPath } from '../../useOrderPath'
import { LoadedSheet } from '../LoadedSheet'
import type { OrderDraft } from '../orderDraft'
import { PdfDownload } from '../PdfDownload'
import type { OrderSheet } from '../useOrderSheet'
import { DiagnosticLineRow } from './DiagnosticLineRow'
import { changeDiagnosticLine, type DiagnosticLine } from './mergeDiagnosticLines'

interface DiagnosticsTabProps {
  order: OrderDraft
  sheet: OrderSheet<DiagnosticSheet>
}

/** Goes through the vehicle node by node. */
export function DiagnosticsTab({ order, sheet }: DiagnosticsTabProps) {
  const { accountId } = useNav()
  const path = `${useOrderPath(order.Id)}/diagnostic-sheet-pdf`
  const { isAccountAdmin, isSuperAdmin } = useAuth()

  return (
    <>
      <LoadedSheet sheet={sheet} className="m-3 sm:m-4">
        {({ Lines }) => (
          <fieldset disabled={order.Status === OrderStatus.Closed} className="min-w-0">
            <DiagnosticLines lines={Lines} onChange={(line, changes) => sheet.change(changeDiagnosticLine(line, changes))} />
          </fieldset>
        )}
      </LoadedSheet>
      <div className="flex flex-wrap items-end gap-2 p-3 sm:p-4">
        <PdfDownload
          path={path}
          fileName={`Диагностический лист ${order.OrderNumber}.pdf`}
          disabled={!sheet.data?.Lines.length}
        >
          {translate('Скачать диагностический лист (PDF)')}
        </PdfDownload>
        {(isAccountAdmin || isSuperAdmin) && (
          <LinkButton variant="ghost" to={`/accounts/${accountId}/diagnostic-nodes`}>
            {translate('Настроить справочник узлов')}
          </LinkButton>
        )}
      </div>
    </>
  )
}

interface DiagnosticLinesProps {
  lines: DiagnosticLine[]
  onChange: (line: DiagnosticLine, changes: Partial<DiagnosticLine>) => void
}

function DiagnosticLines({ lines, onChange }: DiagnosticLinesProps) {
  if (lines.length === 0) {
    return (
      <EmptyState
        title={translate('Справочник узлов пуст')}
        hint={translate('Заполните справочник узлов в настройках, чтобы отмечать состояние узлов автомобиля.')}
      />
    )
  }
  return (
    <ul className="@container">
      {lines.map((line) => (
        <DiagnosticLineRow
          key={line.NodeName}
          line={line}
          onStatusChange={(Status) => onChange(line, { Status })}
          onCommentChange={(Comment) => onChange(line, { Comment })}
        />
      ))}
    </ul>
  )
}
