import { expect, inject, it } from 'vitest'
import type { UserProfile } from '../records/identity'
import { deskAndPhone, openPage } from './openPage'
import { type Credentials, signInOn } from './signIn'

it.each(deskAndPhone)('a changed password signs the other browser out, $viewport.width pixels wide', async (browser) => {
  const colleague = await addAdministrator()
  const page = await openPage(browser)
  const otherPage = await openPage(browser)
  await signInOn(page, colleague)
  await signInOn(otherPage, colleague)

  const settings = page.getByRole('button', { name: 'Настройки' }).or(page.getByRole('link', { name: 'Настройки' }))
  await settings.click()
  await page.getByRole('link', { name: 'Пароль и сессии' }).click()
  await page.getByRole('button', { name: 'Завершить', exact: true }).waitFor()
  await page.getByLabel('Текущий пароль').fill(colleague.password)
  await page.getByLabel('Новый пароль', { exact: true }).fill('new password')
  await page.getByLabel('Повторите новый пароль').fill('new password')
  await page.getByRole('button', { name: 'Сменить пароль' }).click()
  const notice = page.getByRole('alert').getByText('Пароль изменён. Войдите с новым паролем.')
  await notice.waitFor()
  await page.reload()
  await page.getByRole('heading', { name: 'Вход в систему' }).waitFor()
  expect(await notice.count()).toBe(0)

  await otherPage.getByRole('link', { name: 'Клиенты', exact: true }).first().click()
  await otherPage.getByLabel('Email').fill(colleague.email)
  await otherPage.getByLabel('Пароль', { exact: true }).fill(colleague.password)
  await otherPage.getByRole('button', { name: 'Войти' }).click()
  await otherPage.getByText('Неверный email или пароль').waitFor()
  await signInOn(otherPage, { ...colleague, password: 'new password' })
})

/** One whose password nobody else needs. */
async function addAdministrator(): Promise<Credentials> {
  const { address, administrator } = inject('application')
  async function post<Content>(path: string, body: object, token = '') {
    const headers = { 'Content-Type': 'application/json', Authorization: `Bearer ${token}` }
    const reply = await fetch(`${address}/api/${path}`, { method: 'POST', headers, body: JSON.stringify(body) })
    expect(reply.status).toBe(200)
    return ((await reply.json()) as { Content: Content }).Content
  }
  const colleague = { email: `${crypto.randomUUID()}@example.com`, password: 'old password' }
  const { AccessToken } = await post<UserProfile>('auth/login', { Email: administrator.email, Password: administrator.password })
  await post('users', { Email: colleague.email, Password: colleague.password, FirstName: 'Павел', LastName: 'Громов', Role: 1 }, AccessToken)
  return colleague
}
