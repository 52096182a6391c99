import { and, eq, gt, isNull, lt, or, sql } from 'drizzle-orm'
import { totpCode, type TotpSetup, type TotpStatus } from '../../records/identity'
import { judgeOwnGuess, WrongGuess } from '../core/attempts'
import type { Queries } from '../core/database'
import { decrypt, encrypt } from '../core/encryption'
import { readBody } from '../core/readBody'
import { Refusal } from '../core/Refusal'
import type { UserRequest } from '../core/requests'
import { users } from '../tables/admin'
import { lockUser } from './credentials'
import { findTotpStep, makeTotpKey } from './totp'

type User = Pick<typeof users.$inferSelect, 'Id' | 'TotpKey'>

/** Also for whoever types a wrong code then: it counts, or codes could be tried out here. */
const alreadyOn = () => new WrongGuess(409, 'Второй фактор уже включён — сначала отключите его')

export async function showSecondFactor({ tx, caller }: UserRequest): Promise<TotpStatus> {
  const [user] = await tx.select().from(users).where(eq(users.Id, caller.userId))
  const EnabledAt = user?.TotpEnabledAt ?? null
  return { Enabled: EnabledAt !== null, EnabledAt }
}

/** Makes a key for the user's app. The second factor is on once he has typed the first code from it. */
export async function setUpSecondFactor({ tx, caller }: UserRequest): Promise<TotpSetup> {
  const key = makeTotpKey()
  const stored = await tx
    .update(users)
    .set({ TotpKey: encrypt(key) })
    .where(and(eq(users.Id, caller.userId), isNull(users.TotpEnabledAt)))
    .returning({ Id: users.Id })
  if (!stored.length) throw alreadyOn()
  return { Secret: key, Uri: `otpauth://totp/Korvalis:${encodeURIComponent(caller.email)}?secret=${key}&issuer=Korvalis` }
}

export async function enableSecondFactor({ caller, body, actor }: UserRequest) {
  const { Code } = readBody(totpCode, body)
  await judgeOwnGuess(caller.userId, async (tx) => {
    const user = await lockUser(tx, caller.userId)
    // Whoever has lost the first reply types a code again.
    if (user?.TotpEnabledAt) return isCodeOf(user, Code) ? undefined : alreadyOn()
    if (!user?.TotpKey) throw new Refusal(400, 'Сначала получите ключ для приложения')
    if (!isCodeOf(user, Code)) return new WrongGuess(400, 'Неверный код — проверьте ключ в приложении и время на телефоне')
    await tx.update(users).set({ TotpEnabledAt: sql`now()` }).where(eq(users.Id, user.Id))
    actor.auditAction = 'totp.enable'
  })
}

export async function disableSecondFactor({ caller, body, actor }: UserRequest) {
  const { Code } = readBody(totpCode, body)
  await judgeOwnGuess(caller.userId, async (tx) => {
    const user = await lockUser(tx, caller.userId)
    if (!user?.TotpEnabledAt) return
    if (!isCodeOf(user, Code)) return new WrongGuess(400, 'Неверный код')
    await tx.update(users).set({ TotpKey: null, TotpEnabledAt: null, TotpLastStep: null }).where(eq(users.Id, user.Id))
    actor.auditAction = 'totp.disable'
  })
}

/** Further ahead of a good code than a step either way allows, a spent one comes from a time when the service's clock was wrong. */
const MOST_STEPS_AHEAD = 2

/** Whether a code signs its user in. Each does so only once: somebody may have watched him type it. */
export async function spendCode(tx: Queries, user: User, code: string) {
  const step = stepOf(user, code)
  if (step === undefined) return false
  const used = await tx
    .update(users)
    .set({ TotpLastStep: step })
    .where(and(eq(users.Id, user.Id), or(isNull(users.TotpLastStep), lt(users.TotpLastStep, step), gt(users.TotpLastStep, step + MOST_STEPS_AHEAD))))
    .returning({ Id: users.Id })
  return used.length === 1
}

const isCodeOf = (user: User, code: string) => stepOf(user, code) !== undefined
const stepOf = ({ TotpKey }: User, code: string) => (TotpKey ? findTotpStep(decrypt(TotpKey), code) : undefined)
