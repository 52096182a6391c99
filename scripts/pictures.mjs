/**
 * The pictures of screens in public/: one entry each, in the order in which they are taken.
 * @typedef {object} Shop What the sample shop has to show.
 * @property {string} account The address of its pages.
 * @property {string} order An order on which the shop is working, with services and parts.
 * @property {string} findings Another one, with defects, whose vehicle has something left over from its last visit.
 *
 * @typedef {object} Picture
 * @property {string} file Its place in public/, without the ending.
 * @property {(shop: Shop) => string} address
 * @property {(page: import('playwright-core').Page) => Promise<unknown>} [prepare] What somebody does there before the picture is taken.
 * @property {(page: import('playwright-core').Page) => import('playwright-core').Locator} [part] What the text beside the picture
 * speaks of: the picture begins there and shows no more than fits into an article. Without it, the whole window.
 * @property {number} [width] Of the window, for tables that need more room than such a part has.
 * @property {number} [cutWidth] Of the picture, for tables that are of use only as a whole: an article shows it a little smaller.
 * @property {number} [height] The same, for phones.
 */

/** The least window in which most lists are tables. */
const wholeTable = { width: 1300, cutWidth: 1016 }

/** @type {Picture[]} */
export const pictures = [
  { file: 'img/screens/orders', address: ({ account }) => `${account}/orders`, prepare: sortByLatestChange },
  { file: 'img/screens/order-services', address: ({ order }) => `${order}?tab=services` },
  { file: 'img/screens/order-parts', address: ({ order }) => `${order}?tab=parts` },
  { file: 'img/screens/warehouse', address: ({ account }) => `${account}/warehouse` },
  { file: 'img/screens/profit', address: ({ account }) => `${account}/profit-report`, prepare: (page) => page.getByRole('button', { name: 'Сформировать' }).first().click() },
  {
    file: 'docs/img/start/requisites',
    address: ({ account }) => `${account}/documents`,
    part: (page) => page.getByRole('button', { name: 'Исполнитель' }),
  },
  { file: 'docs/img/start/modules', address: () => '/settings?tab=modules', part: (page) => page.getByText('Включено') },
  {
    file: 'docs/img/start/roles',
    address: ({ account }) => `${account}/roles`,
    prepare: (page) => page.getByRole('link', { name: 'Приёмщик' }).click(),
    part: (page) => page.locator('.card', { hasText: 'Права доступа' }),
  },
  { file: 'docs/img/start/users', address: ({ account }) => `${account}/users`, part: (page) => page.getByRole('combobox', { name: 'Роль' }), ...wholeTable },
  { file: 'docs/img/clients/list', address: ({ account }) => `${account}/clients`, part: (page) => page.getByRole('button', { name: 'Все типы' }), ...wholeTable },
  { file: 'docs/img/clients/card', address: ({ account }) => `${account}/clients`, prepare: openClient, part: (page) => page.getByText('Основное', { exact: true }) },
  {
    file: 'docs/img/clients/vehicles',
    address: ({ account }) => `${account}/clients`,
    async prepare(page) {
      await openClient(page)
      await page.getByText('Автомобили', { exact: true }).click()
      await page.getByRole('row', { name: 'LADA' }).click()
    },
    part: (page) => page.getByText('Основное', { exact: true }),
  },
  {
    file: 'docs/img/clients/vin',
    address: ({ account }) => `${account}/clients`,
    async prepare(page) {
      await openClient(page)
      await page.getByText('Автомобили', { exact: true }).click()
      await page.getByRole('button', { name: 'Добавить автомобиль' }).click()
      await page.getByLabel('VIN', { exact: true }).fill('XTAGFK110NY123456')
      await page.getByRole('button', { name: 'Найти по VIN' }).click()
    },
    part: findDialog,
  },
  { file: 'docs/img/communication/support', address: () => '/support', part: (page) => page.getByRole('button', { name: 'Прикрепить файл' }) },
  { file: 'docs/img/admin/appearance', address: () => '/settings?tab=theme', part: (page) => page.locator('.card', { hasText: 'Размер текста' }) },
  { file: 'docs/img/mobile/available', address: ({ account }) => `${account}/orders`, width: 390, height: 844 },
  {
    file: 'docs/img/booking/widget',
    address: ({ account }) => `${account}/booking-requests`,
    async prepare(page) {
      await page.locator('meta[name="public-origin"]').evaluate((meta) => meta.setAttribute('content', 'https://korvalis.example'))
      await page.getByRole('button', { name: 'Код виджета' }).click()
    },
    part: (page) => page.locator('.card', { hasText: 'Виджет онлайн-записи на сайт' }),
  },
  { file: 'docs/img/booking/requests', address: ({ account }) => `${account}/booking-requests`, part: (page) => page.getByRole('button', { name: 'Все', exact: true }) },
  {
    file: 'docs/img/orders/list',
    address: ({ account }) => `${account}/orders`,
    prepare: sortByLatestChange,
    part: (page) => page.getByRole('button', { name: 'Активные' }),
    ...wholeTable,
  },
  { file: 'docs/img/orders/card', address: ({ findings }) => findings, part: (page) => page.getByRole('link', { name: 'К списку заказов' }) },
  ...['inspection', 'defects', 'diagnostic', 'services', 'parts', 'documents'].map((tab) => ({
    file: `docs/img/orders/${tab}`,
    address: (/** @type {Shop} */ { order, findings }) => `${tab === 'defects' ? findings : order}?tab=${tab}`,
    part: findTabs,
    width: 1440,
  })),
  {
    file: 'docs/img/orders/recommendations',
    address: ({ findings }) => findings,
    part: (page) => page.locator('.card .card', { hasText: 'Рекомендации с прошлого визита' }),
    width: 1480,
  },
  { file: 'docs/img/planning/calendar', address: ({ account }) => `${account}/planning`, part: (page) => page.getByRole('button', { name: 'День' }) },
  {
    file: 'docs/img/documents/settings',
    address: ({ account }) => `${account}/documents`,
    prepare: (page) => page.getByRole('button', { name: 'Договор' }).click(),
    part: (page) => page.getByRole('button', { name: 'Исполнитель' }),
  },
  {
    file: 'docs/img/masters/card',
    address: ({ account }) => `${account}/masters`,
    async prepare(page) {
      await page.getByRole('link', { name: 'Гусев Павел Андреевич' }).click()
      await page.getByRole('button', { name: 'Выплаты' }).click()
    },
    part: (page) => page.getByRole('button', { name: 'Основное' }),
  },
  {
    file: 'docs/img/suppliers/keys',
    address: ({ account }) => `${account}/suppliers`,
    async prepare(page) {
      const card = page.locator('.card', { hasText: 'Профит Лига' })
      await card.getByLabel('API-ключ').fill('sample')
      await card.getByRole('button', { name: 'Сохранить' }).click()
    },
    part: (page) => page.locator('.card', { hasText: 'Росско' }),
  },
  {
    file: 'docs/img/warehouse/list',
    address: ({ account }) => `${account}/warehouse`,
    // The latest are all on their way.
    prepare: (page) => page.getByRole('button', { name: 'Наименование' }).click(),
    part: (page) => page.locator('.card', { hasText: 'Позиций на складе' }),
    width: 1370,
    cutWidth: 1086,
  },
  {
    file: 'docs/img/warehouse/part',
    address: ({ account }) => `${account}/warehouse`,
    prepare: (page) => page.getByRole('button', { name: 'Сайлентблок задней балки' }).click(),
    part: findDialog,
  },
  {
    file: 'docs/img/cashdesk/shifts',
    address: ({ account }) => `${account}/cashdesk`,
    async prepare(page) {
      await page.getByRole('button', { name: 'Закрыть смену' }).click()
      await page.getByLabel('Фактический остаток').fill('20000')
    },
    part: findDialog,
  },
  {
    file: 'docs/img/cashdesk/report',
    address: ({ account }) => `${account}/cashdesk-report`,
    async prepare(page) {
      await page.getByRole('button', { name: 'Неделя' }).click()
      await page.getByLabel('Разбивка по дням').check()
      await page.getByRole('button', { name: 'Показать' }).click()
    },
    part: (page) => page.locator('.card', { hasText: 'Дата с' }),
  },
  {
    file: 'docs/img/salary/report',
    address: ({ account }) => `${account}/salary`,
    async prepare(page) {
      await showQuarter(page)
      await page.getByRole('button', { name: 'Абрамов Денис Олегович' }).click()
    },
    part: (page) => page.getByRole('row').first(),
    width: 1160,
    cutWidth: 876,
  },
  {
    file: 'docs/img/salary/payments',
    address: ({ account }) => `${account}/salary`,
    async prepare(page) {
      await showQuarter(page)
      await page.getByRole('button', { name: 'Выплатить' }).first().click()
    },
    part: findDialog,
  },
  {
    file: 'docs/img/profit/overview',
    address: ({ account }) => `${account}/profit-report`,
    prepare: (page) => page.getByRole('button', { name: 'Сформировать' }).first().click(),
    part: (page) => page.locator('.card', { hasText: 'Итоги за' }),
  },
]

/** @param {import('playwright-core').Page} page */
function findDialog(page) {
  return page.getByRole('dialog')
}

/**
 * On the first days of a month there is little to see of it.
 * @param {import('playwright-core').Page} page
 */
async function showQuarter(page) {
  await page.getByRole('button', { name: 'Квартал' }).click()
  await page.getByRole('button', { name: 'Показать' }).click()
  await page.getByRole('button', { name: 'Выплаты' }).first().waitFor()
}

/**
 * A client with two vehicles.
 * @param {import('playwright-core').Page} page
 */
async function openClient(page) {
  await page.getByRole('link', { name: 'Беляев Константин Юрьевич' }).click()
  await page.getByText('Основное', { exact: true }).waitFor()
}

/**
 * An order's tabs, with what stands on the open one.
 * @param {import('playwright-core').Page} page
 */
function findTabs(page) {
  return page.getByRole('main').getByRole('button', { name: 'Клиент', exact: true })
}

/**
 * The orders of the day, at all stages.
 * @param {import('playwright-core').Page} page
 */
async function sortByLatestChange(page) {
  const head = page.getByRole('button', { name: 'Обновлён' })
  await head.click()
  await head.click()
}
