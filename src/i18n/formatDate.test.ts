import { expect, it } from 'vitest'
import { formatDate } from './formatDate'

it('shows a year that was typed as "27" for what it is', () => {
  expect(formatDate('0027-02-01')).toBe('01.02.0027')
})
