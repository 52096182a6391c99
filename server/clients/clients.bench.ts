import { sql } from 'drizzle-orm'
import { beforeAll, expect, test } from 'vitest'
import type { AutoServiceClient, Vehicle } from '../../records/clients'
import { db } from '../core/database'
import { addClients, addVehicles } from '../testing/fillShop'
import { measureRequest } from '../testing/measure'
import { openShop } from '../testing/openShop'
import { useTestServer } from '../testing/testServer'
import { findClientByPhone } from './findClientByPhone'

useTestServer()

const CLIENTS = 100_000
const VEHICLES = 130_000

let accountId: string
let list: (query: string) => Promise<{ content: AutoServiceClient[] }>
let listVehicles: (query: string) => Promise<{ content: Vehicle[] }>

beforeAll(async () => {
  const shop = await openShop()
  accountId = shop.accountId
  list = (query) => shop.administrator.get<AutoServiceClient[]>(`accounts/${accountId}/auto-service-clients?${query}`)
  listVehicles = (query) => shop.administrator.get<Vehicle[]>(`accounts/${accountId}/vehicles?${query}`)
  await addClients(accountId, CLIENTS)
  await addVehicles(accountId, VEHICLES)
  // "full" removes the old versions that the renewal has left. Only the plain one writes the visibility map, which index scans need.
  for (const table of ['AutoServiceClient', 'Vehicle']) {
    await db.execute(sql`vacuum full ${sql.identifier(table)}`)
    await db.execute(sql`vacuum analyze ${sql.identifier(table)}`)
  }
})

test.each([
  ['by name', ''],
  ['by name, companies alone', 'type=1'],
  ['by phone, backwards', 'sort=Phone&dir=desc'],
  ['the newest', 'sort=CreatedAt&dir=desc'],
])('a page of the clients: %s', async (order, query) => {
  await measureRequest(`Page of ${CLIENTS} clients, ${order}`, () => list(query), 20)
})

test.each([
  ['а', 120],
  ['фро', 20],
  ['тарасов', 20],
  ['912-34', 20],
  ['+7 917 1', 20],
  ['иванов', 40],
  ['александр', 40],
  ['и партнёры', 40],
])('a search for "%s"', async (typed, mostMs) => {
  const search = () => list(`search=${encodeURIComponent(typed)}`)
  expect((await search()).content).not.toEqual([])
  await measureRequest(`Search for "${typed}" among them`, search, mostMs)
})

test.each([
  ['', 10],
  ['kia', 20],
  ['rio', 20],
  ['а123', 20],
])('a choice among the vehicles after "%s"', async (typed, mostMs) => {
  const search = () => listVehicles(`search=${encodeURIComponent(typed)}`)
  expect((await search()).content).not.toEqual([])
  await measureRequest(`Vehicles with "${typed}" among ${VEHICLES}`, search, mostMs)
})

/** Numbers as visitors of the shop's website type them into a booking. */
test.each([
  ['known', '8 919 007 00 31'],
  ['new', '8 999 999 99 99'],
])('the client of a phone number that is %s', async (_, phone) => {
  await measureRequest(`Client of ${phone} among them`, () => findClientByPhone(db, accountId, phone), 5)
})
