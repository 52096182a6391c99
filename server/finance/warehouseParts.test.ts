import { expect, test } from 'vitest'
import type { WarehousePart } from '../../records/finance'
import { db } from '../core/database'
import { makeWarehousePart } from '../sample/builders/finance'
import { daysAgo } from '../sample/daysAgo'
import { openShop } from '../testing/openShop'
import { useTestServer } from '../testing/testServer'

useTestServer()

test('the stock shows what was ordered last first, and where it is', async () => {
  const { accountId, path, administrator } = await openShop()
  const pieces = (ReceivedQuantity: number, CurrentQuantity: number) => ({ ReceivedQuantity, CurrentQuantity })
  await makeWarehousePart(db, accountId, { Name: 'Фильтр', OrderedAt: daysAgo(3), ...pieces(2, 0) })
  await makeWarehousePart(db, accountId, { Name: 'Свеча', OrderedAt: daysAgo(1), ...pieces(0, 0) })
  await makeWarehousePart(db, accountId, { Name: 'Колодки', OrderedAt: daysAgo(2), ...pieces(4, 1) })

  const { content } = await administrator.get<WarehousePart[]>(`${path}/warehouse-parts`)
  expect(content.map((part) => [part.Name, part.StatusName])).toEqual([
    ['Свеча', 'Заказано'],
    ['Колодки', 'На складе'],
    ['Фильтр', 'Списано в заказ'],
  ])
})
