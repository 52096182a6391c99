/*
 * Checks the two sheets that belong to an order, the inspection and the diagnostics, by saving
 * them over HTTP and loading them again. Each test begins with a new shop and an order that has
 * neither sheet. Both are replaced as a whole by a save, so the tests send complete sheets and
 * compare complete replies.
 */
import { beforeEach, describe, expect, test } from 'vitest'
import { DiagnosticStatus, type DiagnosticSheet, FuelLevel, type InspectionSheet } from '../../records/orders'
import { db } from '../core/database'
import { makeOrder } from '../sample/builders/orders'
import { openShop } from '../testing/openShop'
import { type SignedIn, useTestServer } from '../testing/testServer'

useTestServer()

let order: string
let user: SignedIn

beforeEach(async () => {
  const shop = await openShop()
  // Holds the path of the order, not its id.
  order = `${shop.path}/auto-service-orders/${await makeOrder(db, shop.accountId)}`
  user = shop.administrator
})

describe('the inspection', () => {
  const PNG = 'data:image/png;base64,iVBORw0KGgo'
  // Counts the characters of the whole data URL, its prefix included.
  const LIMIT = 1024 * 1024
  // The mileage of 0 and the flags that are false are there on purpose: they must come back as
  // they are and not turn into null.
  const sheet: InspectionSheet = {
    Mileage: 0,
    FuelLevel: FuelLevel.Empty,
    HasSpareWheel: true,
    HasJack: false,
    HasFirstAidKit: true,
    HasFireExtinguisher: false,
    HasWarningTriangle: true,
    HasAudioSystem: false,
    DamageNotes: 'Скол на капоте\nЦарапина на двери',
    InteriorNotes: null,
    ClientSignatureBase64: `${PNG}${'aZ0+/'.repeat(1000)}==`,
  }
  // Sends the full sheet each time, with the changes laid over it.
  const save = (changes: Partial<InspectionSheet>) => user.put<InspectionSheet>(`${order}/inspection`, { ...sheet, ...changes })
  const load = async () => (await user.get<InspectionSheet | null>(`${order}/inspection`)).content

  test('comes back as it was signed, and a later save replaces it whole', async () => {
    expect(await load()).toBeNull()
    expect((await save({})).content).toEqual(sheet)
    expect(await load()).toEqual(sheet)
    const blank = { ...sheet, Mileage: null, FuelLevel: null, DamageNotes: null, ClientSignatureBase64: null }
    await save(blank)
    expect(await load()).toEqual(blank)
  })

  test('keeps the longest signature to the last byte, and whole kilometres', async () => {
    // Padded to exactly 1,048,576 characters, the longest that is accepted. The mileage of
    // 182,345.6 is expected back rounded to 182,346.
    const ClientSignatureBase64 = PNG.padEnd(LIMIT, 'Qx7/')
    expect((await save({ ClientSignatureBase64, Mileage: 182_345.6 })).status).toBe(200)
    expect(await load()).toEqual({ ...sheet, ClientSignatureBase64, Mileage: 182_346 })
  })

  // One character too many, a type that isn't a picture, content that doesn't match its PNG label,
  // and a quote that would end an HTML attribute.
  test.each([
    ['longer than that', PNG.padEnd(LIMIT + 1, 'Q')],
    ['a page', 'data:text/html;base64,PHNjcmlwdD4='],
    ['another kind of picture', 'data:image/png;base64,/9j/4AAQSkZJRg=='],
    ['followed by something', `${PNG}AAAA" onload="alert(1)`],
  ])('takes no signature that is %s', async (_title, ClientSignatureBase64) => {
    // A valid sheet is stored first, so that the last check can show that the refused save left it
    // unchanged.
    await save({})
    expect(await save({ ClientSignatureBase64 })).toMatchObject({ status: 400, errors: ['Некорректный запрос'] })
    expect(await load()).toEqual(sheet)
  })

  test('is stored by both of two first saves at once', async () => {
    // No sheet exists yet, so all three may try to create it. Each has to succeed; which mileage
    // remains is left open.
    const replies = await Promise.all([save({ Mileage: 1 }), save({ Mileage: 2 }), save({ Mileage: 3 })])
    expect(replies.map((reply) => reply.status)).toEqual([200, 200, 200])
  })
})

test('the diagnostic sheet is the one last saved, in its own order', async () => {
  const path = `${order}/diagnostic`
  const save = (Lines: DiagnosticSheet['Lines']) => user.put<DiagnosticSheet>(path, { Lines })
  const line = (NodeName: string, SortOrder: number, Comment: string | null = null) => ({ Id: null, NodeName, Status: DiagnosticStatus.Issue, Comment, SortOrder })
  expect((await user.get(path)).content).toEqual({ Lines: [] })

  // Sent in the order 2, 1, 3 and expected back sorted by SortOrder.
  const { content: first } = await save([line('Тормоза', 2, 'Скрип'), line('Двигатель', 1), line('Фары', 3)])
  expect(first.Lines.map((each) => [each.NodeName, each.Comment])).toEqual([['Двигатель', null], ['Тормоза', 'Скрип'], ['Фары', null]])
  const [engine, brakes] = first.Lines
  // The lines go back with the ids they were given, their places swapped and one status changed.
  // The reply must equal them, so a known line keeps its id, and the third line, which isn't sent,
  // disappears.
  const wanted = [{ ...brakes!, SortOrder: 1, Status: DiagnosticStatus.Ok }, { ...engine!, SortOrder: 2 }]
  expect((await save(wanted)).content).toEqual({ Lines: wanted })
  expect((await user.get(path)).content).toEqual({ Lines: wanted })
  // A name made only of a space counts as empty.
  expect(await save([line(' ', 1)])).toMatchObject({ status: 400, errors: ['Обязательное поле'] })
  // An empty list is a valid sheet and removes the lines.
  expect((await save([])).content).toEqual({ Lines: [] })
})
