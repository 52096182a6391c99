import { sql } from 'drizzle-orm'
import { expect, test, vi } from 'vitest'
import { account } from '../core/access'
import type { AccountRequest } from '../core/requests'
import { openShop } from '../testing/openShop'
import { useTestServer } from '../testing/testServer'
import { getDocument } from './getDocument'
import type { Letterhead } from './printedDocument'

const describeEndless = async ({ tx }: AccountRequest) => {
  const texts = await tx.execute<{ text: string }>(sql`select repeat('x', 1000000) as text from generate_series(1, 21)`)
  return { title: 'Акт', content: texts.rows.map(({ text }) => ({ kind: 'paragraph', look: 'body', text }) as const) }
}
const describeWith = (letterhead: Letterhead) => async () => ({ title: 'Заказ-наряд', letterhead, content: [] })

useTestServer([
  getDocument('broken', account, 'pdf', describeWith({ lines: [], logo: { png: Uint8Array.of(1), width: 1, height: 1 } })),
  getDocument('endless', account, 'pdf', describeEndless),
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

test('a document of thousands of pages is refused before anybody makes it', async () => {
  const { administrator: user } = await openShop()
  expect(await user.get('endless')).toMatchObject({ status: 400, errors: ['Некорректный запрос'] })
})
