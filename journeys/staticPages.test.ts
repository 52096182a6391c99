/*
 * Walks through the blog, the calculator, the order form and the guide, which can be read without
 * signing in and partly without scripts. Pages are audited and measured at the viewports of
 * deskAndPhone, and the calculator is worked by keyboard with sums that can be checked by hand.
 * The later journeys follow links between the static guide, its copy inside the application and
 * the signed-in user's own screens.
 */
import { describe, expect, it } from 'vitest'
import { audit } from './audit'
import { deskAndPhone, openPage } from './openPage'
import { signIn } from './signIn'

describe.each(deskAndPhone)('at $viewport.width pixels', (device) => {
  it('everybody can read and operate each kind of static page', async () => {
    const page = await openPage(device)
    // Set before the first page opens, so that the line at its foot, awaited below, starts with a
    // year that doesn't depend on the day of the run.
    await page.clock.setFixedTime('2041-05-04')
    // The slash at the end matters: /docs/ and /docs are headed differently, so both ways of
    // reaching the guide are visited. The missing page is in the list because it has to be
    // readable too.
    for (const [address, heading] of [
      ['/blog/', 'Блог о работе автосервиса'],
      ['/kalkulyator-normo-chasa/', 'Калькулятор нормо-часа'],
      ['/skachat/', 'Скачать Korvalis'],
      ['/zakaz-naryad/', 'Бланк заказ-наряда для автосервиса'],
      ['/privacy.html', 'Политика конфиденциальности'],
      ['/nowhere.html', 'Такой страницы нет'],
      ['/docs/', 'Документация Korvalis'],
      ['/docs/booking/widget/', 'Кнопка записи на вашем сайте'],
      ['/docs', 'Как пользоваться Korvalis'],
      ['/docs/booking/widget', 'Кнопка записи на вашем сайте'],
    ] as const) {
      await page.goto(address)
      await audit(page.getByRole('heading', { name: heading, level: 1 }))
      // How far the page is wider than the window. The address goes into the comparison so that a
      // failure tells which page it was.
      const overflow = await page.evaluate(() => document.documentElement.scrollWidth - innerWidth)
      expect([address, overflow]).toEqual([address, 0])
      await page.getByText(/^2041 Дизайн и разработка/).waitFor()
    }
  })

  it('an owner works out his price of an hour and the share of a master', async () => {
    const page = await openPage(device)
    await page.goto('/kalkulyator-normo-chasa')
    // Amounts are grouped with no-break spaces, which are turned into ordinary ones so that the
    // expected texts can be typed plainly.
    const shown = (id: string) => page.locator(`#${id}`).evaluate((place) => place.textContent.replaceAll('\u00A0', ' '))

    await page.getByLabel('Постоянные расходы, ₽').focus()
    // The values go into the fields in the order in which Tab reaches them, with and without a
    // space in the thousands and with a decimal comma. Costs of 250 000 + 350 000 + 100 000 make
    // 700 000. The capacity is 4 × 22 × 9,5 = 836 hours, of which 90 % are 752,4, and 700 000 /
    // 752,4 gives 930 when rounded.
    for (const typed of ['250 000', '350000', '100 000', '4', '22', '9,5', '90']) {
      // Selects what the field already holds, so that typing replaces it instead of adding to it.
      await page.keyboard.press('Control+A')
      await page.keyboard.type(typed)
      await page.keyboard.press('Tab')
    }
    expect([await shown('r-out'), await shown('r-cap')]).toEqual(['930 ₽', '836 ч'])
    // The load of 90 typed last is above 85, which brings up this remark.
    await page.getByText('Загрузка выше 85 % на практике почти не встречается').waitFor()

    await page.getByLabel('Норма времени, ч').fill('1,5')
    await page.getByLabel('Оплата мастера').selectOption('Рублей за нормо-час')
    // Nobody types the 700: it's there once this way of paying is chosen. For 1,5 hours the master
    // gets 1 050, and of the 2 250 that the customer pays 1 200 are left.
    expect(await page.getByLabel('Сколько получает мастер').inputValue()).toBe('700')
    expect([await shown('j-out'), await shown('j-pay'), await shown('j-left')]).toEqual(['2 250 ₽', '1 050 ₽', '1 200 ₽'])
  })
})

// Each click has to load a whole page here, so the path holds only if the links are real ones in
// the markup.
it('without JavaScript a reader finds his way from the blog through the guide', async () => {
  const page = await openPage({ javaScriptEnabled: false })
  await page.goto('/blog')
  await page.getByRole('link', { name: 'Приёмка автомобиля' }).click()
  await page.getByRole('link', { name: 'бланк заказ-наряда', exact: true }).click()
  await page.getByRole('region', { name: 'Бланк заказ-наряда' }).waitFor()
  await page.getByRole('link', { name: 'Документация', exact: true }).click()
  await page.getByRole('link', { name: 'Кнопка записи на вашем сайте' }).click()
  await page.getByRole('img', { name: 'Код кнопки записи над заявками' }).waitFor()
  await page.getByRole('link', { name: '← Предыдущая' }).click()
  // Which article comes before isn't fixed, only that its address has two parts below /docs/ and
  // ends with a slash.
  expect(new URL(page.url()).pathname).toMatch(/^\/docs\/[\w-]+\/[\w-]+\/$/)
  await page.getByRole('link', { name: 'Возможности' }).click()
  await page.getByRole('heading', { level: 1 }).waitFor()
})

it('who is about to put the booking button on his website reads how, and goes on with his work', async () => {
  const page = await signIn()
  await page.getByRole('link', { name: 'Онлайн-запись' }).first().click()
  await page.getByRole('button', { name: 'Код виджета' }).click()
  // From the application the instructions open in the static guide or its copy, and the way back
  // below must not ask for another sign-in.
  await page.getByRole('link', { name: 'Подробная инструкция' }).click()
  await page.getByRole('heading', { name: 'Кнопка записи на вашем сайте' }).waitFor()

  // The links of an article lead to its copy, which knows who is signed in as well.
  await page.getByRole('article').getByRole('link').first().click()
  await page.getByRole('link', { name: 'Перейти в кабинет' }).click()
  await page.getByRole('heading', { name: 'Главная' }).waitFor()
})

it('who wonders about a screen finds it explained, from the menu as well as from a search engine', async () => {
  const page = await signIn()
  await page.getByRole('link', { name: 'Планирование постов' }).click()
  await page.getByRole('link', { name: 'Документация' }).click()
  await page.getByRole('searchbox', { name: 'Поиск по документации' }).fill('календарь')
  await page.getByRole('link', { name: 'Календарь загрузки постов' }).first().click()
  await page.getByRole('img', { name: 'Календарь загрузки постов' }).waitFor()

  // Opens the article by its address, as somebody coming from a search engine would. The link to
  // the guide taken from the user's own pages then ends at the heading that /docs has, not at that
  // of /docs/.
  await page.goto('/docs/orders/deposits/')
  await page.getByRole('heading', { name: 'Задатки', level: 1 }).waitFor()
  await page.getByRole('link', { name: 'Перейти в кабинет' }).click()
  await page.getByRole('link', { name: 'Документация' }).click()
  await page.getByRole('heading', { name: 'Как пользоваться Korvalis' }).waitFor()
})
