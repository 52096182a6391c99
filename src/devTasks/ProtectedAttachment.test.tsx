import { act, fireEvent, render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { AuthProvider } from '../core/AuthProvider'
import { clearSession, setSession } from '../core/session'
import { makeProfile } from '../testing/makeProfile'
import { ProtectedAttachment } from './ProtectedAttachment'

const answer = vi.fn<() => Promise<Response>>()
const savedTypes: string[] = []

beforeEach(() => {
  vi.stubGlobal('fetch', answer)
  Object.assign(URL, { createObjectURL: (file: Blob) => `blob:${savedTypes.push(file.type)}`, revokeObjectURL: () => {} })
  setSession(makeProfile())
})
afterEach(() => {
  act(clearSession)
  vi.unstubAllGlobals()
  answer.mockReset()
  savedTypes.length = 0
})

const send = (type: string) => answer.mockResolvedValueOnce(new Response('content', { headers: { 'Content-Type': type } }))
const openFile = (name: string) =>
  render(
    <AuthProvider>
      <ProtectedAttachment path="api/files/1" name={name} className="max-h-60" />
    </AuthProvider>,
  )

it('can be tried again, and isn’t fetched anew with a refreshed token', async () => {
  answer.mockRejectedValueOnce(new TypeError('Failed to fetch'))
  openFile('Экран.png')
  await screen.findByText('Файл недоступен')
  send('image/png')
  await userEvent.click(screen.getByRole('button', { name: 'Повторить' }))
  await userEvent.click(await screen.findByRole('button', { name: 'Открыть — Экран.png' }))
  await screen.findByRole('dialog', { name: 'Экран.png' })

  act(() => setSession(makeProfile({ AccessToken: 'token-2' })))
  expect(answer).toHaveBeenCalledTimes(2)
})

it('names a picture that the browser can’t draw', async () => {
  send('image/heic')
  openFile('Экран.heic')
  fireEvent.error(await screen.findByRole('img'))
  screen.getByText('Экран.heic')
})

it('only saves what is no picture, whatever it claims to be', async () => {
  send('text/html')
  openFile('Счёт.html')
  await userEvent.click(await screen.findByRole('button', { name: 'Счёт.html' }))
  expect(savedTypes).toEqual(['application/octet-stream'])
})
