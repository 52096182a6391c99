import type { BrowserContextOptions, Page } from 'playwright-core'
import { inject } from 'vitest'
import { openPage } from './openPage'

/** Opens a page on which somebody of the sample shop is signed in. */
export async function signIn(who: 'administrator' | 'employee' = 'administrator', options?: BrowserContextOptions): Promise<Page> {
  const { [who]: user } = inject('application')
  const page = await openPage(options)
  await page.goto('/login')
  await page.getByLabel('Email').fill(user.email)
  await page.getByLabel('Пароль', { exact: true }).fill(user.password)
  await page.getByRole('button', { name: 'Войти' }).click()
  await page.getByRole('heading', { name: 'Главная' }).waitFor()
  return page
}
