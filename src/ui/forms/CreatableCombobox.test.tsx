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

it.each([
  { typed: 'газ', taken: 'ГАЗ' },
  { typed: 'се', taken: 'Семёнов' },
  { typed: 'ен', taken: 'Есенин' },
  { typed: 'Канат', taken: 'Канат' },
])('takes on Enter whom "$typed" means: $taken', async ({ typed, taken }) => {
  const { field } = renderField({ items: ['Есенин', 'Семёнов', 'ГАЗель', 'ГАЗ', 'Қанат', 'Канат'].map((label) => ({ id: label, label })) })
  await user.type(field, `${typed}{Enter}`)
  expect(field.value).toBe(taken)
})

it('gives up what was typed on Escape', async () => {
  const { field, onChange, onClose } = renderField()
  await user.type(field, 'fo')
  expect(choices()).toEqual(['Ford'])
  await user.keyboard('{Escape}')
  expect([field.value, choices()]).toEqual(['Lada', []])
  expect([onChange, onClose].map((call) => call.mock.calls.length)).toEqual([0, 0])

  await user.keyboard('{Escape}')
  expect(onClose).toHaveBeenCalledOnce()
})

it.each([
  { keys: 'for', left: 'for', marked: true },
  { keys: 'Москвич', left: 'Москвич', marked: true, allowCreate: true },
  { keys: '{ArrowDown}', left: 'Lada', marked: false },
  { keys: 'f{Backspace}', left: 'Lada', marked: false },
  { keys: 'Lada', left: 'Lada', marked: false },
])('chooses nothing when it is left: "$keys" leaves "$left"', async ({ keys, left, marked, ...props }) => {
  const { field, onChange } = renderField(props)
  for (const leave of [() => user.tab(), () => user.click(screen.getByText('Автомобиль'))]) {
    await user.click(field)
    await user.clear(field)
    await user.keyboard(keys)
    await leave()
    expect([field.value, field.ariaInvalid, choices()]).toEqual([left, String(marked), []])
    // Nothing is pointed at in a list that is closed.
    expect(field.getAttribute('aria-activedescendant')).toBeNull()
    expect(screen.queryAllByText('Выберите из списка')).toHaveLength(marked ? 1 : 0)
  }
  expect(onChange).not.toHaveBeenCalled()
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

it.each([
  { key: '{Enter}', shown: 'ГАЗ' },
  { key: '{Enter}{Tab}', shown: 'газ' },
  { key: '{Tab}', shown: 'газ' },
])('takes the answer that comes after $key only where somebody waits for it', async ({ key, shown }) => {
  const { field, onChange, answer } = renderField({ onSearch: () => {}, searching: true })
  await user.type(field, `газ${key}`)
  expect([field.value, onChange.mock.calls]).toEqual(['газ', []])
  answer()
  expect(field.value).toBe(shown)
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
