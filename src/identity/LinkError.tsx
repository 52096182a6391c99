import type { ApiResponse } from '../../records/api'
import { ErrorBox } from '../ui/feedback/ErrorBox'
import { LoadError } from '../ui/feedback/LoadError'

interface LinkErrorProps {
  reply: ApiResponse
  askAgain: () => void
  children: string
}

/** Why the link in a letter has led to nothing. Another try helps only against a lost connection. */
export function LinkError({ reply, askAgain, children }: LinkErrorProps) {
  const isOutOfReach = reply.Status === 0
  return isOutOfReach ? <LoadError onRetry={askAgain}>{children}</LoadError> : <ErrorBox>{children}</ErrorBox>
}
