import { expect, test } from 'vitest'
import { userInitials } from './userInitials'

test.each([
  ['Иван', 'Петров', 'ivan@example.ru', 'ПИ'],
  [' иван ', '', 'ivan@example.ru', 'И'],
  ['', ' ', ' ivan@example.ru', 'I'],
  ['', '', ' ', '?'],
])('the avatar of "%s" "%s" <%s> shows %s', (firstName, lastName, email, initials) => {
  expect(userInitials(firstName, lastName, email)).toBe(initials)
})
