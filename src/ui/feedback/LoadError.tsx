import { translate } from '../../i18n/translate'
import { Button } from '../buttons/Button'
import { ErrorBox } from './ErrorBox'

interface LoadErrorProps {
  onRetry: () => void
  className?: string
  /** What went wrong. */
  children: string
}

/** Stands in the place of what couldn't be loaded. */
export const LoadError = ({ onRetry, className, children }: LoadErrorProps) => (
  <ErrorBox className={className}>
    <div className="flex flex-wrap items-center gap-x-3 gap-y-2">
      {children}
      <Button size="sm" onClick={onRetry}>
        {translate('Повторить')}
      </Button>
    </div>
  </ErrorBox>
)
