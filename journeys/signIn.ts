import type { BrowserContextOptions, Page } from 'playwright-core'
import { inject } from 'vitest'
import { SAMPLE_ACCOUNTANT, SAMPLE_CASHIER, SAMPLE_PLANNER } from '../server/sample/team'
import { openPage } from './openPage'

type Person = 'operator' | 'administrator' | 'employee' | 'cashier' | 'accountant' | 'planner'

export interface Credentials {
  email: string
  password: string
}

/** Opens a page on which the service's operator or somebody of the sample shop is signed in. */
export async function signIn(who: Person = 'administrator', options?: BrowserContextOptions): Promise<Page> {
  const page = await openPage(options)
  await signInOn(page, who)
  return page
}

interface SignInOptions {
  /** Forgotten once its tab is closed, the sign-in isn't shared by further tabs. */
  isRemembered?: boolean
  /** What the page calls things, where it isn't Russian. */
  say?: (text: string) => string
}

export async function signInOn(page: Page, who: Person | Credentials, { isRemembered = true, say = (text) => text }: SignInOptions = {}) {
  const user = typeof who === 'object' ? who : findPerson(who)
  await page.goto('/login')
  await page.getByLabel('Email').fill(user.email)
  await page.getByLabel(say('Пароль'), { exact: true }).fill(user.password)
  await page.getByLabel(say('Запомнить меня')).setChecked(isRemembered)
  await page.getByRole('button', { name: say('Войти') }).click()
  await page.getByRole('heading', { name: say('Главная') }).waitFor()
}

function findPerson(who: Person): Credentials {
  const { operator, administrator, employee } = inject('application')
  const colleague = (email: string) => ({ ...employee, email })
  return {
    operator,
    administrator,
    employee,
    cashier: colleague(SAMPLE_CASHIER),
    accountant: colleague(SAMPLE_ACCOUNTANT),
    planner: colleague(SAMPLE_PLANNER),
  }[who]
}
