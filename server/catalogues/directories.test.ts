/*
 * Tests two directories of a shop over HTTP: diagnostic nodes, which are saved as one list, and
 * posts, which are saved one by one. Both must keep names unique regardless of case, also when
 * several people save at once, and this is tried with parallel requests. Posts are tested together
 * with the orders assigned to them as well, since deleting a post changes those orders. Each test
 * has a shop of its own.
 */
import { eq } from 'drizzle-orm'
import { beforeEach, describe, expect, test } from 'vitest'
import type { DiagnosticNode, ServicePost } from '../../records/catalogues'
import type { WorkOrder } from '../../records/orders'
import { db } from '../core/database'
import { makePost } from '../sample/builders/catalogues'
import { makeClient } from '../sample/builders/clients'
import { makeAccount } from '../sample/builders/operator'
import { makeOrder } from '../sample/builders/orders'
import { orders } from '../tables/orders'
import { openShop } from '../testing/openShop'
import { type SignedIn, useTestServer } from '../testing/testServer'

useTestServer()

let accountId: string
let administrator: SignedIn

beforeEach(async () => {
  ({ accountId, administrator } = await openShop())
})

describe('diagnostic nodes', () => {
  // A function, because the body of describe runs before beforeEach has set the account.
  const path = () => `accounts/${accountId}/auto-service-diagnostic-nodes`
  // Takes pairs of name and id. A pair without an id is a new node, and its position, counted from
  // one, becomes the SortOrder.
  const save = (...nodes: [name: string, id?: string | null][]) =>
    administrator.put<DiagnosticNode[]>(path(), { Nodes: nodes.map(([Name, Id = null], at) => ({ Id, Name, SortOrder: at + 1 })) })

  test('are saved as a whole: two can change their names, and one that a colleague deleted comes back', async () => {
    const { content: nodes } = await save(['Двигатель'], ['Подвеска'], ['Тормоза'])
    const [engine, suspension, brakes] = nodes.map((node) => node.Id)
    // Leaves out the brakes and thereby deletes them, as a colleague might while somebody else
    // still has the old list open.
    await save(['Двигатель', engine], ['Подвеска', suspension])

    // Sends the deleted node with its former id and swaps the names of the other two. Saved row by
    // row, the swap would briefly give two nodes the same name.
    const { content } = await save(['Тормоза', brakes], ['Подвеска', engine], ['Двигатель', suspension])
    expect(content.map((node) => [node.Name, node.SortOrder])).toEqual([['Тормоза', 1], ['Подвеска', 2], ['Двигатель', 3]])
    // Only the swapped nodes are held to their ids; the one that came back is left out of this
    // check.
    expect(content.slice(1).map((node) => node.Id)).toEqual([engine, suspension])
    expect((await administrator.get(path())).content).toEqual(content)
  })

  test('keep their names apart, whatever the case', async () => {
    await save(['Шины'])
    expect(await save(['Ёлочка'], [' '])).toMatchObject({ status: 400, errors: ['Пустое имя в строке 2'] })
    expect(await save(['Ёлочка'], ['Шины'], [' ёЛОЧКА '])).toMatchObject({ status: 400, errors: ['Повторяющееся имя: «ёЛОЧКА»'] })
    // Neither refused save may have touched the directory stored before.
    expect((await administrator.get<DiagnosticNode[]>(path())).content).toMatchObject([{ Name: 'Шины' }])
  })

  test('stay apart too when several people save at once', async () => {
    // All five bring the same two names, so each has to replace what the one before it stored. The
    // result is two nodes, not ten, and nobody is refused.
    const replies = await Promise.all(Array.from({ length: 5 }, () => save(['Двигатель'], ['Подвеска'])))
    expect(replies.map((reply) => reply.status)).toEqual([200, 200, 200, 200, 200])
    expect((await administrator.get<DiagnosticNode[]>(path())).content.map((node) => node.Name)).toEqual(['Двигатель', 'Подвеска'])
  })
})

