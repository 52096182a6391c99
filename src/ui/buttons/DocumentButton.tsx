import { type ComponentProps, useState } from 'react'
import { Button } from './Button'

interface DocumentButtonProps extends Omit<ComponentProps<typeof Button>, 'onClick' | 'loading' | 'onError'> {
  /** Downloads or prints the document, and returns what went wrong. */
  action: () => Promise<string | null>
  /** Gets what went wrong, or null at the start and after a success. To be shown beside the button. */
  onError: (error: string | null) => void
}

/** Making a document takes the back end a moment: meanwhile the button turns its wheel. */
export function DocumentButton({ action, onError, ...rest }: DocumentButtonProps) {
  const [running, setRunning] = useState(false)

  async function run() {
    setRunning(true)
    onError(null)
    onError(await action())
    setRunning(false)
  }

  return <Button loading={running} onClick={() => void run()} {...rest} />
}
