/*
 * Checks in a browser how the screens serve people who chose a theme or a larger text size, who
 * use high contrast, or who need accessible pages. A chosen look is put into localStorage before a
 * page is opened, and results are read from computed styles, rectangles and axe audits instead of
 * pictures. The long journeys walk through the menus in one signed-in page, so a step relies on
 * the screen where the step before has left it. Failed checks list the offending texts or
 * complaints, which is why they compare with an empty array.
 */
import { expect, inject, it } from 'vitest'
import { audit } from './audit'
import { openNewOrder } from './openNewOrder'
import { openPage } from './openPage'
import { showSampleOrders } from './showSampleOrders'
import { signIn } from './signIn'

it('the first paint has the chosen colours and text size, and the browser has nothing to complain of', async () => {
  const localStorage = [
    { name: 'velkora_theme', value: 'night' },
    { name: 'velkora_text_size', value: 'large' },
  ]
  const page = await openPage({ storageState: { cookies: [], origins: [{ origin: inject('application').address, localStorage }] } })
  const complaints: string[] = []
  // Listening starts before the page is opened, so that messages from the first moments of loading
  // are caught too.
  page.on('console', (message) => complaints.push(message.text()))
  // A promise runs its executor at once, so release is assigned by the end of the next line; the
  // exclamation mark tells the compiler as much.
  let release!: () => void
  const codeMayCome = new Promise<void>((resolve) => (release = resolve))
  // Holds back the script files until release() is called. Whatever look the page has before that
  // can't come from the application's own bundles.
  await page.route('**/*.js', async (route) => {
    await codeMayCome
    await route.continue()
  })

  // With the default, goto would wait for the load event, which the scripts held back above can
  // delay for good. 'commit' returns as soon as the reply begins to arrive.
  await page.goto('/login', { waitUntil: 'commit' })
  const readLook = () => page.evaluate(() => [getComputedStyle(document.body).backgroundColor, getComputedStyle(document.body).fontSize])
  const look = ['rgb(15, 22, 35)', '16px']
  // Polled, since right after the commit the body or its styles may not be there yet.
  await expect.poll(readLook).toEqual(look)
  release()
  await page.getByRole('heading', { name: 'Вход в систему' }).waitFor()
  // Read once more after the application has drawn its heading: its code must not replace the look
  // of the first paint.
  expect(await readLook()).toEqual(look)
  expect(complaints).toEqual([])
})

it('in high contrast one sees where the focus is, also on what is chosen, a list of choices, and which of them the Enter key takes', async () => {
  const page = await signIn('administrator', { forcedColors: 'active' })
  await openNewOrder(page)
  // After a key press the browser takes the focus set by script below for keyboard focus, and so
  // shows the ring.
  await page.keyboard.press('Tab')
  // Around an entry of the menu, and within a tab.
  for (const [chosen, colour] of [
    [page.getByRole('link', { name: 'Заказ-наряды', exact: true }).first(), 'backgroundColor'],
    [page.getByRole('main').getByRole('button', { name: 'Клиент', exact: true }), 'color'],
  ] as const) {
    await chosen.focus()
    // The ring must have the colour that marks the element as chosen: the background of the menu's
    // link, but the text colour of the tab. The second name in each pair says which of the two to
    // read.
    const [ring, expected] = await chosen.evaluate((element, name) => [getComputedStyle(element).outlineColor, getComputedStyle(element)[name]], colour)
    expect(ring).toBe(expected)
  }

  const receptionist = page.getByLabel('Мастер-приёмщик')
  await receptionist.focus()
  const choices = page.getByRole('listbox').getByRole('option')
  // The masters may still be on their way, and the key leads nowhere.
  await choices.nth(1).waitFor()
  await receptionist.press('ArrowDown')
  const styleOf = (element: Element) => [getComputedStyle(element).outlineStyle, getComputedStyle(element.closest('.choices')!).borderTopStyle]
  // The arrow key marks the first choice alone, so the second has no outline. The border belongs
  // to the list around them and is therefore solid in both answers.
  expect(await choices.nth(0).evaluate(styleOf)).toEqual(['solid', 'solid'])
  expect(await choices.nth(1).evaluate(styleOf)).toEqual(['none', 'solid'])
})

