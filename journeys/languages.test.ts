import type { Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { addColleague } from './addColleague'
import { followLetter } from './followLetter'
import { newMark } from './newMark'
import { openPage, phone } from './openPage'
import { signInOn } from './signIn'
import { textsOf } from './textsOf'

it('a mechanic in Almaty, whose browser speaks English, is asked for captcha and code in Kazakh', async () => {
  const say = textsOf('kk')
  const colleague = await addColleague()
  const page = await openPage({ locale: 'en-US', timezoneId: 'Asia/Almaty' })
  await provideCaptcha(page)
  const password = page.getByLabel(say('Пароль'), { exact: true })
  async function signInUntil(refusal: string) {
    await page.getByRole('button', { name: say('Войти') }).click()
    await page.getByText(say(refusal).replace(/^[A-Z_]+\|/, ''), { exact: true }).waitFor()
  }
  /** As the back end does after several failures, and where a second factor is on. */
  async function refuseNext(refusal: string) {
    await page.route('**/api/auth/login', (route) => route.fulfill({ status: 403, json: { Status: 403, Errors: [refusal] } }), { times: 1 })
    await signInUntil(refusal)
  }

  await page.goto('/login')
  await page.getByLabel('Email').fill(colleague.email)
  await password.fill('wrong')
  await signInUntil('Неверный email или пароль')
  await refuseNext('CAPTCHA_REQUIRED|Было несколько неудачных попыток — подтвердите, что вы не робот, и войдите снова')
  await refuseNext('TOTP_REQUIRED|Введите код из приложения-аутентификатора')
  await password.fill(colleague.password)
  await page.getByLabel(say('Код из приложения-аутентификатора')).fill('123456')
  await page.getByRole('button', { name: say('Войти') }).click()
  await page.getByRole('heading', { name: say('Главная') }).waitFor()
})

/** One that believes everybody. */
async function provideCaptcha(page: Page) {
  await page.route('**/api/auth/captcha-config', (route) => route.fulfill({ json: { Status: 200, Content: { SiteKey: 'key' } } }))
  await page.addInitScript(() => {
    const render = (_frame: Element, { callback }: { callback: (token: string) => void }) => setTimeout(callback, 0, 'solved')
    Object.assign(window, { turnstile: { render, remove() {} } })
  })
}

/** Required fields have a star after their label. */
const startingWith = (label: string) => new RegExp(`^${label}(?! \\S{2})`)

it('an order goes from the first call to payment in English', async () => {
  const say = textsOf('en')
  const page = await openPage({ locale: 'en-US', timezoneId: 'America/New_York' })
  page.on('dialog', (dialog) => dialog.accept())
  const press = (name: string) => page.getByRole('button', { name: say(name), exact: true }).click()
  const service = `Towbar ${newMark()}`
  await signInOn(page, 'administrator', { say })

  await page.getByRole('link', { name: say('Заказ-наряды'), exact: true }).first().click()
  await page.getByRole('link', { name: say('Новый заказ') }).click()
  await press('Новый клиент')
  const dialog = page.getByRole('dialog')
  await dialog.getByLabel(startingWith(say('Фамилия'))).fill('Уваров')
  await dialog.getByLabel(startingWith(say('Имя'))).fill('Роман')
  await dialog.getByRole('button', { name: say('Сохранить') }).click()
  await dialog.waitFor({ state: 'detached' })
  await press('Создать заказ')
  await page.waitForURL('**/edit')

  await press('Услуги')
  await press('Добавить услугу')
  await dialog.getByRole('searchbox').fill(service)
  await page.getByRole('button', { name: say('Создать «{name}» и добавить').replace('{name}', service) }).click()
  const price = page.getByRole('listitem').filter({ hasText: service }).getByLabel(`${say('Цена')}:`)
  await price.fill('12,500.5')
  await press('Задатки')
  await press('Добавить задаток')
  await dialog.getByLabel(say('Сумма')).fill('12500.5')
  await dialog.getByRole('button', { name: say('Добавить') }).click()
  await page.getByRole('cell', { name: '12,500.50' }).first().waitFor()
  await press('Завершить')
  await page.waitForURL('**/orders')

  const order = page.getByRole('row', { name: 'Уваров Роман' }).filter({ hasText: service })
  await order.getByText('12,500.5 ₽').first().waitFor()
  expect(await order.getByLabel(say('Статус заказа')).locator('option:checked').innerText()).toBe(say('Выполнен'))
})

it('a visitor with an Arabic phone finds the prices, signs up and confirms his address', async () => {
  const say = textsOf('ar')
  const shop = { email: `${crypto.randomUUID()}@example.com`, password: 'first password' }
  // Search robots read each page in the language of its address, and browsers without a window look like one.
  const userAgent = 'Mozilla/5.0 (Linux; Android 15; Pixel 9) AppleWebKit/537.36 (KHTML, like Gecko) Chrome/140.0.0.0 Mobile Safari/537.36'
  const page = await openPage({ ...phone, locale: 'ar', userAgent })
  await page.goto('/')
  await page.waitForURL('**/ar/')
  await page.getByRole('link', { name: say('Тарифы'), exact: true }).first().click()
  await page.getByText(say('Приоритетная поддержка')).first().waitFor()
  expect(await page.evaluate(() => getComputedStyle(document.body).direction)).toBe('rtl')

  await page.getByRole('banner').getByRole('link', { name: say('Попробовать') }).click()
  await page.getByLabel(say('Название автосервиса')).fill('كراج الحديقة')
  await page.getByLabel(startingWith(say('Имя'))).fill('ليلى')
  await page.getByLabel(startingWith(say('Фамилия'))).fill('حداد')
  await page.getByLabel('Email').fill(shop.email)
  await page.locator('[type=password]').fill(shop.password)
  await page.getByRole('button', { name: say('Зарегистрироваться') }).click()
  await page.getByRole('main').getByText(shop.email).waitFor()

  await followLetter(page, shop.email)
  await page.getByRole('main').getByText(say('Email подтверждён')).waitFor()
  await signInOn(page, shop, { say })
})

it('a Russian name ends with its closing mark on Arabic screens, too', async () => {
  const say = textsOf('ar')
  const page = await openPage({ locale: 'ar' })
  await signInOn(page, 'administrator', { say })
  await page.getByRole('link', { name: say('Клиенты'), exact: true }).first().click()
  const [first, last] = await page.getByText('ГБУЗ «Лесная поликлиника»', { exact: true }).evaluate((name) => {
    const text = name.firstChild as Text
    const placeOf = (at: number) => {
      const letter = document.createRange()
      letter.setStart(text, at)
      letter.setEnd(text, at + 1)
      return letter.getBoundingClientRect().left
    }
    return [placeOf(0), placeOf(text.length - 1)] as const
  })
  expect(first).toBeLessThan(last)
})

it('dates and sums are written as is usual where the language is spoken, also where the browser has no formats for it', async () => {
  const page = await openPage({ locale: 'en-US', timezoneId: 'America/New_York' })
  await signInOn(page, 'administrator', { say: textsOf('en') })
  const written: Record<string, string[]> = {}
  for (const code of ['en', 'az', 'be', 'hy', 'ka', 'kk', 'ky', 'tg', 'tk', 'uz']) written[code] = await readFormats(page, code)
  const { en, ...others } = written
  expect(en).toEqual(['00/00/0000', '0,000'])
  expect(Object.entries(others).filter(([, formats]) => formats.join() !== '00.00.0000,0 000')).toEqual([])
})

/** How the order list writes a date and a sum in thousands, with 0 for every digit. */
async function readFormats(page: Page, code: string): Promise<string[]> {
  await page.evaluate((language) => localStorage.setItem('velkora_lang', language), code)
  await page.goto('/')
  await page.getByRole('link', { name: textsOf(code)('Заказ-наряды'), exact: true }).first().click()
  const list = page.getByRole('main').getByRole('table')
  await list.getByRole('link').first().waitFor()
  const text = (await list.innerText()).replace(/\d/g, '0').replaceAll('\u00A0', ' ')
  return [/00\D00\D0000|0000\D00\D00/, /0\D000(?=[.,]?0* ₽)/].map((pattern) => pattern.exec(text)?.[0] ?? '')
}
