import type { Locator, Page } from 'playwright-core'
import { expect, inject, it } from 'vitest'
import { openNewOrder } from './openNewOrder'
import { openPage } from './openPage'
import { signIn } from './signIn'

it.each(['administrator', 'employee'] as const)('the %s needs no mouse', async (who) => {
  const { [who]: user } = inject('application')
  const page = await openPage({ permissions: ['clipboard-read', 'clipboard-write'] })
  const { keyboard } = page
  await page.goto('/login')
  const password = page.getByLabel('Пароль', { exact: true })
  await tabTo(page.getByLabel('Email'))
  await keyboard.type(user.email)
  await tabTo(password)
  await keyboard.type('not his')
  const enter = page.getByRole('button', { name: 'Войти' })
  await tabTo(enter)
  await keyboard.press('Enter')
  await page.getByRole('alert').waitFor()
  expect(await hasFocus(enter)).toBe(true)
  expect(await findUnreachable(page.locator('body'))).toEqual([])
  await tabTo(password)
  await keyboard.type(user.password)
  await keyboard.press('Enter')
  await page.getByText('Подключённые модули').waitFor()
  expect(await findUnreachable(page.locator('body'))).toEqual([])

  const newRequest = page.getByRole('button', { name: 'Новая доработка' })
  await tabTo(newRequest)
  await keyboard.press('Enter')
  await keyboard.type('Показывать пробег в списке')
  await takeScreenshot(page)
  await keyboard.press('ControlOrMeta+V')
  const dialog = page.getByRole('dialog')
  await dialog.getByRole('img').waitFor()
  expect(await findUnreachable(dialog)).toEqual([])
  await tabTo(dialog.getByRole('button', { name: 'Отправить' }))
  const [reply] = await Promise.all([page.waitForResponse('**/api/dev-tasks'), keyboard.press('Enter')])
  expect(await reply.json()).toMatchObject({ Content: { Title: 'Показывать пробег в списке', HasAttachment: true } })
  await dialog.waitFor({ state: 'detached' })
  expect(await hasFocus(newRequest)).toBe(true)

  // Past the menu, and from the menu into the page that it opens.
  await page.reload()
  await tabTo(page.getByRole('button', { name: 'К содержанию' }))
  await keyboard.press('Enter')
  expect(await hasFocus(page.getByRole('main'))).toBe(true)
  await tabTo(page.getByRole('link', { name: 'Заказ-наряды', exact: true }).first())
  await keyboard.press('Enter')
  await page.getByRole('searchbox').waitFor()
  await keyboard.press('Tab')
  expect(await hasFocus(page.getByRole('main').getByRole('button').first())).toBe(true)

  await keyboard.press('Shift+Tab')
  await tabTo(page.getByRole('banner').getByRole('button'))
  await keyboard.press('Enter')
  await tabTo(page.getByRole('button', { name: 'Выйти' }))
  await keyboard.press('Enter')
  await page.getByRole('heading', { name: 'Вход в систему' }).waitFor()
})

