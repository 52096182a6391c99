import { text } from 'node:stream/consumers'
import { expect, test } from 'vitest'
import { hasLongList, JsonText } from './JsonText'

const rows = (length: number) => Array.from({ length }, (_, at) => ({ Name: `«Фильтр» \\ ${at}`, Price: at / 4, Note: null, Left: undefined }))

test.each<[string, object, boolean]>([
  ['a usual list', { Content: rows(100) }, false],
  ['a long one', { Status: 200, Errors: [], Content: rows(1234), TotalCount: null }, true],
  ['a report with long details', { Content: { Masters: [{ Details: rows(101), Paid: undefined, Balance: 5 }, { Details: [] }], Total: 1 } }, true],
])('%s is written like any other JSON', async (_title, record, isLong) => {
  expect(hasLongList(record)).toBe(isLong)
  expect(await text(new JsonText(record))).toBe(JSON.stringify(record))
})
