import { beforeAll, expect, test } from 'vitest'
import type { OrderListItem } from '../../../records/orders'
import { db } from '../../core/database'
import { makeAccount } from '../../sample/builders/operator'
import { makeOrder } from '../../sample/builders/orders'
import { makeSampleCatalogue } from '../../sample/catalogue'
import { makeSampleClients } from '../../sample/clients'
import { makeSampleDocuments } from '../../sample/documents'
import { makeSampleOrders } from '../../sample/orders'
import { median, slowest, timeMs } from '../../testing/measure'
import { signIn, useTestServer } from '../../testing/testServer'

useTestServer()

let listOrders: () => Promise<unknown>
let makeDocument: () => Promise<unknown>

beforeAll(async () => {
  const { accountId, administratorId } = await makeAccount(db)
  const catalogue = await makeSampleCatalogue(db, accountId)
  await makeSampleClients(db, accountId)
  await makeSampleOrders(db, accountId, catalogue)
  await makeSampleDocuments(db, accountId)
  const orderId = await makeOrder(db, accountId, { Services: Array.from({ length: 20 }, () => ({})), Parts: Array.from({ length: 20 }, () => ({})) })

  const user = await signIn(administratorId)
  const path = `accounts/${accountId}/auto-service-orders`
  listOrders = async () => expect((await user.get<OrderListItem[]>(path)).content).toHaveLength(50)
  makeDocument = async () => expect((await user.get(`${path}/${orderId}/work-order-pdf`)).status).toBe(200)
  // A shop's documents are made one after the other, by one worker, which reads its fonts now.
  await makeDocument()
})

test('a work order with 40 lines', async () => {
  const times: number[] = []
  for (let run = 0; run < 20; run++) times.push(await timeMs(makeDocument))
  console.log(`Work order with 40 lines as PDF: ${median(times).toFixed(0)} ms (95 of 100 within ${slowest(times).toFixed(0)} ms, at most 300)`)
  expect(slowest(times)).toBeLessThan(300)
})

test('documents hold up no other request', async () => {
  const alone: number[] = []
  while (alone.length < 100) alone.push(await timeMs(listOrders))

  const beside: number[] = []
  for (let run = 0; run < 5; run++) {
    let areReady = false
    const documents = Promise.all(Array.from({ length: 10 }, makeDocument)).finally(() => (areReady = true))
    while (!areReady) beside.push(await timeMs(listOrders))
    await documents
  }
  console.log(`Order list: 95 of 100 within ${slowest(alone).toFixed(1)} ms; while ten documents are being made, within ${slowest(beside).toFixed(1)} ms`)
  expect(slowest(beside)).toBeLessThan(50)
})
