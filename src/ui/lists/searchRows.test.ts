import { expect, test } from 'vitest'
import { searchRows } from './searchRows'

test.each([
  ['ibrahim', 'İbrahim Yıldırım'],
  ['YILDIRIM', 'İbrahim Yıldırım'],
  ['семен', 'Семёнов Илья'],
  ['٥٥٥', '+7 900 555-01-12'],
  ['muller', 'Müller'],
  ['ŞÜKRÜ', 'sukru'],
])('"%s" finds %s', (search, name) => {
  expect(searchRows([name, 'Гусев'], search, (row) => [row])).toEqual([name])
})
