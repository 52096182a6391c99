import { expect, test } from 'vitest'
import type { UserProfile } from '../../records/identity'
import { SESSION_COOKIE } from '../core/requests'
import { openShop } from '../testing/openShop'
import { ask, useTestServer } from '../testing/testServer'

useTestServer()

test('everybody in the account gets the language that its administrator has chosen, from the next sign-in on', async () => {
  const { path, administrator, signInEmployee } = await openShop()
  const employee = await signInEmployee()
  expect(await administrator.get(`${path}/language`)).toMatchObject({ status: 200, content: null })
  expect(await administrator.put(`${path}/language`, { Language: 'xx' })).toMatchObject({ status: 400, errors: ['Неподдерживаемый язык'] })
  expect(await employee.put(`${path}/language`, { Language: 'en' })).toMatchObject({ status: 403 })

  expect(await administrator.put(`${path}/language`, { Language: 'kk' })).toMatchObject({ status: 200, content: { Language: 'kk' } })
  expect((await administrator.get(`${path}/language`)).content).toEqual({ Language: 'kk' })
  const renewed = await ask<UserProfile>('POST', 'auth/refresh', {}, { cookies: { [SESSION_COOKIE]: employee.cookie } })
  expect(renewed.content.AccountLanguage).toBe('kk')
})
