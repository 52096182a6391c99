/*
 * Drives the language card inside the shell with prepared answers and checks where a choice lands:
 * in the request, in the profile and in this browser. An administrator's choice must reach all
 * three, an operator's only the browser, and one made while impersonating must leave the
 * operator's own profile and browser alone. openCard returns the list of sent bodies, while pick
 * and seeChosen find tiles by their text and pressed state. Language and session outlive a test,
 * so each one ends with a reset.
 */
import { act, screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { afterEach, beforeAll, expect, it } from 'vitest'
import type { UserProfile } from '../../records/identity'
import { clearSession, getCurrentUser, readStoredProfile, startImpersonation } from '../core/session'
import { currentLanguage, setLanguage } from '../i18n/languages'
import { provideTables } from '../i18n/provideTables'
import { localeTableLoaders } from '../i18n/tableLoaders'
import { getStoredLanguage } from '../i18n/visitorLanguage'
import { makeProfile } from '../testing/makeProfile'
import { openShell } from '../testing/openShell'
import { LanguageSettings } from './LanguageSettings'

// One English text is enough: once it appears, the interface has switched.
beforeAll(() => provideTables('en', { 'Язык интерфейса': 'Interface language' }))

afterEach(async () => {
  // A cookie is removed by setting it again with the same path and no lifetime. Some tests expect
  // no stored language at all.
  document.cookie = 'lang=; path=/; max-age=0'
  await act(() => setLanguage('ru'))
  act(clearSession)
})

const administrator = makeProfile({ Role: 'AccountAdmin' })
/**
 * Without an account the card has no path to save to, until he impersonates somebody who has one.
 */
const operator = makeProfile({ UserId: 'operator', Role: 'SuperAdmin', AccountId: null })

/** What is sent to the back end, and how it answers. */
function openCard(user: UserProfile, answer: object = {}) {
  const sent: string[] = []
  openShell(user, {
    address: '/settings',
    pages: { settings: <LanguageSettings /> },
    answer(path, { method, body }) {
      if (path !== '/api/accounts/account-1/language') return undefined
      // The account has Kazakh while the interface starts in Russian, so the two differ from the
      // outset.
      if (method === 'GET') return { Content: { Language: 'kk' } }
      sent.push(String(body))
      // A save is echoed as Content by default. The test's answer is spread last: { Content: null
      // } replaces the echo, while { Errors: [...] } is added to it.
      return { Content: JSON.parse(String(body)), ...answer }
    },
  })
  return sent
}

/**
 * Matches a part of the name, because a tile also holds the language code or the progress text.
 */
const pick = (name: string) => userEvent.click(screen.getByRole('button', { name: new RegExp(name) }))
/**
 * getByRole throws on two matches, so this also proves that just one tile is pressed.
 */
const seeChosen = (name: string) => waitFor(() => expect(screen.getByRole('button', { pressed: true }).textContent).toContain(name))

it('an administrator chooses for everybody in his shop, and reads when this browser shows another language', async () => {
  const sent = openCard(administrator)
  await seeChosen('Қазақша')
  screen.getByText('Сейчас интерфейс показан на другом языке — он сменится после сохранения.')

  await pick('English')
  await screen.findByText('Interface language')
  expect(sent).toEqual(['{"Language":"en"}'])
  expect([readStoredProfile()?.AccountLanguage, getStoredLanguage()]).toEqual(['en', 'en'])
})

it('an operator chooses for his browser alone', async () => {
  const sent = openCard(operator)
  await pick('English')
  await screen.findByText('Interface language')
  expect([sent, getStoredLanguage()]).toEqual([[], 'en'])
})

it('what the operator chooses for a shop while he works there stays out of his own browser', async () => {
  openCard(operator)
  // Without a token nothing asks for the hub.
  act(() => startImpersonation({ ...administrator, AccessToken: '' }))
  await seeChosen('Қазақша')
  await pick('English')
  await screen.findByText('Interface language')
  // Two profiles exist now: the current user is the shop's administrator, and the stored one is
  // still the operator.
  expect(getCurrentUser()).toMatchObject({ UserId: 'user-1', AccountLanguage: 'en' })
  expect(readStoredProfile()).toMatchObject({ UserId: 'operator', AccountLanguage: null })
  expect(getStoredLanguage()).toBeUndefined()
})

it('stores a language whose texts can not be loaded, says why it is not shown, and goes on', async () => {
  // Without its loader the Hindi table can't be fetched, though the account accepts the choice.
  // The loader stays deleted, so later tests in this file can't switch to Hindi.
  delete localeTableLoaders['./locales/hi/common.json']
  const sent = openCard(administrator)
  await seeChosen('Қазақша')
  await pick('हिन्दी')
  await screen.findByText('Нет связи с сервером. Проверьте интернет и попробуйте ещё раз.')
  await seeChosen('हिन्दी')
  expect([sent, getStoredLanguage(), currentLanguage()]).toEqual([['{"Language":"hi"}'], 'hi', 'ru'])

  // The failure has to free the tiles again, or this click would be ignored.
  await pick('English')
  await screen.findByText('Interface language')
})

// The first answer still carries the echoed Content, so Errors alone must stop the save, and only
// its first text is shown. The second has no errors, and the empty Content must be enough.
it.each([
  [{ Errors: ['Нет доступа', 'Ещё раз'] }, 'Нет доступа'],
  [{ Content: null }, 'Не удалось сохранить язык'],
])('a refusal %j changes nothing', async (answer, text) => {
  openCard(administrator, answer)
  await seeChosen('Қазақша')
  await pick('English')
  expect((await screen.findByRole('alert')).textContent).toBe(text)
  await seeChosen('Қазақша')
  expect([readStoredProfile()?.AccountLanguage, getStoredLanguage(), currentLanguage()]).toEqual([null, undefined, 'ru'])
})
