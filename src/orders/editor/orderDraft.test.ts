import { describe, expect, it } from 'vitest'
import { ClientPricingMode, MasterPricingMode, OrderStatus } from '../../../records/orders'
import { makeOrder, makePartLine, makeServiceLine } from '../../testing/makeOrder'
import { buildOrderSaveBody, draftFromOrder, keepStoredChanges, mergeAddedLines, type OrderDraft } from './orderDraft'

const edit = (draft: OrderDraft, changes: Partial<OrderDraft>) => ({ ...draft, ...changes })

describe('an order that is saved', () => {
  it('goes back as it came when nothing was changed', () => {
    const order = makeOrder({
      VehicleId: 'vehicle-1',
      Notes: 'Стучит слева',
      ReceptionManagerId: 'master-1',
      AssignedPostId: 'post-1',
      PlannedStartAt: '2026-03-16T07:30:00.000Z',
      PlannedDurationMinutes: 120,
      InvoiceNumber: '17',
      InvoiceDate: '2026-03-15',
      Services: [makeServiceLine({ MasterId: 'master-1', MasterPricingMode: MasterPricingMode.Percent, MasterPercent: 40 })],
      Parts: [makePartLine()],
      UpdatedAt: '2026-03-14T12:00:00.000Z',
    })

    expect(order).toMatchObject(buildOrderSaveBody(draftFromOrder(order)))
  })

  it.each([
    [7.5, 8],
    [90, 90],
    [null, null],
    [0, null],
    [-15, null],
  ])('takes a duration of %s as %s minutes', (PlannedDurationMinutes, minutes) => {
    const draft = edit(draftFromOrder(makeOrder()), { PlannedDurationMinutes })
    expect(buildOrderSaveBody(draft).PlannedDurationMinutes).toBe(minutes)
  })

  it.each(['', '20267-03-16T10:30'])('has no start when "%s" was typed', (PlannedStartAt) => {
    const draft = edit(draftFromOrder(makeOrder()), { PlannedStartAt })
    expect(buildOrderSaveBody(draft).PlannedStartAt).toBeNull()
  })

  it('leaves out what is blank, and the tariffs that were not chosen', () => {
    const order = makeOrder({
      Services: [makeServiceLine({ ClientQuantity: null, ClientHourlyRate: 900, MasterPercent: 40 })],
      Parts: [makePartLine({ Name: '  ' })],
    })
    const body = buildOrderSaveBody(edit(draftFromOrder(order), { Notes: ' ', ContractNumber: ' ' }), OrderStatus.Completed)
    expect(body).toMatchObject({ Status: 4, Notes: null, ContractNumber: null, Parts: [] })
    expect(body.Services).toMatchObject([{ ClientPrice: 1000, ClientQuantity: 1, ClientHourlyRate: null, MasterPercent: null }])
  })
})

it('changes only what its user has, where a colleague has saved the order meanwhile', () => {
  const [price, pieces, dropped] = ['price', 'pieces', 'dropped'].map((Id) => makePartLine({ Id, SalePrice: 100, Quantity: 1 }))
  const loaded = makeOrder({ Notes: 'Стучит', PlannedDurationMinutes: 60, VehicleId: 'vehicle-1', Parts: [price!, pieces!, dropped!] })
  const stored = {
    ...loaded,
    Notes: 'Стучит, позвонить',
    Client: { ...loaded.Client!, Id: 'client-2' },
    VehicleId: null,
    Parts: [{ ...price!, SalePrice: 90 }, pieces!],
  }
  const known = buildOrderSaveBody(draftFromOrder(loaded))
  const save = (changes: Partial<OrderDraft>) => keepStoredChanges(buildOrderSaveBody(edit(draftFromOrder(loaded), changes)), known, stored)

  const Parts = draftFromOrder(loaded).Parts.map((line) => (line.Id === 'pieces' ? { ...line, Quantity: 3 } : line))
  expect(save({ PlannedDurationMinutes: 90, Parts })).toMatchObject({
    Notes: 'Стучит, позвонить',
    PlannedDurationMinutes: 90,
    ClientId: 'client-2',
    VehicleId: null,
    Parts: [
      { Id: 'price', SalePrice: 90 },
      { Id: 'pieces', Quantity: 3 },
    ],
  })
  expect(save({ Notes: 'Не стучит', VehicleId: 'vehicle-2' })).toMatchObject({ Notes: 'Не стучит', ClientId: 'client-1', VehicleId: 'vehicle-2' })
})

