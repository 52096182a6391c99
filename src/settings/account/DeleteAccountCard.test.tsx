import { screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { afterEach, expect, it, vi } from 'vitest'
import { clearSession, getCurrentUser } from '../../core/session'
import { setLanguage } from '../../i18n/languages'
import { provideTables } from '../../i18n/provideTables'
import { makeProfile } from '../../testing/makeProfile'
import { openShell } from '../../testing/openShell'
import { AccountPage } from './AccountPage'

afterEach(async () => {
  clearSession()
  await setLanguage('ru')
})

function openPage(answer: () => object = () => ({ Content: null })) {
  const deletions: string[] = []
  const router = openShell(makeProfile(), {
    address: '/account',
    pages: { account: <AccountPage /> },
    answer(path, { method }) {
      if (path === '/api/auth/logout') return { Content: null }
      if (method !== 'DELETE') return undefined
      deletions.push(path)
      return answer()
    },
  })
  return { router, deletions }
}

function answerBoxes(isSure: boolean, typed: string | null) {
  vi.stubGlobal('confirm', () => isSure)
  vi.stubGlobal('prompt', () => typed)
}

it.each([
  ['ru', true, ' удалить ', 1],
  ['ru', true, 'УДАЛИТЬ', 1],
  ['ru', false, 'УДАЛИТЬ', 0],
  ['ru', true, 'DELETE', 0],
  ['ru', true, null, 0],
  ['en', true, 'delete', 1],
  ['en', true, 'УДАЛИТЬ', 0],
])('in %s, sure: %s, typed: %s, a user deletes himself %i times', async (language, isSure, typed, times) => {
  provideTables('en', { 'УДАЛИТЬ': 'DELETE', 'Удалить мой аккаунт': 'Delete my account' })
  await setLanguage(language)
  answerBoxes(isSure, typed)
  const { router, deletions } = openPage()
  await userEvent.click(screen.getByRole('button', { name: /Удалить мой аккаунт|Delete my account/ }))
  expect(deletions).toHaveLength(times)
  await waitFor(() => expect([getCurrentUser() === null, router.state.location.pathname]).toEqual(times ? [true, '/login'] : [false, '/account']))
})

it.each([
  [() => ({ Errors: ['Недоступно при входе под пользователем'] }), 'Недоступно при входе под пользователем'],
  [
    () => {
      throw new TypeError('Failed to fetch')
    },
    'Нет связи с сервером. Проверьте интернет и попробуйте ещё раз.',
  ],
])('whoever could not be deleted reads why and stays signed in', async (answer, text) => {
  answerBoxes(true, 'УДАЛИТЬ')
  openPage(answer)
  await userEvent.click(screen.getByRole('button', { name: 'Удалить мой аккаунт' }))
  expect((await screen.findByRole('alert')).textContent).toBe(text)
  expect(getCurrentUser()).not.toBeNull()
})
