import { useEffect, useEffectEvent, useRef, useState } from 'react'
import type { CaptchaConfig } from '../../records/identity'
import { apiClient } from '../core/requests'
import { translate } from '../i18n/translate'
import { Button } from '../ui/buttons/Button'
import { ErrorBox } from '../ui/feedback/ErrorBox'

interface CaptchaWidgetProps {
  /** Gets the token of a solved challenge, and "" once the token has expired or the challenge has failed. */
  onToken: (token: string) => void
  /** Called when the back end works without a captcha. */
  onUnavailable: () => void
}

/** Asks the visitor to prove that he is no robot. */
export function CaptchaWidget({ onToken, onUnavailable }: CaptchaWidgetProps) {
  const [state, setState] = useState<'asking' | 'shown' | 'failed'>('asking')
  const hasFailed = state === 'failed'
  const frame = useRef<HTMLDivElement>(null)
  const reportToken = useEffectEvent(onToken)
  const reportUnavailable = useEffectEvent(onUnavailable)

  useEffect(() => {
    if (hasFailed) return
    let ended = false
    let removeChallenge = () => {}

    async function showChallenge() {
      const config = await apiClient.get<CaptchaConfig>('api/auth/captcha-config')
      if (ended) return
      const siteKey = config.Content?.SiteKey
      if (!siteKey) {
        reportUnavailable()
        return
      }
      setState('shown')
      const captcha = await loadCaptchaService()
      if (ended || !frame.current) return
      const challengeId = captcha.render(frame.current, {
        sitekey: siteKey,
        theme: 'light',
        size: 'flexible',
        callback: (token) => reportToken(token),
        'expired-callback': () => reportToken(''),
        'error-callback': () => reportToken(''),
      })
      removeChallenge = () => captcha.remove(challengeId)
    }

    showChallenge().catch(() => {
      if (!ended) setState('failed')
    })
    return () => {
      ended = true
      removeChallenge()
    }
  }, [hasFailed])

  if (hasFailed) {
    return (
      <ErrorBox>
        <p>{translate('Нет связи с сервером. Проверьте интернет и попробуйте ещё раз.')}</p>
        <Button size="sm" className="mt-2" onClick={() => setState('asking')}>
          {translate('Повторить')}
        </Button>
      </ErrorBox>
    )
  }
  return <div ref={frame} className={state === 'shown' ? 'min-h-[65px]' : 'empty:hidden'} />
}

interface CaptchaService {
  render: (frame: HTMLElement, options: CaptchaOptions) => string
  remove: (challengeId: string) => void
}

interface CaptchaOptions {
  sitekey: string
  theme: 'light'
  size: 'flexible'
  callback: (token: string) => void
  'expired-callback': () => void
  'error-callback': () => void
}

declare global {
  interface Window {
    turnstile?: CaptchaService
  }
}

const scriptId = 'cf-turnstile-script'
const scriptAddress = 'https://challenges.cloudflare.com/turnstile/v0/api.js?render=explicit'

/** All captchas of a page share one script. One that can't be used is taken away, so that the next try loads it anew. */
function loadCaptchaService(): Promise<CaptchaService> {
  if (window.turnstile) return Promise.resolve(window.turnstile)
  const script = document.getElementById(scriptId) ?? addCaptchaScript()
  return new Promise((resolve, reject) => {
    const settle = () => {
      if (window.turnstile) return resolve(window.turnstile)
      script.remove()
      reject(new Error('The captcha service is out of reach'))
    }
    script.addEventListener('load', settle)
    script.addEventListener('error', settle)
  })
}

function addCaptchaScript(): HTMLScriptElement {
  const script = document.createElement('script')
  script.id = scriptId
  script.src = scriptAddress
  script.async = true
  document.head.append(script)
  return script
}
