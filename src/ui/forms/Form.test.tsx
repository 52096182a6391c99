import { act, render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { lazy, useState } from 'react'
import { MemoryRouter, Route, Routes, useNavigate } from 'react-router'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import type { ApiResponse } from '../../../records/api'
import { FormDialog } from '../dialogs/FormDialog'
import { Form } from './Form'
import { PageFormButtons, SubmitButton } from './SubmitButton'
import { TextField } from './TextField'

interface Master {
  FullName: string
}

const onSaved = vi.fn<(stored: Master, isOpen: boolean) => void>()
/** The answers that the forms still wait for, by the name that was sent. */
const waiting = new Map<string, (reply: Partial<ApiResponse<Master>>) => void>()

const send = (name: string) =>
  new Promise<ApiResponse<Master>>((resolve, reject) => {
    if (waiting.has(name)) throw new Error('sent twice')
    waiting.set(name, (reply) => (reply.Errors || reply.Content ? resolve({ Status: 200, ...reply }) : reject(new TypeError('Failed to fetch'))))
  })

async function answer(name: string, reply: Partial<ApiResponse<Master>> = {}) {
  const resolve = waiting.get(name)
  waiting.delete(name)
  await act(async () => resolve?.(reply))
}

function MasterDialog({ onClose }: { onClose: () => void }) {
  const [name, setName] = useState('')
  return (
    <FormDialog title="Новый мастер" send={() => send(name)} onSaved={onSaved} onClose={onClose}>
      <TextField required label="ФИО" value={name} onChange={setName} />
    </FormDialog>
  )
}

/** A page whose form has a field with a dialog of its own. */
function OrderPage() {
  const navigate = useNavigate()
  const [number, setNumber] = useState('')
  const [isAdding, setIsAdding] = useState(false)
  return (
    <Form send={() => send(number)} onDone={() => void navigate('/orders')}>
      <TextField required label="Номер" value={number} onChange={setNumber} />
      <button type="button" onClick={() => setIsAdding(true)}>
        Новый мастер
      </button>
      {isAdding && <MasterDialog onClose={() => setIsAdding(false)} />}
      <PageFormButtons backTo="/" submitLabel="Создать" busyLabel="Создание…" />
    </Form>
  )
}

let showOrders: () => Promise<void>

beforeEach(() => {
  waiting.clear()
  onSaved.mockClear()
  const OrdersPage = lazy<() => string>(
    () =>
      new Promise((resolve) => {
        showOrders = () => act(async () => resolve({ default: () => 'Заказы' }))
      }),
  )
  vi.stubGlobal('innerWidth', 1440)
  render(
    <MemoryRouter>
      <Routes>
        <Route path="/" element={<OrderPage />} />
        <Route path="/orders" element={<OrdersPage />} />
      </Routes>
    </MemoryRouter>,
  )
})

afterEach(() => vi.unstubAllGlobals())

const field = (name: string) => screen.getByRole<HTMLInputElement>('textbox', { name })
const press = (name: string) => userEvent.click(screen.getByRole('button', { name }))

it('is sent only without errors, which wait for the first try', async () => {
  expect(field('Номер').ariaInvalid).toBe('false')
  await press('Создать')
  expect(document.activeElement).toBe(field('Номер'))
  screen.getByText('Обязательное поле')
  expect([...waiting]).toEqual([])

  await userEvent.type(field('Номер'), '  ')
  screen.getByText('Обязательное поле')
  await userEvent.type(field('Номер'), '7')
  expect(screen.queryByText('Обязательное поле')).toBeNull()
})

it('shows a failure once, keeps what was typed, and is sent again as it is then', async () => {
  const mayLeave = () => window.dispatchEvent(new Event('beforeunload', { cancelable: true }))
  await userEvent.type(field('Номер'), '7{Enter}')
  expect(mayLeave(), 'it may have sent nothing yet').toBe(false)
  await answer('7', { Errors: ['Номер занят', 'И ещё'] })
  expect(screen.getByRole('alert').textContent).toBe('Номер занят, И ещё')
  expect(mayLeave()).toBe(true)

  await userEvent.type(field('Номер'), '8{Enter}')
  expect(screen.queryByRole('alert')).toBeNull()
  await answer('78')
  expect(screen.getByRole('alert').textContent).toBe('Ошибка сервера. Попробуйте ещё раз.')
  expect(field('Номер').value).toBe('78')
})

it('takes no second press and no further text until the next screen is there', async () => {
  await userEvent.type(field('Номер'), '7')
  await userEvent.dblClick(screen.getByRole('button', { name: 'Создать' }))
  await answer('7', { Content: { FullName: '' } })
  await press('Создание…')
  await userEvent.type(field('Номер'), '8{Enter}')
  expect([...waiting]).toEqual([])
  expect(field('Номер').value, 'as it was sent').toBe('7')

  await showOrders()
  screen.getByText('Заказы')
})

it.each([1440, 390])('leaves the form of the page alone when a dialog in it is sent, in a window of %i pixels', async (width) => {
  vi.stubGlobal('innerWidth', width)
  await userEvent.type(field('Номер'), '7')
  await press('Новый мастер')
  await press('Сохранить')
  expect(screen.getAllByText('Обязательное поле')).toHaveLength(1)
  await userEvent.type(field('ФИО'), 'Анна{Enter}')
  expect([...waiting.keys()]).toEqual(['Анна'])
  expect(screen.getByRole('dialog').closest('form')).toBeNull()

  await answer('Анна', { Content: { FullName: 'Анна' } })
  expect(screen.queryByRole('dialog')).toBeNull()
  expect(onSaved.mock.calls).toEqual([[{ FullName: 'Анна' }, true]])
})

it('reports what is stored after it was closed, and leaves the one opened next alone', async () => {
  await press('Новый мастер')
  await userEvent.type(field('ФИО'), 'Анна{Enter}{Escape}')
  await press('Новый мастер')
  await answer('Анна', { Content: { FullName: 'Анна' } })
  expect(field('ФИО').value).toBe('')
  expect(onSaved.mock.calls).toEqual([[{ FullName: 'Анна' }, false]])
})

it('asks about what isn’t stored after it was closed', async () => {
  const [ask, tell] = [vi.fn(() => true), vi.fn()]
  vi.stubGlobal('confirm', ask)
  vi.stubGlobal('alert', tell)
  await press('Новый мастер')
  await userEvent.type(field('ФИО'), 'Анна{Enter}{Escape}')
  await answer('Анна')
  expect(ask.mock.calls).toEqual([['Не сохранено: Новый мастер\nОшибка сервера. Попробуйте ещё раз.\n\nОтправить ещё раз?']])
  await answer('Анна', { Status: 400, Errors: ['Имя занято'] })
  expect(tell.mock.calls, 'it would be refused again').toEqual([['Не сохранено: Новый мастер\nИмя занято']])
  expect([...waiting]).toEqual([])
})

function UserEditor() {
  const [tab, setTab] = useState<'person' | 'roles'>('roles')
  return (
    <Form send={() => send('')} onErrors={() => setTab('person')}>
      <div hidden={tab !== 'person'}>
        <TextField required label="Фамилия" value="" onChange={() => {}} />
      </div>
      <SubmitButton />
    </Form>
  )
}

it('opens the tab of a field that has an error', async () => {
  render(<UserEditor />)
  expect(screen.queryByRole('textbox', { name: 'Фамилия' })).toBeNull()
  await press('Сохранить')
  expect(document.activeElement).toBe(field('Фамилия'))
  expect([...waiting]).toEqual([])
})
