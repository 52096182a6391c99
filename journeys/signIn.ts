import type { BrowserContextOptions, Page } from 'playwright-core'
import { inject } from 'vitest'
import { SAMPLE_ACCOUNTANT, SAMPLE_CASHIER } from '../server/sample/sampleShop'
import { openPage } from './openPage'

/** Opens a page on which somebody of the sample shop is signed in. */
export async function signIn(who: 'administrator' | 'employee' | 'cashier' | 'accountant' = 'administrator', options?: BrowserContextOptions): Promise<Page> {
  const { administrator, employee } = inject('application')
  const colleague = (email: string) => ({ ...employee, email })
  const user = { administrator, employee, cashier: colleague(SAMPLE_CASHIER), accountant: colleague(SAMPLE_ACCOUNTANT) }[who]
  const page = await openPage(options)
  await page.goto('/login')
  await page.getByLabel('Email').fill(user.email)
  await page.getByLabel('Пароль', { exact: true }).fill(user.password)
  await page.getByRole('button', { name: 'Войти' }).click()
  await page.getByRole('heading', { name: 'Главная' }).waitFor()
  return page
}
