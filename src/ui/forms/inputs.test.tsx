import { fireEvent, render, screen } from '@testing-library/react'
import { useState } from 'react'
import { expect, it, vi } from 'vitest'
import { Modal } from '../dialogs/Modal'
import { CreatableCombobox } from './CreatableCombobox'
import { TextInput } from './inputs'

function Phone() {
  const [phone, setPhone] = useState('')
  return (
    <>
      <TextInput type="tel" value={phone} onChange={({ target }) => setPhone(target.value)} />
      <output>{phone}</output>
    </>
  )
}

it('writes the digits 0 to 9 once the keyboard has put a number together, and not before', () => {
  render(<Phone />)
  const field = screen.getByRole<HTMLInputElement>('textbox')
  fireEvent.compositionStart(field)
  for (const value of ['１', '１３']) {
    fireEvent.input(field, { target: { value }, isComposing: true })
    expect(field.value).toBe(value)
  }
  fireEvent.compositionEnd(field)
  expect([field.value, screen.getByRole('status').textContent]).toEqual(['13', '13'])
})

it('leaves the keys to a keyboard that is putting a word together', () => {
  const [choose, close] = [vi.fn(), vi.fn()]
  render(
    <Modal open onClose={close} title="Клиент">
      <CreatableCombobox items={[{ id: 'li', label: '李娜' }]} value="" onChange={choose} />
    </Modal>,
  )
  const field = screen.getByRole('combobox')
  fireEvent.click(field)
  fireEvent.input(field, { target: { value: '李' } })
  for (const key of ['Enter', 'Escape']) fireEvent.keyDown(field, { key, isComposing: true })
  expect([choose, close].map((call) => call.mock.calls.length)).toEqual([0, 0])
  screen.getByRole('option')
  fireEvent.keyDown(field, { key: 'Enter' })
  expect(choose).toHaveBeenCalledWith('li')
})
