import { IconCheck } from '@tabler/icons-react'
import { type ReactNode, useContext } from 'react'
import { translate } from '../../i18n/translate'
import { usePassing } from '../usePassing'
import { FormContext } from './FormContext'
import { SubmitButton, type SubmitButtonProps } from './SubmitButton'

/** Ends a form that stays on the page. */
export const SaveBar = (props: SubmitButtonProps) => (
  <div className="save-bar">
    <SavedMark />
    <SubmitButton {...props} />
  </div>
)

/** Says for a moment that the form around it is stored. */
export function SavedMark({ children = translate('Сохранено'), ms }: { children?: ReactNode; ms?: number }) {
  const isSaved = useContext(FormContext)?.isSaved
  return <output className="text-success-ink">{isSaved && <PassingMark ms={ms}>{children}</PassingMark>}</output>
}

function PassingMark({ children, ms }: { children: ReactNode; ms?: number }) {
  const [isShown] = usePassing(true, ms)
  return (
    isShown && (
      <span className="flex items-center gap-1.5">
        <IconCheck size={18} stroke={2} aria-hidden className="shrink-0" />
        {children}
      </span>
    )
  )
}
