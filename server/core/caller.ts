import { createSigner, createVerifier, TokenError } from 'fast-jwt'
import type { UserRoleName } from '../../records/identity'
import { type AccessRight, type ModuleId, modulesNeededBy } from '../../records/modules'
import { pool } from './database'
import { Refusal } from './Refusal'
import { settings } from './settings'

/** Who is asking, as the database knows him at this moment. */
export interface Caller {
  userId: string
  email: string
  firstName: string
  lastName: string
  role: UserRoleName
  /** Null for a super-administrator. */
  accountId: string | null
  accountName: string | null
  accountLanguage: string | null
  accessRights: AccessRight[]
  /** The sub-modules that are on for the account. */
  modules: ModuleId[]
  sessionId: string
  /** The super-administrator who works as this user. */
  operator: { userId: string; email: string } | null
}

/** Whom an access token stands for. While an operator works as a user, the session is the operator's. */
interface TokenSubject {
  user: string
  session: string
  operator?: string
}

interface TokenContent extends TokenSubject {
  exp: number
}

export function signAccessToken(token: TokenSubject) {
  const minutes = token.operator ? Math.min(60, settings.accessTokenMinutes) : settings.accessTokenMinutes
  return createSigner({ key: secret(), expiresIn: minutes * 60_000 })(token)
}

let verifier: ((token: string) => TokenContent) | undefined

function readToken(token: string): TokenContent | undefined {
  verifier ??= createVerifier({ key: secret(), algorithms: ['HS256'], ignoreExpiration: true, cache: 5000 })
  try {
    return verifier(token)
  } catch (error) {
    if (error instanceof TokenError) return undefined
    throw error
  }
}

function secret() {
  if (!settings.jwtSecret) throw new Error('The key that signs tokens is not set')
  return settings.jwtSecret
}

interface CallerRow {
  Email: string
  FirstName: string
  LastName: string
  Role: UserRoleName
  IsActive: boolean
  AccountId: string | null
  AccountName: string | null
  AccountLanguage: string | null
  AccountIsOpen: boolean | null
  AccessRights: AccessRight[]
  Modules: ModuleId[]
  SessionUserId: string | null
  SessionTokenHash: string | null
  IsSessionStale: boolean | null
  OperatorEmail: string | null
}

/** How long a session lives after its last use, as SQL on "UserSession". */
export const SESSION_LIFETIME = `case when "IsRemembered" then interval '30 days' else interval '24 hours' end`

/** One round trip for everything that decides about a request. */
const callerQuery = {
  name: 'caller',
  text: `
    select u."Email", u."FirstName", u."LastName", u."Role", u."IsActive", u."AccountId",
      a."Name" as "AccountName", a."Language" as "AccountLanguage", a."IsActive" and not a."IsArchived" as "AccountIsOpen",
      array(select distinct unnest(r."AccessRights") from "UserAccountRole" held
        join "AccountRole" r on r."Id" = held."RoleId" where held."UserId" = u."Id") as "AccessRights",
      array(select m."Module"::int from "AccountModule" m
        where m."AccountId" = u."AccountId" and not m."IsSwitchedOff") as "Modules",
      s."UserId" as "SessionUserId", s."TokenHash" as "SessionTokenHash",
      s."LastUsedAt" < now() - interval '1 minute' as "IsSessionStale",
      o."Email" as "OperatorEmail"
    from "User" u
    left join "Account" a on a."Id" = u."AccountId"
    left join "UserSession" s on s."Id" = $2
      and s."LastUsedAt" > now() - ${SESSION_LIFETIME}
    left join "User" o on o."Id" = $3 and o."IsActive" and o."Role" = 'SuperAdmin'
    where u."Id" = $1`,
}

export const sessionEnded = () => new Refusal(401, 'Сессия завершена, войдите заново')

/**
 * Reads the caller from the token of a request. A token past its time still counts beside the cookie of the
 * same session: the client doesn't renew it for requests that concern the sign-in itself.
 */
export async function findCaller(token: string | undefined, cookieHash?: string): Promise<Caller> {
  const content = token ? readToken(token) : undefined
  if (!content) throw sessionEnded()
  const isExpired = content.exp * 1000 <= Date.now()
  if (isExpired && (!cookieHash || content.operator)) throw sessionEnded()

  const row = await findRow(content)
  if (!row?.IsActive) throw new Refusal(401, 'Пользователь деактивирован')
  if (row.AccountIsOpen === false && !content.operator) throw new Refusal(401, 'Аккаунт автосервиса отключён')
  if (row.SessionUserId !== (content.operator ?? content.user) || (content.operator && !row.OperatorEmail)) {
    throw new Refusal(401, 'Сессия отозвана')
  }
  if (isExpired && row.SessionTokenHash !== cookieHash) throw sessionEnded()
  if (row.IsSessionStale) noteUse(content.session)
  return callerOf(content, row)
}

/** The user as he stands now; whoever asks has found out whether he may work. */
export async function readCaller(subject: TokenSubject): Promise<Caller> {
  const row = await findRow(subject)
  if (!row) throw sessionEnded()
  return callerOf(subject, row)
}

async function findRow({ user, session, operator }: TokenSubject) {
  const { rows } = await pool.query<CallerRow>({ ...callerQuery, values: [user, session, operator ?? null] })
  return rows[0]
}

function callerOf(subject: TokenSubject, row: CallerRow): Caller {
  return {
    userId: subject.user,
    email: row.Email,
    firstName: row.FirstName,
    lastName: row.LastName,
    role: row.Role,
    accountId: row.AccountId,
    accountName: row.AccountName,
    accountLanguage: row.AccountLanguage,
    accessRights: row.AccessRights,
    modules: modulesThatWork(row.Modules),
    sessionId: subject.session,
    operator: subject.operator && row.OperatorEmail ? { userId: subject.operator, email: row.OperatorEmail } : null,
  }
}

/** Of the sub-modules that are switched on, those whose needs are on too. */
export function modulesThatWork(switchedOn: ModuleId[]): ModuleId[] {
  const works = (module: ModuleId): boolean => switchedOn.includes(module) && modulesNeededBy(module).every(works)
  return switchedOn.filter(works).sort((a, b) => a - b)
}

export const isAdministrator = (caller: Caller) => caller.role !== 'Employee'
export const hasRight = (caller: Caller, right: AccessRight) => isAdministrator(caller) || caller.accessRights.includes(right)

/** First and last name, else the e-mail. */
export const displayName = (person: { firstName: string; lastName: string; email: string }) =>
  [person.firstName, person.lastName].filter(Boolean).join(' ') || person.email

/** Written beside the request: a busy session would otherwise pay for it each minute. */
function noteUse(sessionId: string) {
  pool
    .query(`update "UserSession" set "LastUsedAt" = now() where "Id" = $1 and "LastUsedAt" < now() - interval '1 minute'`, [sessionId])
    .catch((error: Error) => console.warn(`The session's last use was not stored: ${error.message}`))
}
