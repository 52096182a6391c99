import { act, fireEvent, render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { Activity, useState } from 'react'
import { afterEach, describe, expect, it, vi } from 'vitest'
import { ConfirmDialog } from './ConfirmDialog'
import { Modal } from './Modal'

const user = userEvent.setup()

function setWindowWidth(width: number) {
  window.innerWidth = width
}

afterEach(() => {
  setWindowWidth(1024)
  vi.unstubAllGlobals()
})

/** A page with a dialog that opens a second one. */
function VehiclePage() {
  const [isEditing, setEditing] = useState(false)
  const [isAsking, setAsking] = useState(false)
  return (
    <>
      <button type="button" onClick={() => setEditing(true)}>
        Изменить
      </button>
      <Modal open={isEditing} onClose={() => setEditing(false)} title="Автомобиль">
        <input aria-label="VIN" />
        <button type="button" onClick={() => setAsking(true)}>
          Удалить
        </button>
      </Modal>
      <ConfirmDialog open={isAsking} title="Удалить автомобиль?" confirmLabel="Да" onConfirm={() => {}} onCancel={() => setAsking(false)}>
        Его заказы останутся.
      </ConfirmDialog>
      <a href="/clients">Клиенты</a>
    </>
  )
}

function DepositPage({ isAdding }: { isAdding: boolean }) {
  return (
    <>
      <button type="button">Добавить</button>
      <Modal open={isAdding} onClose={() => {}} title="Новый задаток">
        {/* oxlint-disable-next-line jsx-a11y/no-autofocus */}
        <input aria-label="Сумма" autoFocus />
      </Modal>
    </>
  )
}

const openTitles = () => screen.queryAllByRole('dialog').map((dialog) => dialog.querySelector('h2')?.textContent)

describe('a dialog over the page', () => {
  it('takes the focus, keeps it and gives it back', async () => {
    render(<VehiclePage />)
    const opener = screen.getByText('Изменить')
    await user.click(opener)
    const dialog = screen.getByRole('dialog', { name: 'Автомобиль' })
    expect(dialog).toBe(document.activeElement)

    const [closing, vin, deleting] = [screen.getByRole('button', { name: 'Закрыть' }), screen.getByLabelText('VIN'), screen.getByText('Удалить')]
    const browser = document.body
    for (const next of [closing, vin, deleting, browser, closing]) {
      await user.tab()
      expect(next).toBe(document.activeElement)
    }
    await user.tab({ shift: true })
    expect(deleting).toBe(document.activeElement)

    await user.click(closing)
    expect(openTitles()).toEqual([])
    expect(opener).toBe(document.activeElement)
  })

  it('leaves the focus to a field that asks for it', async () => {
    const { rerender } = render(<DepositPage isAdding={false} />)
    screen.getByText('Добавить').focus()
    rerender(<DepositPage isAdding />)
    expect(screen.getByLabelText('Сумма')).toBe(document.activeElement)
    rerender(<DepositPage isAdding={false} />)
    expect(screen.getByText('Добавить')).toBe(document.activeElement)
  })

  it('answers Escape only while it is the topmost, and holds the page until the last is closed', async () => {
    render(<VehiclePage />)
    await user.click(screen.getByText('Изменить'))
    await user.click(screen.getByText('Удалить'))
    expect(openTitles()).toEqual(['Автомобиль', 'Удалить автомобиль?'])

    await user.keyboard('{Escape}')
    expect(openTitles()).toEqual(['Автомобиль'])
    expect(screen.getByText('Удалить')).toBe(document.activeElement)
    expect(document.body.style.overflow).toBe('hidden')

    await user.type(screen.getByLabelText('VIN'), 'X96{Escape}')
    expect(openTitles()).toEqual([])
    expect(document.body.style.overflow).toBe('')
  })

  it('takes the second half of a double click along, which would hit what has lain beneath', async () => {
    render(<VehiclePage />)
    const opener = screen.getByText('Изменить')
    await user.click(opener)
    await user.click(screen.getByRole('button', { name: 'Закрыть' }))
    fireEvent.click(opener, { detail: 2 })
    expect(openTitles()).toEqual([])
    fireEvent.click(opener, { detail: 1 })
    expect(openTitles()).toEqual(['Автомобиль'])
  })

  it('stays open after a click beside it', async () => {
    render(<VehiclePage />)
    await user.click(screen.getByText('Изменить'))
    await user.click(screen.getByRole('dialog').parentElement!.parentElement!)
    expect(openTitles()).toEqual(['Автомобиль'])
  })
})

it('is a sheet in the page where the window was narrow as the screen opened', async () => {
  setWindowWidth(1023)
  const { container } = render(<VehiclePage />)
  setWindowWidth(1440)
  await user.click(screen.getByText('Изменить'))
  expect(container.contains(screen.getByRole('dialog'))).toBe(true)
  expect(document.body.style.overflow).toBe('')

  await user.keyboard('{Escape}')
  expect(openTitles()).toEqual([])
})

it('moves nothing and takes no focus when another tab hides it', async () => {
  setWindowWidth(390)
  const editor = (tab: 'deposits' | 'parts') => (
    <main>
      <button type="button">Запчасти</button>
      <Activity mode={tab === 'deposits' ? 'visible' : 'hidden'}>
        <DepositPage isAdding />
      </Activity>
    </main>
  )
  const { rerender } = render(editor('deposits'))
  const main = screen.getByRole('main')
  main.scrollTop = 40
  act(() => (document.activeElement as HTMLElement).blur())
  rerender(editor('parts'))
  expect([main.scrollTop, document.activeElement]).toEqual([40, document.body])
})

it.each([390, 1440])('is closed by the back button of a phone, one at a time, before that leaves the page (%i pixels wide)', async (width) => {
  setWindowWidth(width)
  /** Those that the browser knows. It leaves the page while there is none. */
  const watchers = new Set<EventTarget>()
  class CloseWatcher extends EventTarget {
    constructor() {
      super()
      watchers.add(this)
    }
    destroy = () => void watchers.delete(this)
  }
  vi.stubGlobal('CloseWatcher', CloseWatcher)
  const pressBack = () =>
    act(async () => {
      const [watcher] = watchers
      watchers.delete(watcher!)
      watcher!.dispatchEvent(new Event('close'))
    })

  render(<VehiclePage />)
  await user.click(screen.getByText('Изменить'))
  await user.click(screen.getByText('Удалить'))
  await pressBack()
  expect(openTitles()).toEqual(['Автомобиль'])
  await pressBack()
  expect(openTitles()).toEqual([])
  expect(watchers.size).toBe(0)
})

it('can be left while the answer is being carried out, but not answered again', async () => {
  const onConfirm = vi.fn()
  const onCancel = vi.fn()
  render(
    <ConfirmDialog open busy title="Выключить модуль?" confirmLabel="Выключить" onConfirm={onConfirm} onCancel={onCancel}>
      Вместе с ним выключится «Склад».
    </ConfirmDialog>,
  )
  await user.click(screen.getByText('Выключить'))
  await user.click(screen.getByText('Отмена'))
  expect([onConfirm, onCancel].map((call) => call.mock.calls.length)).toEqual([0, 0])
  await user.keyboard('{Escape}')
  expect(onCancel).toHaveBeenCalledOnce()
})