it('every action leaves the keyboard where it was, or leads it on, and says what has happened', async () => {
  const page = await signIn()
  page.on('dialog', (dialog) => dialog.accept())
  const main = page.getByRole('main')
  const button = (name: string) => main.getByRole('button', { name, exact: true })
  const press = async (control: Locator) => {
    await control.focus()
    await page.keyboard.press('Enter')
  }
  // What happens at nearly the same time is said in one go.
  const hear = (text: string) => page.getByRole('status').getByText(text).waitFor()
  expect(await hasFocus(page.getByRole('main', { name: 'Главная' }))).toBe(true)

  await openNewOrder(page)
  await press(button('Ждём запчастей'))
  await hear('Сохранено')
  expect(await hasFocus(button('Ждём запчастей'))).toBe(true)

  await press(button('Дефектовка'))
  await press(button('Добавить дефект'))
  await page.keyboard.type('Люфт рулевой тяги')
  await press(button('OK'))
  const defect = page.getByRole('group', { name: 'Люфт рулевой тяги' })
  await expect.poll(() => hasFocus(defect.getByRole('button').first())).toBe(true)
  await press(defect.getByRole('button', { name: 'Правка' }))
  await page.keyboard.type(' слева')
  expect(await main.getByLabel('Описание').inputValue()).toBe('Люфт рулевой тяги слева')
  await press(button('Отмена'))
  await press(defect.getByRole('button', { name: 'Удалить дефект' }))
  await hear('Удалено')
  expect(await hasFocus(button('Добавить дефект'))).toBe(true)

  await press(button('Запчасти'))
  for (const article of ['W 811/80', 'C 27 009']) {
    await press(button('Вручную'))
    await page.keyboard.type(article)
  }
  expect(await Promise.all((await page.getByLabel('Артикул').all()).map((field) => field.inputValue()))).toEqual(['W 811/80', 'C 27 009'])
  await press(button('Удалить запчасть').first())
  expect(await hasFocus(button('Удалить запчасть'))).toBe(true)
  await press(button('Удалить запчасть'))
  expect(await hasFocus(button('Из каталога'))).toBe(true)

  // It goes to the first line that a bundle has added, but not to one in another tab that is merely opened again.
  await press(button('Услуги'))
  await press(button('Добавить комплекс'))
  await press(page.getByRole('dialog').getByRole('button', { name: /^ТО-1/ }))
  await expect.poll(() => hasFocus(main.getByLabel('Цена:').first())).toBe(true)
  await press(button('Запчасти'))
  await main.getByLabel('Артикул').first().waitFor()
  expect(await hasFocus(button('Запчасти'))).toBe(true)

  await press(page.getByRole('link', { name: 'Планирование постов' }).first())
  await press(button('Вперёд'))
  await press(button('Сегодня'))
  expect(await hasFocus(button('Вперёд'))).toBe(true)
})

const hasFocus = (control: Locator) => control.evaluate((element) => element === document.activeElement)

async function tabTo(control: Locator) {
  for (let presses = 0; presses < 60; presses++) {
    if (await hasFocus(control)) return
    await control.page().keyboard.press('Tab')
  }
  throw new Error(`The Tab key doesn't lead to ${String(control)}`)
}

/** What can be operated there, but gets no focus that its user sees, all the way round with the Tab key. */
async function findUnreachable(place: Locator): Promise<string[]> {
  const controls = await place.evaluateHandle((element) =>
    Array.from(element.querySelectorAll<HTMLElement>('a, button, input, select, textarea')).filter(
      (control) => control.tabIndex >= 0 && !control.matches(':disabled') && control.checkVisibility({ visibilityProperty: true }),
    ),
  )
  // The browser's own bar is a stop, too.
  const stops = 1 + (await controls.evaluate(({ length }) => length))
  for (let presses = 0; presses < stops; presses++) {
    await place.page().keyboard.press('Tab')
    await controls.evaluate(crossOutFocused)
  }
  return controls.evaluate((left) => left.map(({ outerHTML }) => outerHTML))
}

/** Runs in the browser. */
function crossOutFocused(controls: HTMLElement[]) {
  const index = controls.findIndex((control) => control === document.activeElement)
  const control = controls[index]
  if (!control) return
  // A control that is only felt, not seen, leaves the outline to the frame around it.
  const isOutlined = [control, control.parentElement!].some(
    (element) => element.checkVisibility({ opacityProperty: true }) && getComputedStyle(element).outlineStyle !== 'none',
  )
  const { top, bottom } = control.getBoundingClientRect()
  if (isOutlined && top >= 0 && bottom <= innerHeight) controls.splice(index, 1)
}

/** A picture on the clipboard. */
const takeScreenshot = (page: Page) =>
  page.evaluate(async () => {
    const canvas = new OffscreenCanvas(400, 300)
    canvas.getContext('2d')
    await navigator.clipboard.write([new ClipboardItem({ 'image/png': canvas.convertToBlob() })])
  })