describe('posts', () => {
  const path = () => `accounts/${accountId}/auto-service-posts`
  const post = (Name: string, SortOrder = 1, IsActive = true) => ({ Name, SortOrder, IsActive })

  test('stand in their own order, inactive ones among them', async () => {
    // Added one after another, with two posts sharing the position 2. «Ёмкость» was added after
    // «Яма» but comes before it, so equal positions go by name.
    for (const each of [post('Яма', 2), post('Ёмкость', 2, false), post('Подъёмник', 1)]) await administrator.post(path(), each)
    expect((await administrator.get<ServicePost[]>(path())).content.map((post) => post.Name)).toEqual(['Подъёмник', 'Ёмкость', 'Яма'])
  })

  test('of two people who add the same name at once one is refused', async () => {
    // The names differ only in case and outer blanks, so they count as the same.
    const replies = await Promise.all([administrator.post(path(), post('Подъёмник 1')), administrator.post(path(), post(' ПОДЪЁМНИК 1 '))])
    // Either request may win, hence the sorted statuses, and the pattern below ignores case
    // because the message may quote either spelling.
    expect(replies.map((reply) => reply.status).toSorted()).toEqual([200, 409])
    const refused = replies.find((reply) => reply.status === 409)!
    expect(refused.errors).toEqual([expect.stringMatching(/^Пост с названием «подъёмник 1» уже есть\. Выберите другое название$/i)])
  })

  test('a deleted post leaves its orders planned, but without a post', async () => {
    const Id = await makePost(db, accountId)
    const PlannedStartAt = '2026-05-04T07:00:00.000Z'
    const order = await makeOrder(db, accountId, { AssignedPostId: Id, PlannedStartAt })
    expect((await administrator.delete(`${path()}/${Id}`)).status).toBe(200)
    // Only the post is taken off the order; the planned start has to survive.
    expect(await db.select().from(orders).where(eq(orders.Id, order))).toMatchObject([{ AssignedPostId: null, PlannedStartAt }])
  })

  test('posts can be deleted while everybody works on their orders', async () => {
    const client = await makeClient(db, accountId)
    const part = { Name: 'Свеча', SupplierCode: 'manual', PurchasePrice: 350, SalePrice: 455, Quantity: 4, MarkupPercent: 30 }
    // Which requests collide is up to chance, so the clash is repeated with fresh posts and
    // orders.
    for (let round = 1; round <= 5; round++) {
      const posts = [await makePost(db, accountId), await makePost(db, accountId)]
      const paths = await Promise.all(
        Array.from({ length: 8 }, async (_, at) => `accounts/${accountId}/auto-service-orders/${await makeOrder(db, accountId, { ClientId: client, AssignedPostId: posts[at % 2] })}`),
      )
      const loaded = await Promise.all(paths.map((order) => administrator.get<WorkOrder>(order)))
      // Eleven requests at once: eight orders each move to the other post, their common client is
      // renamed, and both posts are deleted. They touch the same rows from different sides, which
      // could end in a deadlock or a reference to a vanished post; no reply may carry an error.
      const replies = await Promise.all([
        ...loaded.map(({ content }, at) => administrator.put(paths[at]!, { ...content, Parts: [part], AssignedPostId: posts[(at + 1) % 2] })),
        administrator.put(`accounts/${accountId}/auto-service-clients/${client}`, { ClientType: 0, LastName: 'Ежова', FirstName: `Марина ${round}` }),
        ...posts.map((post) => administrator.delete(`${path()}/${post}`)),
      ])
      expect(replies.flatMap((reply) => reply.errors)).toEqual([])
    }
  })

  test('a post keeps its own name, but takes no other', async () => {
    const Id = await makePost(db, accountId, { Name: 'Яма' })
    // An inactive post still holds its name, so «стенд» is refused further down. «Мойка» belongs
    // to another account and stays free to use here.
    await makePost(db, accountId, { Name: 'Стенд', IsActive: false })
    await makePost(db, (await makeAccount(db)).accountId, { Name: 'Мойка' })

    // The post differs from its own old name only in case, and must not be taken for its own
    // duplicate.
    expect((await administrator.put(`${path()}/${Id}`, post('яма', 3, false))).content).toEqual({ Id, ...post('яма', 3, false) })
    expect((await administrator.put(`${path()}/${Id}`, post('Мойка'))).status).toBe(200)
    expect(await administrator.put(`${path()}/${Id}`, post('стенд'))).toMatchObject({
      status: 409,
      errors: ['Пост с названием «стенд» уже есть. Выберите другое название'],
    })
    expect(await administrator.put(`${path()}/${Id}`, post(' '))).toMatchObject({ status: 400, errors: ['Название поста обязательно'] })
  })
})
