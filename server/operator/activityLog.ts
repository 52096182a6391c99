import { and, between, eq, or, type SQL, sql } from 'drizzle-orm'
import type { PgColumn } from 'drizzle-orm/pg-core'
import type { ActivityLogEntry } from '../../records/operator'
import { isMomentWithin, readPeriod } from '../core/days'
import { findPage, holdsText, inOrderOf, isOneOf, readPage, readSorting } from '../core/lists'
import { List, type UserRequest } from '../core/requests'
import { isId } from '../tables/ids'
import { accounts, activityLogEntries as entries } from '../tables/operator'

type Query = UserRequest['query']

/** Who has changed what in which shop, or has tried to; a page at a time. */
export async function listActivity({ tx, query, timeZone }: UserRequest) {
  const { skip: page, take } = readPage({ skip: query.Page, take: query.PageSize })
  const sorting = readSorting({ sort: query.SortBy, dir: query.SortDir }, sortKeys, 'desc')
  const isSearch = Boolean(query.Search?.trim())
  const { ids, total } = await findPage(
    tx,
    { from: entries, where: matches(query, timeZone), ...sorting, newestFirst: true, isSearch },
    { skip: Math.max(0, page - 1) * take, take },
  )
  const rows = await tx
    .select(entryFields)
    .from(entries)
    .leftJoin(accounts, eq(accounts.Id, entries.AccountId))
    .where(isOneOf(entries.Id, ids))
    .orderBy(inOrderOf(ids, entries.Id))
  return new List<ActivityLogEntry>(rows, total)
}

const sortKeys = {
  CreatedAt: [entries.CreatedAt],
  UserEmail: [sql`lower(${entries.UserEmail})`],
  Method: [entries.Method],
  Path: [entries.Path],
  StatusCode: [entries.StatusCode],
  DurationMs: [entries.DurationMs],
}

const matches = ({ Search, AccountId, Method, Role, StatusGroup, DateFrom, DateTo }: Query, timeZone: string) =>
  and(
    Search ? or(holds(entries.Path, Search), holds(entries.UserEmail, Search)) : undefined,
    AccountId ? isOfAccount(AccountId) : undefined,
    Method ? eq(entries.Method, Method) : undefined,
    Role ? eq(sql`${entries.UserRole}`, Role) : undefined,
    isInGroup(StatusGroup),
    isMomentWithin(entries.CreatedAt, readPeriod(DateFrom, DateTo, timeZone)),
  )

/** Reads all entries: an index for it would be half as large as the log. */
const holds = (column: PgColumn, typed: string) => holdsText(sql`lower(${column}) collate "C"`, typed)

const isOfAccount = (accountId: string): SQL => (isId(accountId) ? eq(entries.AccountId, accountId) : sql`false`)

/** "4xx" stands for 400 to 499. */
function isInGroup(group = '') {
  const hundred = /^([1-5])xx$/.exec(group)
  return hundred ? between(entries.StatusCode, Number(hundred[1]) * 100, Number(hundred[1]) * 100 + 99) : undefined
}

const entryFields = {
  Id: entries.Id,
  CreatedAt: entries.CreatedAt,
  AccountId: entries.AccountId,
  AccountName: accounts.Name,
  UserName: entries.UserName,
  UserEmail: entries.UserEmail,
  UserRole: entries.UserRole,
  IsImpersonated: entries.IsImpersonated,
  Method: entries.Method,
  Path: entries.Path,
  Route: entries.Route,
  StatusCode: entries.StatusCode,
  DurationMs: entries.DurationMs,
  IpMasked: entries.IpMasked,
  /** Nothing tells where an address is, yet. */
  Geo: sql<null>`null`,
  UserAgent: entries.UserAgent,
}
