import { useState } from 'react'
import { outcomeOf } from '../../core/outcomeOf'
import { apiClient } from '../../core/requests'
import { Button } from '../../ui/buttons/Button'
import { Notice } from '../../ui/feedback/Notice'

interface TryOutButtonProps<Answer> {
  path: string
  busyLabel: string
  failureText: string
  /** For a success that shows nothing by itself. */
  successText?: string
  onAnswer?: (answer: Answer) => void
  children: string
}

/** Has the back end try out a channel, and says below how that went. */
export function TryOutButton<Answer>({ path, busyLabel, failureText, successText = '', onAnswer, children }: TryOutButtonProps<Answer>) {
  const [isBusy, setIsBusy] = useState(false)
  const [result, setResult] = useState<{ path: string; tone: 'success' | 'error'; text: string } | null>(null)

  async function tryOut() {
    setIsBusy(true)
    setResult(null)
    const { content, error } = await outcomeOf(apiClient.post<Answer>(path, null), failureText)
    setIsBusy(false)
    setResult(error ? { path, tone: 'error', text: error } : { path, tone: 'success', text: successText })
    if (content !== null) onAnswer?.(content)
  }

  return (
    <div className="flex flex-col items-start gap-3">
      <Button size="sm" loading={isBusy} busyLabel={busyLabel} onClick={() => void tryOut()}>
        {children}
      </Button>
      {/* The result belongs to the pressed button; by now this may be another one. */}
      {result?.path === path && result.text && <Notice tone={result.tone}>{result.text}</Notice>}
    </div>
  )
}
