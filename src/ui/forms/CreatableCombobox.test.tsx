import { act, render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { type ComponentProps, useState } from 'react'
import { expect, it, vi } from 'vitest'
import { Modal } from '../dialogs/Modal'
import { CreatableCombobox } from './CreatableCombobox'
import { FormField } from './FormField'

const user = userEvent.setup()
const makes = ['Ford', 'Lada', 'ГАЗ', 'УАЗ'].map((label) => ({ id: `id-${label}`, label }))

function renderField(props: Partial<ComponentProps<typeof CreatableCombobox>> = {}) {
  const onChange = vi.fn()
  const onSubmit = vi.fn((event: { preventDefault: () => void }) => event.preventDefault())
  const onClose = vi.fn()
  let answer = () => {}
  function Field() {
    const [value, setValue] = useState(props.value ?? 'id-Lada')
    const [searching, setSearching] = useState(props.searching)
    answer = () => act(() => setSearching(false))
    return (
      <Modal open onClose={onClose} title="Автомобиль">
        <form onSubmit={onSubmit}>
          <FormField label="Марка">
            <CreatableCombobox
              items={makes}
              {...props}
              value={value}
              searching={searching}
              onChange={(id) => {
                onChange(id)
                setValue(id)
              }}
            />
          </FormField>
          <button type="submit">Сохранить</button>
        </form>
      </Modal>
    )
  }
  render(<Field />)
  return { field: screen.getByRole<HTMLInputElement>('combobox', { name: 'Марка' }), onChange, onSubmit, onClose, answer: () => answer() }
}

const choices = () => screen.queryAllByRole('option').map((option) => option.textContent)

it('is operated by the keyboard alone', async () => {
  const { field, onChange, onSubmit } = renderField()
  await user.tab()
  await user.tab()
  expect(field).toBe(document.activeElement)
  expect(choices()).toEqual(['Ford', 'Lada', 'ГАЗ', 'УАЗ'])

  await user.keyboard('{ArrowDown}{ArrowDown}{Enter}')
  expect(onChange.mock.lastCall).toEqual(['id-УАЗ'])
  expect([field.value, choices()]).toEqual(['УАЗ', []])

  await user.keyboard('аз{ArrowUp}{Enter}')
  expect(field.value).toBe('УАЗ')
  await user.keyboard('for{Enter}')
  expect(field.value).toBe('Ford')
  expect(onSubmit).not.toHaveBeenCalled()

  await user.keyboard('{Enter}')
  expect(onSubmit).toHaveBeenCalledOnce()
})

it('closes its list without a choice on Escape and on a press elsewhere', async () => {
  const { field, onChange, onClose } = renderField()
  const leave = [() => user.keyboard('{Escape}'), () => user.click(screen.getByText('Автомобиль'))]
  for (const close of leave) {
    await user.click(field)
    await user.keyboard('fo')
    expect(choices()).toEqual(['Ford'])
    await close()
    expect([field.value, choices()]).toEqual(['Lada', []])
  }
  expect([onChange, onClose].map((call) => call.mock.calls.length)).toEqual([0, 0])

  await user.keyboard('{Escape}')
  expect(onClose).toHaveBeenCalledOnce()
})

it.each([
  { keys: 'for', shown: 'Ford' },
  { keys: 'Москвич', shown: 'Москвич', allowCreate: true },
  { keys: 'Газ', shown: 'ГАЗ', items: [{ id: 'id-ГАЗель', label: 'ГАЗель' }, ...makes] },
  { keys: '{ArrowDown}', shown: 'ГАЗ' },
  { keys: '', shown: 'Lada' },
  { keys: 'f{Backspace}', shown: 'Lada' },
])('takes on Tab what "$keys" has highlighted, the entry of that name first: $shown', async ({ keys, shown, ...props }) => {
  const { field } = renderField(props)
  await user.click(field)
  if (keys) await user.keyboard(keys)
  await user.tab()
  expect([field.value, choices(), document.activeElement?.textContent]).toEqual([shown, [], 'Сохранить'])
})

it.each([
  { typed: 'ford', offered: ['Ford'] },
  { typed: 'Fo', offered: ['Ford', '+ Добавить «Fo»'] },
  { typed: 'ford ', offered: ['+ Добавить «ford»'] },
  { typed: ' ', offered: ['Ничего не найдено'] },
])('offers to add «$typed» only where no such choice is listed', async ({ typed, offered }) => {
  const { field } = renderField({ allowCreate: true })
  await user.type(field, typed)
  expect(choices()).toEqual(offered)
})

it('gives a new entry by its name', async () => {
  const { field, onChange } = renderField({ allowCreate: true })
  await user.type(field, ' Москвич ')
  await user.click(screen.getByText('+ Добавить «Москвич»'))
  expect(onChange.mock.calls).toEqual([['new:Москвич']])
  expect(field.value).toBe('Москвич')
})

it('chooses from what the server has found only once that answers what was typed', async () => {
  const onSearch = vi.fn()
  const { field, onChange, answer } = renderField({ value: 'client-7', selectedLabel: 'ООО «Север»', onSearch, searching: true })
  expect(field.value).toBe('ООО «Север»')

  await user.type(field, '77')
  expect(onSearch.mock.calls).toEqual([[''], ['7'], ['77']])
  expect(choices()).toHaveLength(makes.length)
  await user.keyboard('{ArrowDown}')
  await user.click(screen.getByText('ГАЗ'))
  expect(onChange).not.toHaveBeenCalled()

  answer()
  await user.keyboard('{Enter}')
  expect(onChange.mock.calls).toEqual([['id-Ford']])
})

it.each(['{Tab}', '{Enter}'])('keeps a text that is left by %s during a search until the answer is there', async (key) => {
  const { field, onChange, answer } = renderField({ onSearch: () => {}, searching: true })
  await user.type(field, `газ${key}`)
  expect([field.value, choices(), field.dataset.faulty]).toEqual(['газ', [], 'true'])
  answer()
  expect([field.value, onChange.mock.calls]).toEqual(['ГАЗ', [['id-ГАЗ']]])
})

it('keeps and marks a text that nothing is found for, until something else is chosen', async () => {
  const { field, onChange } = renderField()
  await user.type(field, 'Форд')
  await user.tab()
  screen.getByText('Ничего не найдено', { selector: 'p' })
  expect([field.value, field.ariaInvalid]).toEqual(['Форд', 'true'])

  await user.click(field)
  await user.keyboard('{Escape}')
  expect([field.value, field.ariaInvalid, onChange.mock.calls]).toEqual(['Lada', 'false', []])
})
