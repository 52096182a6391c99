import { expect, test, vi } from 'vitest'
import { account } from '../core/access'
import { openShop } from '../testing/openShop'
import { useTestServer } from '../testing/testServer'
import { getDocument } from './getDocument'
import type { Letterhead } from './printedDocument'

const describeWith = (letterhead: Letterhead) => async () => ({ title: 'Заказ-наряд', letterhead, content: [] })

useTestServer([
  getDocument('broken', account, 'pdf', describeWith({ lines: [], logo: { png: Uint8Array.of(1), width: 1, height: 1 } })),
  getDocument('sound', account, 'pdf', describeWith({ lines: [] })),
])

test('a document that fails leaves the others alone, and its cause in the log', async () => {
  const log = vi.spyOn(console, 'error').mockImplementation(() => {})
  const { administrator: user } = await openShop()
  const paths = ['sound', 'broken', 'sound', 'broken', 'broken', 'sound']
  const replies = await Promise.all(paths.map((path) => user.get(path)))
  expect(replies.map(({ status }) => status)).toEqual([200, 500, 200, 500, 500, 200])

  const [text] = replies[1]!.errors
  const [, code] = /^Ошибка при формировании документа\. Код для поддержки: (\w{8})$/.exec(text!)!
  expect(log).toHaveBeenCalledWith(expect.stringContaining(code!), expect.objectContaining({ message: expect.stringContaining('Invalid image') }))
})
