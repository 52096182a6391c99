import type { ComponentProps } from 'react'
import { translate } from '../i18n/translate'
import { Button } from '../ui/buttons/Button'
import type { useConfirmationResend } from './useConfirmationResend'

interface ResendButtonProps extends Pick<ComponentProps<typeof Button>, 'variant' | 'size' | 'block' | 'className'> {
  confirmation: ReturnType<typeof useConfirmationResend>
  label: string
  /** Its text until another letter may be sent. */
  pauseLabel: string
}

export function ResendButton({ confirmation, label, pauseLabel, ...look }: ResendButtonProps) {
  const { resend, canSend, sending, secondsLeft } = confirmation
  const restingLabel = secondsLeft > 0 ? pauseLabel : label
  return (
    // Really disabled, it would lose the focus.
    <Button aria-disabled={!canSend} loading={sending} busyLabel={translate('Отправка…')} onClick={() => void resend()} {...look}>
      {restingLabel}
    </Button>
  )
}