it('changes of a line only what its user has, but a tariff or a markup with its amounts', () => {
  const [service, part] = [makeServiceLine({ ClientPrice: 1000, ClientQuantity: 1 }), makePartLine({ PurchasePrice: 100, MarkupPercent: 30, SalePrice: 130, Quantity: 1 })]
  const draft = draftFromOrder(makeOrder({ Services: [service], Parts: [part] }))
  const save = (edited: { service?: object; part?: object }, stored: { service?: object; part?: object }) => {
    const body = buildOrderSaveBody({ ...draft, Services: [{ ...draft.Services[0]!, ...edited.service }], Parts: [{ ...draft.Parts[0]!, ...edited.part }] })
    const order = makeOrder({ Services: [{ ...service, ...stored.service }], Parts: [{ ...part, ...stored.part }] })
    const { Services, Parts } = keepStoredChanges(body, buildOrderSaveBody(draft), order)
    return { ...Services[0], ...Parts[0] }
  }
  const corrected = { service: { ClientPrice: 900 }, part: { PurchasePrice: 90, SalePrice: 117 } }
  expect(save({ service: { ClientQuantity: 2 }, part: { Quantity: 4 } }, corrected)).toMatchObject({ ClientPrice: 900, ClientQuantity: 2, SalePrice: 117, Quantity: 4 })

  const byHour = { ClientPricingMode: ClientPricingMode.HourlyRate, ClientHourlyRate: 800, ClientHours: 2 }
  expect(save({ service: { ClientQuantity: 2 } }, { service: byHour })).toMatchObject({ ClientPricingMode: 0, ClientPrice: 1000, ClientQuantity: 2, ClientHours: null })

  const price = (edited: object, stored: object) => {
    const { PurchasePrice, MarkupPercent, SalePrice } = save({ part: edited }, { part: stored })
    return [PurchasePrice, MarkupPercent, SalePrice]
  }
  const [bought, sold, markedUp] = [{ PurchasePrice: 90, SalePrice: 117 }, { MarkupPercent: 0, SalePrice: 150 }, { MarkupPercent: 50, SalePrice: 150 }]
  expect(price(sold, bought)).toEqual([90, 0, 150])
  expect(price(bought, sold)).toEqual([90, 0, 150])
  expect(price(markedUp, bought)).toEqual([90, 50, 135])
  expect(price(bought, markedUp)).toEqual([90, 50, 135])
  expect(price({ Quantity: 2 }, { SalePrice: 129.99 }), 'as it was rounded').toEqual([100, 30, 129.99])
})

it('takes in lines that the server has added, and nothing else: unsaved work stays', () => {
  const kept = makeServiceLine({ Id: 'kept' })
  const removed = makeServiceLine({ Id: 'removed' })
  const loaded = draftFromOrder(makeOrder({ Services: [kept, removed] }))
  const edited = edit(loaded, { Notes: 'Позвонить', Services: [{ ...loaded.Services[0]!, ClientPrice: 1500 }] })

  const extended = makeOrder({
    Services: [
      kept,
      removed,
      makeServiceLine({ Id: 'later', CreatedAt: '2026-03-14T11:00:00.000Z' }),
      makeServiceLine({ Id: 'earlier', CreatedAt: '2026-03-14T10:00:00.000Z' }),
    ],
    Parts: [makePartLine({ Id: 'part' })],
    Status: OrderStatus.Closed,
    UpdatedAt: '2026-03-14T11:00:00.000Z',
  })
  const merged = mergeAddedLines(mergeAddedLines(edited, loaded, extended), mergeAddedLines(loaded, loaded, extended), extended)

  expect(merged.Services.map(({ Id, ClientPrice }) => [Id, ClientPrice])).toEqual([
    ['kept', 1500],
    ['earlier', 1000],
    ['later', 1000],
  ])
  expect(merged.Parts.map(({ Id }) => Id)).toEqual(['part'])
  expect(merged).toMatchObject({ Notes: 'Позвонить', Status: OrderStatus.Closed, UpdatedAt: extended.UpdatedAt })
})
