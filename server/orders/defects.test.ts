import { beforeEach, describe, expect, test } from 'vitest'
import type { CatalogService } from '../../records/catalogues'
import { ClientPricingMode, DefectSeverity, MasterPricingMode, type OrderDefect, type OrderHistoryEntry, type WorkOrder } from '../../records/orders'
import { db } from '../core/database'
import { makeService } from '../sample/builders/catalogues'
import { makeAccount } from '../sample/builders/operator'
import { makeDefect, makeOrder } from '../sample/builders/orders'
import { openShop } from '../testing/openShop'
import { type SignedIn, useTestServer } from '../testing/testServer'

useTestServer()

let accountId: string
let order: string
let defects: string
let user: SignedIn

beforeEach(async () => {
  ({ accountId, administrator: user } = await openShop())
  order = `accounts/${accountId}/auto-service-orders/${await makeOrder(db, accountId, { Services: [{}], Parts: [{}] })}`
  defects = `${order}/defects`
})

const loadOrder = async () => (await user.get<WorkOrder>(order)).content
const listDefects = async () => (await user.get<OrderDefect[]>(defects)).content
const addDefect = async (Description: string) => (await user.post<OrderDefect>(defects, { Description, Severity: DefectSeverity.Warning })).content
const pads = { PartName: 'Колодки', Article: null, Brand: 'TRW', Qty: 2, PricePerUnit: 1500.5 }

test('defects are kept in the order in which they were found', async () => {
  const first = await addDefect(' Течь помпы\nсверху ')
  const second = await addDefect('Люфт рейки')
  expect(first).toMatchObject({ Description: 'Течь помпы\nсверху', RecommendationText: null, ConvertedToServiceLineId: null, ConvertedToPartLineId: null })
  const change = { Description: 'Течь помпы', Severity: DefectSeverity.Critical, RecommendationText: 'Заменить' }
  const { content: changed } = await user.put<OrderDefect>(`${defects}/${first.Id}`, change)
  expect(await listDefects()).toEqual([{ ...first, ...change }, second])
  expect(changed).toEqual({ ...first, ...change })
  for (const reply of [await user.post(defects, { ...change, Description: ' ' }), await user.put(`${defects}/${first.Id}`, { Severity: 0 })]) {
    expect(reply).toMatchObject({ status: 400, errors: ['Описание дефекта обязательно'] })
  }
})

describe('a defect becomes', () => {
  test('a service at the end of the order, named after it and found in the catalogue', async () => {
    const known = await makeService(db, accountId, { Name: 'Ёлочка В САЛОНЕ выгорела' })
    await makeService(db, (await makeAccount(db)).accountId, { Name: 'Люфт рейки' })
    const defect = await addDefect('ёлочка в салоне выгорела')
    const { content: converted } = await user.post<OrderDefect>(`${defects}/${defect.Id}/convert-to-service`, { PricePerUnit: 99.9 })
    const { Services } = await loadOrder()
    expect(converted).toEqual({ ...defect, ConvertedToServiceLineId: Services[1]!.Id })
    expect(Services).toHaveLength(2)
    expect(Services[1]).toMatchObject({
      ServiceId: known,
      ServiceName: 'ёлочка в салоне выгорела',
      ClientPricingMode: ClientPricingMode.Price,
      ClientPrice: 99.9,
      ClientQuantity: 1,
      MasterId: null,
      MasterPricingMode: MasterPricingMode.HourlyRate,
    })

    const story = `Люфт рейки${' и ещё кое-что'.repeat(20)}`
    await user.post(`${defects}/${(await addDefect(story)).Id}/convert-to-service`, { PricePerUnit: null })
    expect((await loadOrder()).Services[2]).toMatchObject({ ServiceName: story, ClientPrice: 0 })
    const { content: services } = await user.get<CatalogService[]>(`accounts/${accountId}/auto-service-services?search=рейки`)
    expect(services.map((service) => service.Name)).toEqual([story.slice(0, 128).trim()])
  })

  test('a part at the end of the order, and the history says so', async () => {
    const defect = await addDefect('Колодки стёрты')
    const { content: converted } = await user.post<OrderDefect>(`${defects}/${defect.Id}/convert-to-part`, pads)
    const { Parts } = await loadOrder()
    expect(converted).toEqual({ ...defect, ConvertedToPartLineId: Parts[1]!.Id })
    expect(Parts[1]).toMatchObject({ Name: 'Колодки', Article: '', Brand: 'TRW', SupplierCode: 'manual', PurchasePrice: 0, SalePrice: 1500.5, Quantity: 2, MarkupPercent: 0 })
    const { content: history } = await user.get<OrderHistoryEntry[]>(`${order}/history`)
    expect(history).toMatchObject([{ FieldName: 'Запчасть', OldValue: null, NewValue: expect.stringMatching(/^Колодки, TRW: 2 шт/) }])
  })

  test.each([
    ['convert-to-service', 'Services', 'Дефект уже превращён в строку работ'],
    ['convert-to-part', 'Parts', 'Дефект уже превращён в строку запчастей'],
  ] as const)('one line alone, however often it is asked for at once (%s)', async (conversion, lines, refusal) => {
    const convert = () => user.post<OrderDefect>(`${defects}/${defect.Id}/${conversion}`, pads)
    const defect = await addDefect('Колодки стёрты')
    const replies = await Promise.all([convert(), convert(), convert(), convert()])
    expect(replies.map((reply) => reply.status).toSorted()).toEqual([200, 409, 409, 409])
    expect(replies.flatMap((reply) => reply.errors)).toEqual([refusal, refusal, refusal])
    expect((await loadOrder())[lines]).toHaveLength(2)

    // The line was a mistake: the defect is free again.
    const saved = await loadOrder()
    await user.put(order, { ...saved, [lines]: saved[lines].slice(0, 1) })
    expect(await listDefects()).toEqual([defect])
    expect((await convert()).status).toBe(200)
    await user.delete(`${defects}/${defect.Id}`)
    expect(await listDefects()).toEqual([])
    expect((await loadOrder())[lines]).toHaveLength(2)
  })

  test.each([
    [{ ...pads, PartName: ' ' }, 'Название запчасти обязательно'],
    [{ ...pads, Qty: 0 }, 'Количество должно быть больше 0'],
    [{ ...pads, Qty: 1.5 }, 'Некорректный запрос'],
  ])('no part that makes no sense', async (body, text) => {
    const defect = await addDefect('Колодки стёрты')
    expect(await user.post(`${defects}/${defect.Id}/convert-to-part`, body)).toMatchObject({ status: 400, errors: [text] })
    expect((await loadOrder()).Parts).toHaveLength(1)
  })
})

test("another order's defect is out of reach through this one", async () => {
  const defect = await makeDefect(db, await makeOrder(db, accountId))
  const refused = { status: 404, errors: [`Дефект ${defect} не найден`] }
  expect(await user.delete(`${defects}/${defect}`)).toMatchObject(refused)
  expect(await user.post(`${defects}/${defect}/convert-to-part`, pads)).toMatchObject(refused)
})
