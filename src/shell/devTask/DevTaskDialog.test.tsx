import { act, createEvent, fireEvent, render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { useState } from 'react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { DevTaskDialog } from './DevTaskDialog'

const fetchStub = vi.fn<(path: string, init: { body: FormData }) => Promise<Response>>()
const sentForm = () => Object.fromEntries(fetchStub.mock.lastCall?.[1].body ?? [])

function Page() {
  const [open, setOpen] = useState(false)
  return (
    <>
      <button onClick={() => setOpen(true)}>Открыть</button>
      <DevTaskDialog open={open} onClose={() => setOpen(false)} />
    </>
  )
}

const titleField = () => screen.getByRole<HTMLInputElement>('textbox', { name: 'Заголовок' })
const openDialog = () => fireEvent.click(screen.getByRole('button', { name: 'Открыть' }))
const send = () => userEvent.click(screen.getByRole('button', { name: 'Отправить' }))
const chooseFile = (file: File) => userEvent.upload(screen.getByLabelText(/^Вложение/), file)

function pastePicture(...otherTypes: string[]) {
  const files = [new File(['pixels'], 'image.png', { type: 'image/png' })]
  const paste = createEvent.paste(window)
  Object.assign(paste, { clipboardData: { types: [...otherTypes, 'Files'], files } })
  fireEvent(window, paste)
}

beforeEach(() => {
  vi.stubGlobal('fetch', fetchStub.mockReset().mockImplementation(async () => Response.json({})))
  Object.assign(URL, { createObjectURL: () => 'blob:preview', revokeObjectURL: () => {} })
  render(<Page />)
  openDialog()
})

afterEach(() => vi.useRealTimers())

it('sends what was typed and pasted', async () => {
  expect(document.activeElement).toBe(titleField())
  await userEvent.keyboard('   {Enter}')
  expect(screen.getByText('Введите заголовок')).toBeTruthy()
  expect(fetchStub).not.toHaveBeenCalled()

  await chooseFile(new File(['text'], 'log.txt'))
  expect(screen.getByText('log.txt')).toBeTruthy()
  pastePicture('text/plain')
  expect(screen.getByText('log.txt')).toBeTruthy()
  pastePicture()
  await userEvent.type(titleField(), 'Печать акта ')
  await userEvent.type(screen.getByRole('textbox', { name: 'Описание' }), '   ')
  await send()

  expect(await screen.findByText('Задача отправлена')).toBeTruthy()
  expect(fetchStub.mock.lastCall?.[0]).toBe('/api/dev-tasks')
  expect(sentForm()).toEqual({ Title: 'Печать акта', Description: '', attachment: expect.any(File) })
  expect((sentForm().attachment as File).name).toMatch(/^screenshot_\d+\.png$/)
})

it('refuses a file over 10 MB and keeps the one chosen before', async () => {
  await chooseFile(new File(['text'], 'log.txt'))
  await chooseFile(new File([new Uint8Array(10 * 1024 * 1024 + 1)], 'video.mp4'))
  expect(screen.getByText('Файл «video.mp4» больше 10 МБ')).toBeTruthy()
  expect(screen.getByText('log.txt')).toBeTruthy()

  await chooseFile(new File([new Uint8Array(10 * 1024 * 1024)], 'video.mp4'))
  expect(screen.queryByRole('alert')).toBeNull()
  expect(screen.getByText('video.mp4')).toBeTruthy()
})

it.each([
  ['a refusal', async () => Response.json({ Errors: ['Название обязательно', 'И ещё'] }), 'Название обязательно'],
  ['a lost connection', async () => Promise.reject(new TypeError('Failed to fetch')), 'Нет связи с сервером. Проверьте интернет и попробуйте ещё раз.'],
])('keeps what was typed after %s', async (_, reply, message) => {
  fetchStub.mockImplementation(reply)
  await userEvent.type(titleField(), 'Печать акта')
  await send()
  expect((await screen.findByRole('alert')).textContent).toBe(message)
  expect(titleField().value).toBe('Печать акта')
})

it('closes by itself, but never the next task that the user has begun meanwhile', async () => {
  vi.useFakeTimers()
  const sendOne = async () => {
    fireEvent.change(titleField(), { target: { value: 'Печать акта' } })
    fireEvent.click(screen.getByRole('button', { name: 'Отправить' }))
    await act(() => vi.advanceTimersByTimeAsync(0))
    expect(screen.getByText('Задача отправлена')).toBeTruthy()
  }

  await sendOne()
  fireEvent.keyDown(document, { key: 'Escape' })
  openDialog()
  expect(titleField().value).toBe('')
  fireEvent.change(titleField(), { target: { value: 'Вторая' } })
  await act(() => vi.advanceTimersByTimeAsync(2000))
  expect(titleField().value).toBe('Вторая')

  await sendOne()
  await act(() => vi.advanceTimersByTimeAsync(1500))
  expect(screen.queryByRole('dialog')).toBeNull()
})
