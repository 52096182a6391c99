import type { CaptchaConfig } from '../../records/identity'
import { Refusal } from '../core/Refusal'
import { settings } from '../core/settings'

const isSetUp = () => Boolean(settings.turnstileSiteKey && settings.turnstileSecret)

export const showCaptchaConfig = (): CaptchaConfig => ({ SiteKey: isSetUp() ? settings.turnstileSiteKey! : null })

export const captchaRefused = () => new Refusal(400, 'Проверка капчи не пройдена, обновите страницу и попробуйте ещё раз')

/** Without a captcha everybody passes; a token that can't be checked counts as refused. */
export async function passesCaptcha(token: string | null, ip: string): Promise<boolean> {
  if (!isSetUp()) return true
  if (!token) return false
  try {
    const reply = await fetch(settings.turnstileVerifyUrl, {
      method: 'POST',
      body: new URLSearchParams({ secret: settings.turnstileSecret!, response: token, remoteip: ip }),
      signal: AbortSignal.timeout(15_000),
    })
    const verdict = (await reply.json()) as { success?: boolean }
    return verdict.success === true
  } catch (error) {
    console.warn(`The captcha service gave no answer: ${(error as Error).message}`)
    return false
  }
}
