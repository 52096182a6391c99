import { expect, it } from 'vitest'
import { OrderStatus } from '../../../records/orders'
import { type Obstacle, putInOrder, type Store, storeInTurn } from './storeInTurn'

const { InProgress, Completed, Closed } = OrderStatus

/** What is stored on the way, where some parts meet an obstacle. */
async function store(from: OrderStatus, to: OrderStatus, obstacles: Record<string, Obstacle> = {}) {
  const stored: string[] = []
  const part =
    (name: string): Store =>
    async () => {
      stored.push(name)
      return obstacles[name]
    }
  const parts = { begun: [part('defect')], order: part('order'), status: part('status'), beside: [part('inspection'), part('photos')] }
  const left = await storeInTurn(putInOrder(from, to, parts))
  return { stored: stored.join(' '), left }
}

it.each([
  ['as it is', InProgress, InProgress, 'defect order inspection photos'],
  ['when it is finished', InProgress, Completed, 'defect inspection photos order'],
  ['when it is closed, before it refuses them', Completed, Closed, 'defect inspection photos order'],
  ['when it is opened, once it takes them again', Closed, Completed, 'status defect order inspection photos'],
])('the parts of an order are stored %s', async (_, from, to, expected) => {
  expect(await store(from, to)).toEqual({ stored: expected, left: undefined })
})

it('what fails holds the rest, but for what nobody could put right', async () => {
  const lost = { error: 'Ошибка сервера', status: 0 }
  const forbidden = { error: 'Осмотр: нет доступа', status: 403, isFinal: true }
  expect(await store(InProgress, Completed, { inspection: lost })).toEqual({ stored: 'defect inspection', left: lost })
  expect(await store(InProgress, Completed, { inspection: forbidden })).toEqual({ stored: 'defect inspection photos order', left: forbidden })
  expect(await store(InProgress, Completed, { inspection: forbidden, order: lost })).toMatchObject({ left: { error: 'Осмотр: нет доступа\nОшибка сервера', status: 0 } })
})
