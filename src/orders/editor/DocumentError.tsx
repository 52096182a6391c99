import { translate } from '../../i18n/translate'
import { ErrorBox } from '../../ui/feedback/ErrorBox'

interface DocumentErrorProps {
  /** The reasons, one a line. */
  children: string
  className?: string
}

/** Stands beside the button that was to bring the document. */
export const DocumentError = ({ children, className }: DocumentErrorProps) => (
  <ErrorBox className={className}>
    <p className="font-semibold">{translate('Не удалось сформировать документ')}</p>
    {children.split('\n').map((reason) => (
      <p key={reason}>• {reason}</p>
    ))}
  </ErrorBox>
)
