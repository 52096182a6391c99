/*
 * Checks over HTTP how a shop's bundles are saved, listed, deleted and refused. Each test starts
 * with a new shop and its administrator, and most send bodies made by one helper that fills in
 * whatever the case at hand does not care about. Where it matters, the list is read again
 * afterwards, to show what was stored and not merely what was answered.
 */
import { beforeEach, expect, test } from 'vitest'
import type { ServiceBundle, ServiceBundleBody } from '../../records/catalogues'
import { db } from '../core/database'
import { makeService } from '../sample/builders/catalogues'
import { makeAccount } from '../sample/builders/operator'
import { openShop } from '../testing/openShop'
import { type SignedIn, useTestServer } from '../testing/testServer'

useTestServer()

let accountId: string
let path: string
let administrator: SignedIn

beforeEach(async () => {
  // The outer parentheses are needed: a statement that begins with a brace would be read as a
  // block.
  ({ accountId, administrator } = await openShop())
  path = `accounts/${accountId}/auto-service-service-bundles`
})

type ItemBody = Partial<ServiceBundleBody['Items'][number]>
/**
 * The item is spread last, so it can override the defaults, and its place in the arguments becomes
 * its SortOrder.
 */
const bundleOf = (...items: ItemBody[]) => ({
  Name: 'ТО-1',
  IsActive: true,
  Items: items.map((item, SortOrder) => ({ Id: null, DefaultQuantity: 1, SortOrder, ...item })),
})
const addBundle = async (...items: ItemBody[]) => (await administrator.post<ServiceBundle>(path, bundleOf(...items))).content

test('a save replaces the whole list: what stays in it keeps its id', async () => {
  const service = await makeService(db, accountId, { Name: 'Замена масла' })
  const other = await addBundle({ PartName: 'Антифриз' })
  const added = await addBundle({ ServiceId: service }, { PartName: 'Масло' }, { PartName: 'Фильтр' })
  const [work, oil, filter] = added.Items

  // The filter moves to the front under its own id, the work goes last and the oil is dropped. The
  // gasket comes with an id from another bundle, which must not be taken over: it gets one that is
  // neither that nor the id of the dropped oil.
  const { content: saved } = await administrator.put<ServiceBundle>(
    `${path}/${added.Id}`,
    bundleOf({ Id: filter!.Id, PartName: 'Фильтр масляный' }, { Id: other.Items[0]!.Id, PartName: 'Прокладка' }, { Id: work!.Id, ServiceId: service }),
  )

  expect(saved.Items).toMatchObject([
    { Id: filter!.Id, PartName: 'Фильтр масляный', ServiceName: null },
    { PartName: 'Прокладка' },
    { Id: work!.Id, ServiceName: 'Замена масла', PartName: null },
  ])
  expect([oil!.Id, other.Items[0]!.Id]).not.toContain(saved.Items[1]!.Id)
  expect((await administrator.get(path)).content).toEqual([saved, other])

  await administrator.delete(`${path}/${added.Id}`)
  expect((await administrator.get(path)).content).toEqual([other])
})

test('saves at the same moment leave one of the lists, not both', async () => {
  const { Id } = await addBundle({ PartName: 'Масло' })
  // Each save brings two items, so lists that got mixed would leave four or six.
  const replies = await Promise.all(
    ['Фильтр', 'Свеча', 'Колодки'].map((PartName) => administrator.put(`${path}/${Id}`, bundleOf({ PartName }, { PartName }))),
  )
  expect(replies.map((reply) => reply.status)).toEqual([200, 200, 200])
  const { content } = await administrator.get<ServiceBundle[]>(path)
  expect(content[0]!.Items).toHaveLength(2)
})

test('quantities and prices are stored as they can be charged', async () => {
  const { Items } = await addBundle(
    { PartName: 'Масло', DefaultQuantity: 4.505, DefaultPrice: 1.005 },
    { PartName: 'Фильтр', DefaultQuantity: 0.004, DefaultPrice: -5 },
    { PartName: 'Шайба', DefaultQuantity: -2, DefaultPrice: 0 },
    { PartName: 'Свеча' },
  )
  // 4.505 and 1.005 round up to the hundredth, though binary fractions hold them inexactly. A
  // quantity of 0.004 rounds to 0 and so becomes 1, as does -2. A price of -5 becomes 0, while a
  // missing one stays null and is not taken for free.
  expect(Items.map((item) => [item.DefaultQuantity, item.DefaultPrice])).toEqual([[4.51, 1.01], [1, 0], [1, 0], [1, null]])
})

test('refuses what is neither work nor part', async () => {
  const own = await makeService(db, accountId)
  const foreign = await makeService(db, (await makeAccount(db)).accountId)
  const cases: [object, number, string][] = [
    [{ ...bundleOf(), Name: ' ' }, 400, 'Название комплекса обязательно'],
    [bundleOf({ ServiceId: own, PartName: 'Масло' }), 400, 'Позиция комплекса не может быть одновременно услугой и запчастью'],
    [bundleOf({ ServiceId: own }, { PartName: ' ', PartArticle: 'W 75/3' }), 400, 'Название запчасти обязательно'],
    [bundleOf({ ServiceId: own }, { ServiceId: 'нет' }), 404, 'Услуга нет не найдена'],
    [bundleOf({ ServiceId: own }, { ServiceId: foreign }), 403, 'Услуга не принадлежит этому аккаунту'],
  ]
  for (const [body, status, text] of cases) expect(await administrator.post(path, body)).toMatchObject({ status, errors: [text] })
  // The unknown and the foreign service are refused only after the row of the bundle was inserted,
  // so the empty list also shows that a refusal undoes the whole request.
  expect((await administrator.get(path)).content).toEqual([])
})