it.each([1440, 390])('everybody can read and operate the screens, %i pixels wide', async (width) => {
  // Of the two widths, 1440 gives a desk and 390 a phone with touch.
  const isPhone = width < 1024
  const viewport = { width, height: 900 }
  // Without reduced motion, an audit might measure the contrast of something that is still fading
  // in.
  const browser = { viewport, isMobile: isPhone, hasTouch: isPhone, reducedMotion: 'reduce' } as const
  const guest = await openPage(browser)
  await guest.goto('/login')
  // The element passed to audit is only the sign to wait for; the whole page is then examined. It
  // should therefore be something that appears when the screen has been drawn.
  await audit(guest.getByLabel('Email'))

  const page = await signIn('administrator', browser)
  await audit(page.getByText('Подключённые модули'))

  // Only the wide menu has the button, but the dialog is there for phones too.
  await page.setViewportSize({ width: 1440, height: 900 })
  await page.getByRole('button', { name: 'Новая доработка' }).click()
  // Back to the width under test before the audit, or the phone's run would examine the dialog at
  // desk size.
  await page.setViewportSize(viewport)
  await audit(page.getByRole('dialog'))
  // Closed first, since an open dialog could cover the menu that the next step uses.
  await page.keyboard.press('Escape')

  await page.getByRole('link', { name: 'Клиенты', exact: true }).first().click()
  await audit(page.getByRole('button', { name: 'Удалить клиента' }).first())
  await page.getByRole('link', { name: 'Заказ-наряды', exact: true }).first().click()
  await audit(page.getByRole('button', { name: 'Удалить заказ' }).first())
  // Matches links whose whole name is digits, which leaves out those of clients and of the menu.
  await page.getByRole('main').getByRole('link', { name: /^\d+$/ }).first().click()
  await audit(page.getByLabel('Примечания'))
  await page.getByRole('link', { name: 'Поставщики', exact: true }).first().click()
  await audit(page.getByText('Не подключён').first())
  await page.getByRole('link', { name: 'Документы', exact: true }).first().click()
  await audit(page.getByLabel('ИНН'))
  await page.getByRole('link', { name: 'Планирование постов' }).first().click()
  await audit(page.getByRole('button', { name: / · .* · / }).first())
  await page.getByRole('link', { name: 'Запчасти', exact: true }).first().click()
  await page.getByRole('button', { name: 'Фильтр масляный' }).first().click()
  await audit(page.getByRole('dialog'))
  await page.keyboard.press('Escape')
  await page.getByRole('link', { name: 'Отчёт по прибыли' }).first().click()
  await page.getByRole('button', { name: 'Сформировать' }).first().click()
  await audit(page.getByText('Итого прибыль', { exact: true }))
  await page.goto('/settings?tab=theme')
  await audit(page.getByText('Кобальт'))
  await page.goto('/settings?tab=modules')
  await audit(page.getByRole('switch').first())
  await page.getByRole('link', { name: 'Должности' }).click()
  await audit(page.getByRole('link', { name: 'Директор' }))
  await page.getByRole('link', { name: 'Пользователи', exact: true }).click()
  await audit(page.getByRole('button', { name: 'Активен' }).first())
  await page.getByRole('link', { name: 'Абрамов' }).click()
  await page.getByRole('button', { name: 'Должности' }).click()
  await audit(page.getByLabel('Рук.'))
  await page.getByRole('link', { name: 'Посты сервиса' }).first().click()
  await audit(page.getByLabel('Название поста').first())
})

