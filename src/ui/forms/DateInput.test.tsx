import { fireEvent, render, screen } from '@testing-library/react'
import { useState } from 'react'
import { expect, it } from 'vitest'
import { DateInput } from './DateInput'

function Field({ type, start }: { type: string; start: string }) {
  const [value, setValue] = useState(start)
  return (
    <>
      <DateInput type={type} aria-label="Дата" value={value} onChange={({ target }) => setValue(target.value)} />
      <output>{value}</output>
    </>
  )
}

it.each([
  ['date', '0027-02-28', '2027-02-28'],
  ['date', '0098-03-15', '1998-03-15'],
  ['date', '2027-02-28', '2027-02-28'],
  ['datetime-local', '0027-02-28T09:30', '2027-02-28T09:30'],
])('completes a year of two digits: %s %s', (type, start, complete) => {
  render(<Field type={type} start={start} />)
  fireEvent.blur(screen.getByLabelText('Дата'))
  expect(screen.getByRole('status').textContent).toBe(complete)
})
