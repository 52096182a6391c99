/*
 * Decides whether a request passes the Turnstile check, and gives the page the site key it needs
 * for showing one. The settings are read on each call, and without both keys the check is off: the
 * config then carries null and every token passes.
 */
import type { CaptchaConfig } from '../../records/identity'
import { callService, contentOf } from '../core/callService'
import { Refusal } from '../core/Refusal'
import { settings } from '../core/settings'

/**
 * One key alone counts as no captcha, so the page never shows a check that passesCaptcha can't
 * verify.
 */
const isSetUp = () => Boolean(settings.turnstileSiteKey && settings.turnstileSecret)

export const showCaptchaConfig = (): CaptchaConfig => ({ SiteKey: isSetUp() ? settings.turnstileSiteKey! : null })

export const captchaRefused = () => new Refusal(400, 'Проверка капчи не пройдена, обновите страницу и попробуйте ещё раз')

/** Without a captcha everybody passes; a token that can't be checked counts as refused. */
export async function passesCaptcha(token: string | null, ip = ''): Promise<boolean> {
  if (!isSetUp()) return true
  if (!token) return false
  const body = new URLSearchParams({ secret: settings.turnstileSecret!, response: token, remoteip: ip })
  try {
    const verdict = contentOf(await callService('Captcha', settings.turnstileVerifyUrl, { body })) as { success?: boolean } | null
    return verdict?.success === true
  } catch {
    // A failed call ends here as a refusal, like a missing token.
    return false
  }
}