it.each([360, 800])('in the largest type, all that can be pressed stays within its card, and no text is torn, %i pixels wide', async (width) => {
  const localStorage = [{ name: 'velkora_text_size', value: 'xlarge' }]
  // Storage belongs to an origin, so the entry has to name the application's address for its pages
  // to find it.
  const storageState = { cookies: [], origins: [{ origin: inject('application').address, localStorage }] }
  const page = await signIn('administrator', { viewport: { width, height: 800 }, isMobile: true, hasTouch: true, storageState })
  const main = page.getByRole('main')
  const open = (name: string) => page.getByRole('link', { name, exact: true }).first().click()
  // Waits for a button that belongs to the view just opened, so that the view before it isn't
  // measured by mistake. Its name also serves as the message when a check fails.
  async function expectWithin(shown: string) {
    await main.getByRole('button', { name: shown }).first().waitFor()
    // Playwright sends the function's source to the page, so findOutside and findTorn can use only
    // their argument and what the browser offers, nothing from this module.
    expect(await main.evaluate(findOutside), shown).toEqual([])
    expect(await main.evaluate(findTorn), shown).toEqual([])
  }

  await open('Заказ-наряды')
  await showSampleOrders(page)
  await main.getByRole('link', { name: /^\d+$/ }).first().click()
  await expectWithin('Изменить')
  await main.getByRole('button', { name: 'Осмотр', exact: true }).click()
  await expectWithin('Прикрепить файл')
  await main.getByRole('button', { name: 'Дефектовка', exact: true }).click()
  await main.getByRole('button', { name: 'Добавить дефект' }).click()
  await expectWithin('OK')
  await main.getByRole('button', { name: 'Запчасти', exact: true }).click()
  await main.getByRole('button', { name: 'Со склада' }).click()
  await expectWithin('Выбрать')
  // Not every sample order has a deposit.
  await openNewOrder(page)
  await main.getByRole('button', { name: 'Задатки', exact: true }).click()
  await main.getByRole('button', { name: 'Добавить задаток' }).click()
  await page.getByLabel('Сумма').fill('125000')
  await main.getByRole('dialog').getByRole('button', { name: 'Добавить' }).click()
  await expectWithin('Удалить')
  await open('Мастера')
  await main.getByRole('link', { name: 'Абрамов' }).first().click()
  await main.getByRole('button', { name: 'Выплаты' }).click()
  await expectWithin('Удалить')
  await open('Зарплата')
  await main.getByRole('button', { name: 'Год' }).click()
  await main.getByRole('button', { name: 'Показать' }).click()
  await expectWithin('Выплаты')
  await open('Аккаунт')
  await expectWithin('Удалить мой аккаунт')
})

/** Runs in the browser. Strips scroll, and bars are as wide as the window. */
function findOutside(main: Element) {
  const column = main.firstElementChild!
  // One pixel less than the padding, to forgive rounding. With a padding of 16 pixels in a column
  // from 0 to 360, a control may lie between 15 and 345; one that starts at 14 or ends at 346 is
  // reported.
  const margin = parseFloat(getComputedStyle(column).paddingLeft) - 1
  const { left, right } = column.getBoundingClientRect()
  return [...main.querySelectorAll('button, a, input, table')]
    .filter((control) => control.checkVisibility() && !control.closest('.strip, .phone-bar'))
    .filter((control) => {
      // Rectangles of control and column are both relative to the window, so scrolling doesn't
      // disturb the comparison.
      const place = control.getBoundingClientRect()
      return place.left < left + margin || place.right > right - margin
    })
    .map((control) => control.textContent || control.getAttribute('title'))
}

/** Runs in the browser. A text with more lines than words has no room: at most one of its words may be hyphenated. */
function findTorn(main: Element) {
  // One range serves for all elements, as its contents are selected anew for each.
  const range = document.createRange()
  return [...main.querySelectorAll('p, td, th, span, button, a, h2, dt, dd')]
    .filter((element) => element.checkVisibility() && element.childElementCount === 0)
    .filter((element) => {
      range.selectNodeContents(element)
      // A wrapped text has a rectangle for each of its lines. Rounding the tops and putting them
      // into a set counts a line once, even if fractions of a pixel differ.
      const lines = new Set([...range.getClientRects()].map(({ top }) => Math.round(top)))
      // A text of two words may take up to three lines, the third for a hyphenated word; with a
      // fourth it is reported.
      return lines.size > element.textContent.trim().split(/\s+/).length + 1
    })
    .map((element) => element.textContent)
}
