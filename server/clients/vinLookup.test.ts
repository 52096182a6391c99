/*
 * Checks which source answers a VIN lookup, and how a year is read from the VIN itself. The
 * outside service is one that the tests run, answer for and question about what it was asked. Its
 * address and key live in the shared settings: they are set before each test, and tests that
 * concern only the shop's vehicles or the codes clear the address.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { VinLookupResult } from '../../records/clients'
import { db } from '../core/database'
import { settings } from '../core/settings'
import { makeClient, makeVehicle } from '../sample/builders/clients'
import { makeAccount } from '../sample/builders/operator'
import { openShop } from '../testing/openShop'
import { useStandIn } from '../testing/standIn'
import { type SignedIn, useTestServer } from '../testing/testServer'
import { makesAndModels } from './makesAndModels'
import { manufacturerCodes } from './manufacturerCodes'

useTestServer()

const service = useStandIn()

let accountId: string
let administrator: SignedIn

beforeEach(async () => {
  ({ accountId, administrator } = await openShop())
  // Knows nothing unless a test says otherwise, so a lookup goes on to the manufacturers' codes.
  service.answer = () => ({ status: 404 })
  // Has a parameter of its own, to show that adding the VIN keeps it.
  settings.vinUrl = `${service.address}/decode?country=ru`
  settings.vinKey = 'service-key'
})
afterEach(() => {
  // The settings outlive a test, so the address is taken away again.
  settings.vinUrl = undefined
  vi.useRealTimers()
})

const lookUp = (vin: string) => administrator.get<VinLookupResult>(`accounts/${accountId}/vin-lookup?vin=${encodeURIComponent(vin)}`)
const unknown = { status: 404, errors: ['Не удалось определить авто по VIN'] }

test('the own vehicle comes first, then the service, then the manufacturer’s code', async () => {
  const vin = 'XTAGFL110K1234567'
  // The make is respelled as in the catalogue, the model is passed on as it came, and 2019.5 is no
  // whole number, so the year becomes null.
  service.answer = () => ({ body: { MakeName: 'lada', ModelName: 'Vesta SW', Year: 2019.5 } })
  const { content: byService } = await lookUp(` ${vin.toLowerCase()} `)
  expect(byService).toEqual({ Vin: vin, MakeName: 'LADA', ModelName: 'Vesta SW', Year: null })
  expect(service.questions).toMatchObject([{ method: 'GET', path: `/decode?country=ru&vin=${vin}`, authorization: 'Bearer service-key' }])

  // Stored in small letters, to show that capitals do not count in the comparison.
  await makeVehicle(db, await makeClient(db, accountId), { VIN: vin.toLowerCase(), ModelName: 'Granta', Year: 2018 })
  expect((await lookUp(vin)).content).toMatchObject({ ModelName: 'Granta', Year: 2018 })
  // Still the one question of the first lookup: a vehicle of the shop spares the call.
  expect(service.questions).toHaveLength(1)
})

test.each([
  ['knows nothing', { status: 404 }],
  ['has nothing to say', { body: { MakeName: ' ' } }],
  ['refuses the key', { status: 401 }],
  ['sends no JSON', { body: '<html>' }],
])('a service that %s is passed over', async (_title, reply) => {
  service.answer = () => reply
  const warn = vi.spyOn(console, 'warn').mockReturnValue()
  // The code XTA gives LADA, and K, the tenth character, stands at place 9: 2010 + 9 = 2019.
  expect((await lookUp('XTAGFL110K1234567')).content).toEqual({ Vin: 'XTAGFL110K1234567', MakeName: 'LADA', ModelName: null, Year: 2019 })
  // Whatever is logged about the failure must hold neither the key nor the VIN.
  expect(warn.mock.calls.join()).not.toMatch(/service-key|XTA/)
  warn.mockRestore()
})

test('what another shop has typed stays its own', async () => {
  settings.vinUrl = undefined
  const { accountId: other } = await makeAccount(db)
  await makeVehicle(db, await makeClient(db, other), { VIN: '00000000000000001' })
  expect(await lookUp('00000000000000001')).toMatchObject(unknown)
})

// With the clock at 2026, C means 2012. W would be 2028 and so means 1998. V and T would be 2027
// and 2026, which cannot be told from 1997 and 1996. A 0 is no year code.
test.each([
  ['a year letter of the present round', 'XW7BF4FK6CS012345', { MakeName: 'Toyota', Year: 2012 }],
  ['a year that is not near yet', 'XTA21099_W2696969', { MakeName: 'LADA', Year: 1998 }],
  ['no year where it may be the coming one', 'XTA21099_V2696969', { MakeName: 'LADA', Year: null }],
  ['no year where it may be the present one', 'XTA21099_T2696969', { MakeName: 'LADA', Year: null }],
  ['no year in the VIN', 'XW7BF4FK60S012345', { MakeName: 'Toyota', Year: null }],
  ['a plant of several makes', 'Z94CT41DBCR123456', { MakeName: null, Year: 2012 }],
])('reads %s', async (_title, vin, facts) => {
  settings.vinUrl = undefined
  // Only Date is replaced: the requests still need timers that run.
  vi.useFakeTimers({ now: new Date('2026-06-01'), toFake: ['Date'] })
  expect((await lookUp(vin)).content).toMatchObject(facts)
})

test('refuses what is no VIN', async () => {
  expect(await lookUp(' ')).toMatchObject({ status: 400, errors: ['VIN не задан'] })
  // A known code, but not 17 characters, so no source is asked.
  expect(await lookUp('XTA')).toMatchObject(unknown)
})

test('the codes name makes as the catalogue does, and each once', () => {
  expect(manufacturerCodes.filter(({ make }) => make && !makesAndModels[make])).toEqual([])
  const codes = manufacturerCodes.flatMap((maker) => maker.codes.split(' '))
  // The lookup takes the first entry that holds a code, so a repeated one would never be reached.
  expect(codes).toEqual([...new Set(codes)])
})
