import { useEffect, useState } from 'react'
import { resendConfirmation } from '../core/api'
import { translate } from '../i18n/translate'
import { announce } from '../ui/announce'

const pauseSeconds = 60

/** Sends the letter with the confirmation link again, at most once a minute. */
export function useConfirmationResend(email: string) {
  const [sending, setSending] = useState(false)
  const [secondsLeft, setSecondsLeft] = useState(0)
  const [result, setResult] = useState('')
  const canSend = email !== '' && !sending && secondsLeft === 0

  useEffect(() => {
    if (secondsLeft === 0) return
    const timer = setTimeout(() => setSecondsLeft(secondsLeft - 1), 1000)
    return () => clearTimeout(timer)
  }, [secondsLeft])

  async function resend() {
    if (!canSend) return
    setSending(true)
    setResult('')
    const sent = await resendConfirmation(email).then(
      (reply) => !reply.Errors?.length,
      () => false,
    )
    setSending(false)
    if (sent) setSecondsLeft(pauseSeconds)
    const text = sent ? translate('Письмо отправлено — проверьте почту и папку «Спам»') : translate('Не удалось отправить письмо, попробуйте позже')
    setResult(text)
    announce(text)
  }

  return { resend, canSend, sending, secondsLeft, result, clearResult: () => setResult('') }
}
