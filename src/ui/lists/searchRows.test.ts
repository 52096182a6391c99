import { expect, test } from 'vitest'
import { searchRows } from './searchRows'

test.each([
  ['ibrahim', 'İbrahim Yıldırım'],
  ['YILDIRIM', 'İbrahim Yıldırım'],
  ['семен', 'Семёнов Илья'],
  ['٥٥٥', '+7 900 555-01-12'],
  ['muller', 'Müller'],
  ['ŞÜKRÜ', 'sukru'],
  ['GROSSMANN', 'Großmann'],
  ['Касымов', 'Қасымов'],
  ["yo'ldosh", 'Yoʻldoshev'],
  ['فاطمه', 'فاطمة'],
])('"%s" finds %s', (search, name) => {
  expect(searchRows([name, 'Гусев'], search, (row) => [row])).toEqual([name])
})

test.each(['+7 900 555-01-12', '8 (900) 555 01 12', '79005550112', '900 5550', '0112', '8900', '٩٠٠ ٥٥٥'])('"%s" finds a phone, however it is stored, and no other number', (search) => {
  const phones = ['+7 (900) 555-01-12', '89005550112', '900-555-01-12 Вера']
  const others = ['+7 (905) 170-05-55', null]
  const rows = [...phones, ...others].map((phone) => ({ name: 'Гусев', phone }))
  expect(searchRows(rows, search, ({ name }) => [name], ({ phone }) => phone).map(({ phone }) => phone)).toEqual(phones)
})

test.each([
  ['050 123 45 67', '+994 50 123 45 67'],
  ['+994 50 123 45 67', '050 123 45 67'],
  ['8 029 123-45-67', '+375 (29) 123-45-67'],
])('"%s" finds %s', (search, Phone) => {
  expect(searchRows([{ Phone }], search, () => [], (row) => row.Phone)).toHaveLength(1)
})
