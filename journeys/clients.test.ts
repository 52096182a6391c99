/*
 * Covers clients and their vehicles: adding and finding them, editing beside a list on a tablet,
 * dates typed by halves, and fields above a phone's keyboard. The first and last journeys use the
 * sample shop through signIn, while the two between open a shop of their own, fill it through the
 * back end and sign in as its chief. Those two also ask the back end afterwards, because a screen
 * could look right while the wrong thing was stored.
 */
import { expect, it } from 'vitest'
import { type AutoServiceClient, ClientType, type Vehicle } from '../records/clients'
import { newMark } from './newMark'
import { openKeyboard } from './openKeyboard'
import { openPage } from './openPage'
import { openShop } from './openShop'
import { signIn, signInOn } from './signIn'

it('a client is added with his vehicle, found by his phone and changed', async () => {
  const page = await signIn()
  const mark = newMark()
  const surname = `Островская-${mark}`
  // Six digits are spread over the number: 123456 becomes +7 (987) 612-34-56.
  const phone = mark.replace(/(..)(..)(..)/, '+7 (987) 6$1-$2-$3')
  await page.getByRole('link', { name: 'Клиенты', exact: true }).first().click()
  await page.getByRole('link', { name: '+ Клиент' }).click()
  await page.getByLabel('Фамилия').fill(surname)
  await page.getByLabel('Имя').fill('Вера')
  await page.getByLabel('Телефон', { exact: true }).fill(phone)
  await page.getByRole('button', { name: 'Создать клиента', exact: true }).click()

  // The same number written another way, with 8 in place of +7 and other gaps: for 123456 it is 8
  // 987 6 123456. The search has to find it all the same.
  await page.getByRole('searchbox').fill(`8 987 6 ${mark}`)
  const row = page.getByRole('row', { name: `${surname} Вера` })
  // The total of one shows that the search has taken effect, and that the mark has found this
  // client alone.
  await page.getByText('Всего: 1', { exact: true }).waitFor()
  await row.getByRole('button', { name: 'Добавить' }).click()
  await page.getByLabel('Марка').fill('Самосбор')
  // A make the list doesn't know is offered as an addition; the model below works the same way.
  await page.getByRole('option', { name: '+ Добавить «Самосбор»' }).click()
  await page.getByLabel('Модель').fill('Багги')
  await page.getByRole('option', { name: '+ Добавить «Багги»' }).click()
  // Typed in small letters without spaces, the number is expected back as О 045 НН.
  await page.getByLabel('Гос. №').fill('о045нн761')
  // Turned like a tablet, the page keeps what is typed. The list fits again once the dialog is closed.
  await page.setViewportSize({ width: 900, height: 1440 })
  await page.getByRole('button', { name: 'Сохранить' }).click()
  // At this width the clients are list items; back at 1440 pixels the same vehicle is looked for
  // in a table row.
  await page.getByRole('listitem').getByRole('button', { name: 'Самосбор Багги О 045 НН' }).waitFor()
  await page.setViewportSize({ width: 1440, height: 900 })
  await row.getByRole('button', { name: 'Самосбор Багги О 045 НН' }).waitFor()

  await row.getByRole('link', { name: `${surname} Вера` }).click()
  await page.getByLabel('Отчество').fill('Львовна')
  await page.getByRole('button', { name: 'Сохранить' }).click()
  // Searched in small letters, to show that case doesn't matter.
  await page.getByRole('searchbox').fill(surname.toLowerCase())
  await page.getByText('Всего: 1', { exact: true }).waitFor()
  // With a single client found, the last row is his.
  const found = await page.getByRole('row').last().innerText()
  for (const text of [`${surname} Вера Львовна`, 'Самосбор Багги', phone]) expect(found).toContain(text)
})

