import { and, eq, sql } from 'drizzle-orm'
import { serviceBody } from '../../records/catalogues'
import type { Queries } from '../core/database'
import { EVERYTHING, holdsText, inOrder, readList, readPage, readSorting } from '../core/lists'
import { findAllOwn, findOwn } from '../core/ownRecords'
import { readBody } from '../core/readBody'
import { Refusal } from '../core/Refusal'
import { type AccountRequest, List } from '../core/requests'
import { services } from '../tables/catalogues'
import { isNamed } from '../tables/columns'
import { serviceLines } from '../tables/orders'

const serviceFields = { Id: services.Id, Name: services.Name, CreatedAt: services.CreatedAt }

/** The whole catalogue unless a page is asked for: pickers would otherwise offer to create a name that exists. */
export async function listServices({ tx, accountId, query }: AccountRequest) {
  const page = readPage(query, EVERYTHING)
  const search = query.search?.trim()
  const where = and(eq(services.AccountId, accountId), search ? holdsText(sql`translate(lower(${services.Name}), 'ё', 'е')`, search) : undefined)
  const sorting = readSorting(query, { Name: [services.Name], CreatedAt: [services.CreatedAt] })

  const [rows, total] = await Promise.all([
    readList(tx.select(serviceFields).from(services).where(where).orderBy(...inOrder(sorting, services.Id)), page),
    tx.$count(services, where),
  ])
  return new List(rows, total)
}

export async function addService({ tx, accountId, body }: AccountRequest) {
  return insertService(tx, accountId, readBody(serviceBody, body).Name)
}

export async function renameService({ tx, accountId, params, body }: AccountRequest) {
  const { Id } = await findService(tx, accountId, params.serviceId, 'key share')
  const { Name } = readBody(serviceBody, body)
  const [service] = await tx.update(services).set({ Name }).where(eq(services.Id, Id)).returning(serviceFields)
  return service!
}

/** Bundles lose the service. One that stands in an order can't be deleted. */
export async function deleteService({ tx, accountId, params }: AccountRequest) {
  const { Id } = await findService(tx, accountId, params.serviceId, 'update')
  if (await tx.$count(serviceLines, eq(serviceLines.ServiceId, Id))) {
    throw new Refusal(
      409,
      'Нельзя удалить услугу: она есть в заказ-нарядах. Если она больше не нужна, переименуйте её, например допишите «(не использовать)».',
    )
  }
  await tx.delete(services).where(eq(services.Id, Id))
}

/** The service that a path names. */
const findService = (tx: Queries, accountId: string, serviceId: string | undefined, lock: 'update' | 'key share') =>
  findOwn(tx, services, accountId, serviceId, { unknown: `Услуга ${serviceId} не найдена`, foreign: 'Нет доступа к этой услуге', lock })

/** The services to which a body is about to refer. */
export const findServices = (tx: Queries, accountId: string, serviceIds: string[]) =>
  findAllOwn(tx, services, accountId, serviceIds, {
    unknown: (id) => `Услуга ${id} не найдена`,
    foreign: 'Услуга не принадлежит этому аккаунту',
  })

/** The service of this name, which nobody can delete until the change is stored. A missing one joins the catalogue. */
export async function findOrAddService(tx: Queries, accountId: string, name: string) {
  const [known] = await tx
    .select(serviceFields)
    .from(services)
    .where(and(eq(services.AccountId, accountId), isNamed(services.Name, name)))
    .orderBy(services.Id)
    .limit(1)
    .for('key share')
  return known ?? insertService(tx, accountId, name)
}

async function insertService(tx: Queries, accountId: string, Name: string) {
  const [service] = await tx.insert(services).values({ AccountId: accountId, Name }).returning(serviceFields)
  return service!
}
