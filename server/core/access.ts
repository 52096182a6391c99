import { eq } from 'drizzle-orm'
import { type AccessRight, accessRightOf, type ModuleId } from '../../records/modules'
import { isId } from '../tables/ids'
import { accounts } from '../tables/operator'
import { type Caller, findCaller, hasRight, isAdministrator } from './caller'
import { db } from './database'
import { Refusal } from './Refusal'
import type { AccountRequest, ApiRequest, UserRequest } from './requests'

/** Who may ask. Turns a request into one that knows its caller and account, or refuses it. */
export interface Access<Request extends ApiRequest> {
  admit(request: ApiRequest): Promise<Request>
  /** The request is about one account's data. */
  readonly isOfAccount: boolean
  /** Lets everybody in, and so takes small bodies only. */
  readonly isForStrangers?: boolean
}

/** No sign-in needed. */
export const anybody: Access<ApiRequest> = {
  isOfAccount: false,
  isForStrangers: true,
  async admit(request) {
    // Nobody looks whether a token still counts: whoever was dismissed would take his former colleagues' turns.
    request.asker = request.reply.request.asker = request.network
    return request
  },
}

/** Everybody who is signed in. */
export const user: Access<UserRequest> = { isOfAccount: false, admit: withCaller }

/** The same, but for what an operator who works as the user must not reach: his password, his sessions. */
export const userInPerson: Access<UserRequest> = { isOfAccount: false, admit: withCallerInPerson }

/** The super-administrator, with his own token. */
export const operator: Access<UserRequest> = { isOfAccount: false, admit: async (request) => refuseOthers(await withCaller(request)) }

/** The same, with a refusal that says so when he only works as a user at the moment. */
export const operatorInPerson: Access<UserRequest> = { isOfAccount: false, admit: async (request) => refuseOthers(await withCallerInPerson(request)) }

/** Every user of the account, whatever the rights. */
export const account: Access<AccountRequest> = { isOfAccount: true, admit: withAccount }

/**
 * The administrators of the account to which the path's record belongs. The operator has no account of his own: for him it
 * is looked up.
 */
export const administratorOf = (findAccountId: (request: ApiRequest) => Promise<string>): Access<AccountRequest> => ({
  isOfAccount: true,
  async admit(request) {
    const known = await withAccount(request, findAccountId)
    refuseEmployee(known.caller)
    return known
  },
})

/** The account's administrators. */
export const administrator = administratorOf(accountUnknown)

/** The same without the operator: the account's own channels are none of his business. */
export const ownAdministrator: Access<AccountRequest> = {
  isOfAccount: true,
  async admit(request) {
    const known = await withCaller(request)
    if (known.caller.role === 'SuperAdmin') throw new Refusal(400, 'AccountId отсутствует в токене')
    const own = withOwnAccount(known)
    refuseEmployee(own.caller)
    return own
  },
}

/** Those who may use one of the sub-modules: it is on for the account, and an employee holds its right. */
export const section = (...modules: ModuleId[]) => new Section([modules.map((module) => ({ module, rights: [accessRightOf(module)] }))])

interface Opening {
  module: ModuleId
  /** One of them is enough. */
  rights: AccessRight[]
}

const NO_ACCESS = 'Нет доступа к разделу: модуль не подключён или нет права в роли'

class Section implements Access<AccountRequest> {
  readonly isOfAccount = true
  /** Every group has to let the caller in; of its openings one is enough. */
  private readonly groups: Opening[][]
  private readonly administratorsOnly: boolean
  private readonly rightMissing: string

  constructor(groups: Opening[][], administratorsOnly = false, rightMissing = NO_ACCESS) {
    this.groups = groups
    this.administratorsOnly = administratorsOnly
    this.rightMissing = rightMissing
  }

  /** Needs this sub-module too. */
  and(module: ModuleId) {
    return new Section([...this.groups, [{ module, rights: [accessRightOf(module)] }]], this.administratorsOnly)
  }

  /** This right will do in place of the sub-module's own. */
  orRight(right: AccessRight) {
    return new Section(this.groups.map((group) => group.map((opening) => ({ ...opening, rights: [...opening.rights, right] }))), this.administratorsOnly)
  }

  byAdministrator() {
    return new Section(this.groups, true)
  }

  /** The refusal for a user who lacks only the right, while his shop has the sub-module. */
  orRefuse(rightMissing: string) {
    return new Section(this.groups, this.administratorsOnly, rightMissing)
  }

  async admit(request: ApiRequest) {
    const known = await withAccount(request)
    const { caller } = known
    if (!this.groups.every((group) => group.some(({ module, rights }) => mayUse(caller, module, rights)))) {
      const isOn = this.groups.every((group) => group.some(({ module }) => caller.modules.includes(module)))
      throw new Refusal(403, isOn ? this.rightMissing : NO_ACCESS)
    }
    if (this.administratorsOnly) refuseEmployee(caller)
    return known
  }
}

/** The sub-module is on for the account, and the caller holds one of the rights. The operator may use them all. */
export const mayUse = (caller: Caller, module: ModuleId, rights = [accessRightOf(module)]) =>
  caller.role === 'SuperAdmin' || (caller.modules.includes(module) && rights.some((right) => hasRight(caller, right)))

function refuseEmployee(caller: Caller) {
  if (!isAdministrator(caller)) throw new Refusal(403, 'Нет доступа к разделу')
}

async function withCaller(request: ApiRequest): Promise<UserRequest> {
  const caller = await findCaller(request.token, request.path.startsWith('/api/auth/') ? request.sessionCookieHash : undefined)
  request.actor.caller = caller
  // Tokens of earlier releases don't name the shop.
  request.asker = request.reply.request.asker = caller.accountId ?? caller.userId
  return { ...request, caller }
}

async function withCallerInPerson(request: ApiRequest) {
  const known = await withCaller(request)
  if (known.caller.operator) throw new Refusal(403, 'Недоступно при входе под пользователем')
  return known
}

function refuseOthers(request: UserRequest) {
  if (request.caller.role !== 'SuperAdmin') throw new Refusal(403, 'Нет доступа к разделу')
  return request
}

/** The account that the path or the query names, else the caller's own; an operator has none. */
async function withAccount(request: ApiRequest, findAccountId: (request: ApiRequest) => Promise<string> = accountUnknown): Promise<AccountRequest> {
  const known = await withCaller(request)
  if (known.caller.role !== 'SuperAdmin') return withOwnAccount(known)
  const named = accountNamedBy(request)
  if (named === undefined) return { ...known, accountId: await findAccountId(request) }
  if (!(await accountExists(named))) throw new Refusal(404, `Аккаунт ${named} не найден`)
  return { ...known, accountId: named.toLowerCase() }
}

const accountNamedBy = ({ params, query }: ApiRequest) => params.accountId ?? query.accountId

function withOwnAccount(request: UserRequest): AccountRequest {
  const { accountId } = request.caller
  if (!accountId) throw new Refusal(403, 'Нет привязки к аккаунту')
  const named = accountNamedBy(request)
  if (named !== undefined && named.toLowerCase() !== accountId) throw new Refusal(403, 'Нет доступа к этому аккаунту')
  return { ...request, accountId }
}

async function accountUnknown(): Promise<string> {
  throw new Refusal(400, 'Невозможно определить аккаунт')
}

async function accountExists(accountId: string) {
  if (!isId(accountId)) return false
  return (await db.$count(accounts, eq(accounts.Id, accountId))) === 1
}