it('on a tablet, the dialog beside a list belongs to one record: each keeps its name, and one that is deleted takes its dialog along', async () => {
  const { chief, accountId, ask } = await openShop()
  // Returns the new record's id, which the client needs for his vehicles.
  const add = async (list: string, body: object) => (await ask<{ Id: string }>('POST', `accounts/${accountId}/${list}`, body)).Id
  for (const Name of ['Балансировка', 'Шиномонтаж']) await add('auto-service-services', { Name })
  const clientId = await add('auto-service-clients', { ClientType: ClientType.Individual, LastName: 'Лапина', FirstName: 'Вера' })
  for (const ModelName of ['Rio', 'Ceed']) await add(`auto-service-clients/${clientId}/vehicles`, { MakeName: 'Kia', ModelName })

  const page = await openPage({ viewport: { width: 800, height: 1100 }, hasTouch: true, isMobile: true })
  const edit = page.getByRole('main').getByRole('button', { name: 'Редактировать' })
  // Opens the first record's dialog and, without closing it, turns to the last record and saves.
  // If the dialog kept the first one's values, they would now be stored under the second, and the
  // two would share a name.
  async function saveSecond() {
    await edit.first().click()
    await page.getByRole('dialog').waitFor()
    await edit.last().click()
    await page.getByRole('dialog').getByRole('button', { name: 'Сохранить' }).click()
    // The dialog is gone once the record is saved, so the lists read below from the back end are
    // up to date.
    await page.getByRole('dialog').waitFor({ state: 'detached' })
  }
  await signInOn(page, chief)
  await page.getByRole('link', { name: 'Услуги', exact: true }).first().click()
  await saveSecond()
  await page.getByRole('link', { name: 'Клиенты', exact: true }).first().click()
  await page.getByRole('link', { name: 'Лапина Вера' }).click()
  await page.getByRole('button', { name: 'Автомобили' }).click()
  await saveSecond()

  const services = await ask<{ Name: string }[]>('GET', `accounts/${accountId}/auto-service-services`)
  // Two equal names here would mean that one service was overwritten with the other's.
  expect(services.map(({ Name }) => Name)).toEqual(['Балансировка', 'Шиномонтаж'])
  const vehicles = await ask<Vehicle[]>('GET', `accounts/${accountId}/auto-service-clients/${clientId}/vehicles`)
  // Ceed comes first although it was added last; the comparison depends on the order in which the
  // back end lists them.
  expect(vehicles.map(({ ModelName }) => ModelName)).toEqual(['Ceed', 'Rio'])

  // Deleted beside its dialog, a vehicle takes that along: it couldn't be saved any more, and the client not before it.
  await edit.first().click()
  // Leaves a change unsaved, so the dialog has something to lose when its vehicle is deleted.
  await page.getByRole('dialog').getByLabel('Пробег').fill('98000')
  // Set before the click, because the question halts the page until it is answered. once() keeps
  // the answer to this single question.
  page.once('dialog', (question) => void question.accept())
  await page.getByRole('main').getByRole('button', { name: 'Удалить' }).first().click()
  await page.getByRole('dialog').waitFor({ state: 'detached' })
})

it('a date that is typed by halves deletes none that is stored', async () => {
  const { chief, accountId, ask } = await openShop()
  const path = `accounts/${accountId}/auto-service-clients`
  const stored = await ask<AutoServiceClient>('POST', path, { ClientType: ClientType.Individual, LastName: 'Лапина', FirstName: 'Вера', PassportIssuedAt: '2012-05-17' })
  // Asks the back end each time instead of reading the field, which would only show what was
  // typed.
  const findDay = async () => (await ask<AutoServiceClient>('GET', `${path}/${stored.Id}`)).PassportIssuedAt

  const page = await openPage()
  await signInOn(page, chief)
  await page.getByRole('link', { name: 'Клиенты', exact: true }).first().click()
  await page.getByRole('link', { name: 'Лапина Вера' }).click()
  const day = page.getByLabel('Дата выдачи')
  // Empties the first of its three parts.
  await day.press('Delete')
  await page.getByRole('button', { name: 'Сохранить' }).click()
  await page.getByText('Проверьте дату').waitFor()
  // The warning alone isn't enough: the stored day must be untouched.
  expect(await findDay()).toBe('2012-05-17')

  await day.fill('2012-06-17')
  await page.getByRole('button', { name: 'Сохранить' }).click()
  // The search box belongs to the list, so its return shows that the form was saved and left.
  await page.getByRole('searchbox').waitFor()
  expect(await findDay()).toBe('2012-06-17')
})

it('on a phone, the keyboard leads from field to field, and none lies behind the buttons', async () => {
  const page = await signIn('administrator', { viewport: { width: 390, height: 844 }, isMobile: true, hasTouch: true })
  await page.getByRole('link', { name: 'Клиенты', exact: true }).first().click()
  await page.getByRole('link', { name: '+ Клиент' }).click()
  await page.getByLabel('Фамилия').focus()
  await openKeyboard(page, 340)
  // Fields from the top to further down the form, since those lower down are the likelier ones to
  // end up behind the buttons.
  for (const name of ['Имя', 'Отчество', 'Код подразделения', 'Телефон']) {
    const field = page.getByRole('textbox', { name, exact: true })
    await field.focus()
    // Asks the browser what lies on top at a point 20 pixels in from the field's left and 5 above
    // its bottom. For a field with left 16 and bottom 500 that is (36, 495). If a bar covers the
    // lower edge, the answer is the bar and not the field.
    const isSeen = (element: Element) => {
      const { left, bottom } = element.getBoundingClientRect()
      return document.elementFromPoint(left + 20, bottom - 5) === element
    }
    // Polled, since the page may still be scrolling after the focus has moved. The message names
    // the field that stays hidden.
    await expect.poll(() => field.evaluate(isSeen), { message: name }).toBe(true)
  }
})
