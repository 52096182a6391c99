import { expect, test } from 'vitest'
import { parseJson } from './parseJson'

const nested = (levels: number) => '['.repeat(levels) + ']'.repeat(levels)

test.each([
  ['ten lists within each other', nested(10), true],
  ['eleven', nested(11), false],
  ['as many side by side', `[${'{"a":[]},'.repeat(20)}1]`, true],
  ['a hundred thousand records side by side', `[${'{},'.repeat(100_000)}1]`, true],
  ['one more', `[${'{},'.repeat(100_001)}1]`, false],
  ['commas in a text', JSON.stringify([','.repeat(200_000)]), true],
  ['brackets in a text', JSON.stringify(['"\\', '['.repeat(20)]), true],
  ['a list that never ends', '[', false],
])('%s', (_title, json, isReadable) => {
  const content = parseJson(json)
  expect(content).toEqual(isReadable ? JSON.parse(json) : expect.any(Symbol))
})
