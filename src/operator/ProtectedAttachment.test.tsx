import { act, fireEvent, screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { clearSession } from '../core/session'
import { makeProfile } from '../testing/makeProfile'
import { openShell } from '../testing/openShell'
import { ProtectedAttachment } from './ProtectedAttachment'

/** What the back end answers to a request for the file, and how often it was asked. */
const answer = vi.fn<() => Response>()
const createObjectURL = vi.fn<(file: Blob) => string>(() => 'blob:file')
/** What was handed to the browser for the user's downloads. */
let downloads: string[]

function openAttachment(name: string, isImage: boolean) {
  openShell(makeProfile(), {
    address: '/task',
    pages: { task: <ProtectedAttachment path="api/file" name={name} isImage={isImage} maxHeight={160} /> },
    answer: (path) => (path === '/api/file' ? answer() : undefined),
  })
}

const answerWith = (type: string) => answer.mockImplementation(() => new Response('content', { headers: { 'content-type': type } }))

beforeEach(() => {
  answer.mockReset()
  createObjectURL.mockClear()
  downloads = []
  Object.assign(URL, { createObjectURL, revokeObjectURL: () => {} })
  vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(function (this: HTMLAnchorElement) {
    downloads.push(this.download)
  })
})

afterEach(() => {
  act(clearSession)
  vi.unstubAllGlobals()
  vi.restoreAllMocks()
})

it('shows a picture at once, or why it is missing, and opens it', async () => {
  answer.mockImplementation(() => Response.json({ Errors: ['Изображение отсутствует'] }, { status: 404 }))
  openAttachment('снимок.png', true)
  await screen.findByText('Файл недоступен')

  answerWith('image/png')
  await userEvent.click(screen.getByRole('button', { name: 'Повторить' }))
  await userEvent.click(await screen.findByRole('button', { name: 'снимок.png' }))
  screen.getByRole('dialog', { name: 'снимок.png' })
})

it('names a picture that the browser cannot draw, and still opens it for a download', async () => {
  answerWith('image/heic')
  openAttachment('фото.heic', true)
  fireEvent.error(await screen.findByRole('img'))
  await userEvent.click(screen.getByRole('button', { name: 'фото.heic' }))
  screen.getByRole('dialog', { name: 'фото.heic' })
})

it.each([
  ['any other file', 'счёт.html', false],
  ['what only calls itself a picture', 'снимок.png', true],
])('only downloads %s, and never as a page', async (_, name, isImage) => {
  answerWith('text/html')
  openAttachment(name, isImage)
  const link = await screen.findByRole('button', { name })
  const asked = answer.mock.calls.length
  expect(asked).toBe(isImage ? 1 : 0)

  await userEvent.click(link)
  await waitFor(() => expect(downloads).toEqual([name]))
  expect(createObjectURL.mock.lastCall?.[0].type).toBe('application/octet-stream')

  answer.mockImplementation(() => Response.json({ Errors: ['Файл не найден'] }, { status: 404 }))
  await userEvent.click(link)
  await screen.findByText('Файл недоступен')
  expect(downloads).toHaveLength(1)
})
