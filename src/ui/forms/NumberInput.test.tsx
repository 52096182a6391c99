import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { useState } from 'react'
import { expect, it } from 'vitest'
import { NumberInput } from './NumberInput'

const atLeastOne = (typed: number | null) => Math.max(typed ?? 1, 1)

it.each([
  { keys: '2200', value: 2200, shown: '2 200' },
  { keys: '9,5', value: 9.5, shown: '9,5' },
  { keys: '9.5', value: 9.5, shown: '9,5' },
  { keys: '12.345,50', value: 12_345.5, shown: '12 345,5' },
  { keys: '-12,345.50', value: -12_345.5, shown: '-12 345,5' },
  { keys: '12,34,567.50', value: 1_234_567.5, shown: '1 234 567,5' },
  { keys: '1,125', value: 1.125, shown: '1,125' },
  { keys: '12.5,', value: 12.5, shown: '12,5' },
  { keys: '12.345', value: 12_345, shown: '12 345', integer: true },
  { keys: '1,23,456', value: 123_456, shown: '123 456', integer: true },
  { keys: '-100', value: -100, shown: '-100' },
  { keys: '-', value: null, shown: '' },
  { keys: '12,75', value: 12, shown: '12', integer: true },
  { keys: '{Backspace}5', value: 5, shown: '5', correct: atLeastOne },
  { keys: '0', value: 1, shown: '1', correct: atLeastOne },
])('reads "$keys" as $value and then shows "$shown"', async ({ keys, value, shown, ...rules }) => {
  let latest: number | null = 1
  function Field() {
    const [number, setNumber] = useState<number | null>(1)
    latest = number
    return <NumberInput value={number} onChange={setNumber} {...rules} />
  }
  render(<Field />)
  const field = screen.getByRole<HTMLInputElement>('textbox')
  await userEvent.tripleClick(field)
  await userEvent.keyboard(keys)
  expect(latest).toBe(value)
  await userEvent.tab()
  expect(field.value.replaceAll('\u00A0', ' ')).toBe(shown)
})
