/*
 * Goes through the screens of the menu and collects two kinds of faults: contents that move by
 * themselves and texts cut off although there is room beside them. After each step the page is
 * left to settle, then the movement summed up since the last reading is taken and the texts are
 * measured. The sum lives on the page's root element, where watchShifts adds to it and takeShift
 * empties it. Faults are gathered in a set and compared at the end, so one run reports them all.
 */
import type { APIResponse, Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { settle } from './settle'
import { showSampleOrders } from './showSampleOrders'
import { signIn } from './signIn'

type Step = (page: Page) => Promise<unknown>

/** On a phone a dialog stands in the page, else over it. */
const press =
  (name: string | RegExp): Step =>
  (page) =>
    page.locator('main, dialog').getByRole('button', { name }).first().click()

/** But not to a Monday: its bars on the calendar are drawn smaller once its week is chosen, which counts as moving. */
const turnToAnotherDay: Step = async (page) => {
  // The day is asked of the browser, whose time zone the calendar goes by. On a Sunday the step
  // goes back to Saturday, on a Wednesday on to Thursday.
  const isSunday = await page.evaluate(() => new Date().getDay() === 0)
  await press(isSunday ? 'Назад' : 'Вперёд')(page)
}

/** What is done on each screen, by its entry in the menu. */
const screens: Record<string, Step[]> = {
  'Заказ-наряды': [
    openSampleOrder,
    ...[/^Осмотр$/, 'Дефектовка', 'Диагностика', 'Услуги', 'Запчасти', 'Задатки', 'Документы', 'История', 'Клиент', 'Сохранить'].map(press),
    (page) => page.getByRole('main').getByRole('link', { name: 'Новый заказ' }).click(),
  ],
  Клиенты: [(page) => page.getByRole('main').getByRole('link', { name: 'Абросимов' }).click(), ...['Автомобили', 'Основное', 'Сохранить'].map(press)],
  'Планирование постов': [turnToAnotherDay, press('Неделя'), press('Вперёд'), press('Сегодня')],
  Запчасти: [press('+ Добавить'), (page) => page.getByLabel('Наименование').fill('Щётки'), press(/^Добавить$/), press('Щётки'), press('Оприходовать'), press(/^Закрыть$/)],
  Касса: [press('Вперёд'), press('Вперёд'), press(/^(Поступление|Открыть смену)$/), press('Отмена')],
  'Отчёт по кассе': [press('Месяц'), press('Показать'), press('Показать')],
  'Отчёт по прибыли': [press('Сформировать'), press('Сформировать')],
  Зарплата: [press('Показать'), press('Выплатить'), press('Отмена')],
  Мастера: [(page) => page.getByRole('main').getByRole('link', { name: 'Абрамов' }).first().click(), press('Выплаты'), press('Добавить выплату'), press('Отмена')],
  Поставщики: [],
  Документы: [press('Договор')],
  'Онлайн-запись (виджет)': [],
  Услуги: [press('Редактировать'), press('Отмена')],
  'Узлы диагностики': [press('Добавить узел')],
  'Посты сервиса': [],
  'Комплексы работ': [press('Редактировать'), press('Отмена')],
  Доработки: [],
}

async function openSampleOrder(page: Page) {
  await showSampleOrders(page)
  // The result is thrown away on purpose: what moved while the list was being filtered shall not
  // count against the opening of the order.
  await takeShift(page)
  await page.getByRole('main').getByRole('link', { name: /^\d+$/ }).first().click()
}

it.each([360, 390, 1366])('nothing moves by itself, and no text is cut beside free room, %i pixels wide', async (width) => {
  // 360 and 390 become phones with touch, 1366 a desk.
  const isPhone = width < 1024
  const page = await signIn('administrator', { viewport: { width, height: 768 }, isMobile: isPhone, hasTouch: isPhone })
  // Both have to be set up before the first step. The observer belongs to the loaded document, so
  // a step that loaded a new one would end the measuring.
  await keepReplies(page)
  await watchShifts(page)
  const faults = new Set<string>()
  for (const [screen, steps] of Object.entries(screens)) {
    const open: Step = () => page.getByRole('link', { name: screen }).first().click()
    // Opening the screen counts as step 0, so step 1 in a report is the first entry of the
    // screen's list. A screen with an empty list is still opened and measured.
    for (const [at, step] of [open, ...steps].entries()) {
      await step(page)
      await settle(page)
      const shift = await takeShift(page)
      // Small movements up to and including 0.02 are let pass.
      if (shift > 0.02) faults.add(`${screen}: step ${at} moves the page by ${shift.toFixed(3)}`)
      for (const text of await page.evaluate(findCutTexts)) faults.add(`${screen}: step ${at} cuts "${text}"`)
    }
  }
  // Replies may still be under way at the end, and their errors shall not fail a journey that is
  // already over.
  await page.unrouteAll({ behavior: 'ignoreErrors' })
  expect([...faults]).toEqual([])
})

/** Other journeys go on changing the same shop. */
async function keepReplies(page: Page) {
  // Holds promises rather than replies, so two requests for one address that overlap share a
  // single fetch.
  const replies = new Map<string, Promise<APIResponse>>()
  await page.route(/\/api\/accounts\//, async (route) => {
    const request = route.request()
    // Changes do reach the server, but an address that was read before goes on giving its first
    // reply, even after a save.
    if (request.method() !== 'GET') return route.continue()
    const reply = replies.get(request.url()) ?? route.fetch()
    replies.set(request.url(), reply)
    return route.fulfill({ response: await reply })
  })
}

