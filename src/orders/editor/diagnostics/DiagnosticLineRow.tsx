import { DiagnosticStatus, diagnosticStatusLabels } from '../../../../records/orders'
import { translate } from '../../../i18n/translate'
import { withSoftHyphens } from '../../../i18n/withSoftHyphens'
import { TextArea } from '../../../ui/forms/inputs'
import { SegmentedControl } from '../../../ui/forms/SegmentedControl'
import { NamedItem } from '../../../ui/lists/NamedItem'
import type { DiagnosticLine } from './mergeDiagnosticLines'

const diagnosticStatusTones = {
  [DiagnosticStatus.Ok]: { dot: 'bg-success', pressed: 'aria-pressed:bg-success-soft aria-pressed:text-success-ink' },
  [DiagnosticStatus.Attention]: { dot: 'bg-warning', pressed: 'aria-pressed:bg-warning-soft aria-pressed:text-warning-ink' },
  [DiagnosticStatus.Issue]: { dot: 'bg-error', pressed: 'aria-pressed:bg-error-soft aria-pressed:text-error-ink' },
}

interface DiagnosticLineRowProps {
  line: DiagnosticLine
  onStatusChange: (status: DiagnosticStatus) => void
  onCommentChange: (comment: string | null) => void
}

export const DiagnosticLineRow = ({ line, onStatusChange, onCommentChange }: DiagnosticLineRowProps) => (
  <NamedItem name={line.NodeName} className="grid grid-cols-[minmax(0,1fr)] gap-x-4 gap-y-2 border-b border-line p-3 @min-[32em]:grid-cols-[minmax(0,1fr)_auto] @min-[32em]:items-center @min-[50em]:grid-cols-[minmax(0,2fr)_auto_minmax(0,3fr)] @min-[50em]:px-4 @min-[50em]:py-2">
    <p className="font-medium wrap-break-word">{line.NodeName}</p>
    <SegmentedControl
      value={line.Status}
      options={Object.values(DiagnosticStatus).map((value) => ({
        value,
        label: (
          <span className="inline-flex items-center gap-x-1.5 gap-y-1 @max-[23em]:flex-col @max-[23em]:py-1">
            <span aria-hidden className={`size-2 rounded-full ${diagnosticStatusTones[value].dot}`} />
            <span className="@max-[23em]:whitespace-normal">{withSoftHyphens(translate(diagnosticStatusLabels[value]), 6)}</span>
          </span>
        ),
        pressedLook: diagnosticStatusTones[value].pressed,
      }))}
      onChange={onStatusChange}
      className="*:grow @max-[23em]:*:px-0.5"
    />
    <TextArea
      rows={2}
      className="min-h-0 @min-[32em]:col-span-2 @min-[50em]:col-span-1"
      aria-label={translate('Комментарий')}
      placeholder={translate('Комментарий (необязательно)')}
      value={line.Comment ?? ''}
      onChange={({ target }) => onCommentChange(target.value || null)}
    />
  </NamedItem>
)
