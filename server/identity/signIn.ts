import { eq, sql } from 'drizzle-orm'
import { loginRequest, type UserProfile } from '../../records/identity'
import { forgetFailures, judgeGuess, MOST_FAILURES, WrongGuess } from '../core/attempts'
import { findCallerOf } from '../core/caller'
import { db } from '../core/database'
import { isPassword } from '../core/passwords'
import { readBody } from '../core/readBody'
import { Refusal } from '../core/Refusal'
import type { ApiRequest, UserRequest } from '../core/requests'
import { users } from '../tables/admin'
import { isId } from '../tables/ids'
import { captchaRefused, passesCaptcha } from './captcha'
import { emailKey, FailedSignIn, findUserByEmail, lockUser } from './credentials'
import { spendCode } from './secondFactor'
import { isNetworkOf, profileOf, startSession } from './sessions'

const FAILURES_BEFORE_CAPTCHA = 3

/** In "TOTP_REQUIRED|…" the word before the bar tells the sign-in page what to ask for next. */
export async function signIn(request: ApiRequest): Promise<UserProfile> {
  const { Email, Password, RememberMe, CaptchaToken, TotpCode } = readBody(loginRequest, request.body)
  const known = await findUserByEmail(db, Email)
  const key = emailKey(Email, known)
  const [isRight, isHuman, isAtKnownAddress] = await Promise.all([
    isPassword(Password, known?.PasswordHash, request.network),
    passesCaptcha(CaptchaToken, request.ip),
    known && isNetworkOf(known.Id, request.network),
  ])

  const subject = await judgeGuess(isAtKnownAddress ? FailedSignIn.atKnownAddress : FailedSignIn.elsewhere, key, async (tx, failures) => {
    if (failures >= MOST_FAILURES) {
      throw new Refusal(429, 'TOO_MANY_ATTEMPTS|Слишком много неудачных попыток входа. Попробуйте через 15 минут или восстановите пароль')
    }
    if (failures >= FAILURES_BEFORE_CAPTCHA && !isHuman) {
      throw CaptchaToken ? captchaRefused() : new Refusal(403, 'CAPTCHA_REQUIRED|Было несколько неудачных попыток — подтвердите, что вы не робот, и войдите снова')
    }
    const user = known && isRight ? await lockUser(tx, known.Id, known.PasswordHash) : undefined
    if (!user) return new WrongGuess(401, 'Неверный email или пароль')
    if (!user.IsEmailConfirmed) throw new Refusal(403, 'EMAIL_NOT_CONFIRMED|Email не подтверждён. Перейдите по ссылке из письма или запросите его повторно')
    if (!user.IsActive) throw new Refusal(403, 'Аккаунт деактивирован')
    if (user.isAccountOff) throw new Refusal(403, 'Аккаунт автосервиса отключён. Обратитесь в поддержку')
    if (user.TotpEnabledAt) {
      if (!TotpCode) throw new Refusal(401, 'TOTP_REQUIRED|Введите код из приложения-аутентификатора')
      if (!(await spendCode(tx, user, TotpCode))) return new WrongGuess(401, 'TOTP_REQUIRED|Неверный код, проверьте время на телефоне и попробуйте ещё раз')
    }
    await tx.update(users).set({ LastLoginAt: sql`now()`, Language: request.language }).where(eq(users.Id, user.Id))
    await forgetFailures(tx, Object.values(FailedSignIn), key)
    return startSession(tx, request, user.Id, RememberMe ?? true)
  })

  const caller = await findCallerOf(subject)
  request.actor.caller = caller
  if (caller.role === 'SuperAdmin') request.actor.auditAction = 'superadmin.login'
  return profileOf(caller)
}

/** Lets the operator work as a user, also in an account that is switched off. */
export async function impersonate({ tx, caller, params, actor }: UserRequest): Promise<UserProfile> {
  const { userId } = params
  const [user] = isId(userId) ? await tx.select().from(users).where(eq(users.Id, userId)) : []
  if (!user) throw new Refusal(404, 'Пользователь не найден')
  if (!user.IsActive) throw new Refusal(409, 'Пользователь деактивирован')
  if (!user.IsEmailConfirmed) throw new Refusal(409, 'Пользователь не подтвердил e-mail при регистрации')
  if (user.Role === 'SuperAdmin') throw new Refusal(403, 'Входить под суперадминистратором нельзя')

  const target = await findCallerOf({ user: user.Id, session: caller.sessionId, operator: caller.userId })
  actor.target = target
  actor.auditAction = 'impersonation.start'
  return profileOf(target)
}