/** Adds up how far things move, as the browser reckons it, also after a press. */
const watchShifts = (page: Page) =>
  page.evaluate(() => {
    // An attribute holds text, hence the conversions, and a missing one counts as 0. Shifts of
    // 0.01 and 0.02 leave about 0.03 behind.
    const { dataset } = document.documentElement
    new PerformanceObserver((list) => {
      for (const shift of list.getEntries()) dataset.shift = String(Number(dataset.shift ?? 0) + (shift as PerformanceEntry & { value: number }).value)
    }).observe({ type: 'layout-shift' })
  })

const takeShift = (page: Page) =>
  page.evaluate(() => {
    const { dataset } = document.documentElement
    const shift = Number(dataset.shift ?? 0)
    // Emptied with each reading, so the next step starts from nothing.
    delete dataset.shift
    return shift
  })

/** Runs in the page: nothing of this file comes with it. A bar on the calendar is as wide as its order takes long. */
function findCutTexts(): string[] {
  // The browser rounds both widths to whole pixels, so a difference of one proves nothing.
  // Elements one pixel wide or less are passed over.
  const isCut = (element: Element) =>
    element.clientWidth > 1 && element.scrollWidth > element.clientWidth + 1 && /hidden|clip/.test(getComputedStyle(element).overflowX) && !element.closest('.ec')
  const cut = [...document.querySelectorAll<HTMLElement>('header *, main *, dialog *')].filter((element) => element.checkVisibility() && isCut(element) && element.innerText)
  if (cut.length === 0) return []

  // Gathers the boxes of whatever fills room: pictures, controls and each line of text. Text is
  // measured through a range because text nodes have no box of their own.
  const range = document.createRange()
  const nodes = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT)
  const ink = [...document.querySelectorAll('svg, img, input, select, button')].map((element) => element.getBoundingClientRect())
  while (nodes.nextNode()) {
    range.selectNodeContents(nodes.currentNode)
    ink.push(...range.getClientRects())
  }
  return cut.flatMap((element) => {
    const { right, top, bottom } = element.getBoundingClientRect()
    // One of these is sure to be found, since the cut elements were picked from inside a header,
    // main or dialog.
    const sheet = element.closest('.card, .table-frame, dialog, header, main')!.getBoundingClientRect()
    // Only what shares some height with the element and starts at its right edge or beyond can be
    // in its way.
    const next = ink.filter((each) => each.width > 0 && each.left >= right - 1 && each.top < bottom && each.bottom > top).map(({ left }) => left)
    // With the element ending at 200, the sheet at 340 and the next thing starting at 260, the
    // room is min(324, 260) − 200 = 60, more than 24, so the text is reported. Were the next thing
    // at 220, the 20 left would be let pass.
    return Math.min(sheet.right - 16, ...next) - right > 24 ? [element.innerText] : []
  })
}
