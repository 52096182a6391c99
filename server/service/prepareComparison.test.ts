import { expect, test } from 'vitest'
import { nameState } from '../../records/nameState'
import { anybody } from '../core/access'
import { get, List, put } from '../core/requests'
import { ask, useTestServer } from '../testing/testServer'

const rows = (length: number) => Array.from({ length }, (_, at) => ({ Name: `Иванов 🔧 ${at}`, Note: null, Left: undefined, LastLoginAt: Math.random(), Price: at / 3 }))
const orders = rows(20_000)

useTestServer([
  get<object[]>('pages', anybody, () => new List(orders.slice(0, 10), 20_000)),
  get<object[]>('long-list', anybody, () => orders),
  get<object>('long-record', anybody, () => ({ OrderCount: Math.random(), Left: undefined, Notes: '🔧\ud83d'.repeat(100_000), Users: [{ Orders: orders, OrderCount: Math.random() }] })),
  get<object>('other', anybody, () => ({ OrderCount: 1 })),
  get<null>('nothing', anybody, () => null),
  put('record', anybody, () => {}),
])

test.each(['pages', 'long-list', 'long-record', 'other', 'nothing'])('client and back end give the same name to what is shown: %s', async (path) => {
  const { content } = await ask('GET', path)
  const save = (state: string) => ask('PUT', 'record', {}, { headers: { 'if-unchanged': `${state} api/${path}` } })
  expect((await save(nameState(content))).status).toBe(200)
  expect((await save(nameState({ content }))).status).toBe(412)
})
