/*
 * Plays one day at the cash desk with two people signed in at once: the chief opens and closes
 * shifts, the cashier records money in and out. Their pages are kept open side by side, so that
 * one can act on what the other has already changed. The order of steps matters, because the
 * cashier must have seen the old shift before it is closed. The amounts add up to the balance that
 * the closing dialog has to show.
 */
import type { Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { deskAndPhone } from './openPage'
import { signIn } from './signIn'

it.each(deskAndPhone)('two cashiers share a day whose end finds 150 roubles missing, $viewport.width pixels wide', async (device) => {
  const [chief, cashier] = await Promise.all([signIn('administrator', device), signIn('cashier', device)])
  const openPage = (page: Page) => page.getByRole('link', { name: 'Касса', exact: true }).first().click()

  // The day before is still open: he sees it when she closes it.
  await openPage(chief)
  await chief.getByText('Операции смены').waitFor()
  // count() doesn't wait, so the heading above is awaited first. If no shift is open, one is
  // opened here, as the steps below need one to close.
  if (await chief.getByText('Смена не открыта — операции недоступны').count()) await open(chief, '0')
  await openPage(cashier)
  // This button shows that his page has loaded the old shift. Were that shift closed sooner, his
  // page would not be out of date later.
  await cashier.getByRole('button', { name: 'Поступление' }).waitFor()
  await press(chief, 'Закрыть смену')
  const closing = chief.getByRole('dialog')
  await closing.getByLabel('Фактический остаток').fill('0')
  await closing.getByRole('button', { name: 'Закрыть смену' }).click()
  await chief.getByText('Смена не открыта — операции недоступны').waitFor()
  await open(chief, '5000')

  // What he sees is out of date: he is told so, and then sees the shift that is open by now.
  await press(cashier, 'Поступление')
  await record(cashier, '2500,50', 'Оплата наличными')
  await cashier.getByText('Нельзя добавлять операции в закрытую смену').waitFor()
  // The refused entry leaves its dialog open; cancelling it brings the current, still empty shift
  // into view.
  await press(cashier, 'Отмена')
  await cashier.getByText('Нет операций в текущей смене').waitFor()
  await press(cashier, 'Поступление')
  // The same entry as before, now accepted because it goes into the shift that is open.
  await record(cashier, '2500,50', 'Оплата наличными')
  await cashier.getByText('+2 500,50 ₽').first().waitFor()
  await press(cashier, 'Расход')
  await record(cashier, '350', 'Ветошь')
  await cashier.getByText('−350,00 ₽').first().waitFor()

  // She counts against all that he has recorded.
  const expected = 5000 + 2500.5 - 350
  await press(chief, 'Закрыть смену')
  // 5000 + 2500.50 − 350 = 7150.50, although her page was opened before he recorded anything.
  await closing.getByText('7 150,50 ₽').waitFor()
  // Enters 7000.5, with a point where the cashier's amounts were typed with a comma.
  await closing.getByLabel('Фактический остаток').fill(String(expected - 150))
  await closing.getByText('Расхождение: −150,00 ₽').first().waitFor()
  await closing.getByLabel('Комментарий').fill('Ошиблись со сдачей')
  await closing.getByRole('button', { name: 'Закрыть смену' }).click()
  await chief.getByText('Смена не открыта — операции недоступны').waitFor()
  await chief.getByText('−150,00 ₽').first().waitFor()
  await chief.getByRole('button', { name: /—/ }).first().click()
  await chief.getByText('Комментарий: Ошиблись со сдачей').waitFor()

  await cashier.getByRole('link', { name: 'Отчёт по кассе' }).click()
  await press(cashier, 'Сегодня')
  await press(cashier, 'Показать')
  await cashier.getByText('Ветошь', { exact: true }).first().waitFor()
  // The wait for the download begins before the press, or a quick download could be missed.
  const [workbook] = await Promise.all([cashier.waitForEvent('download'), press(cashier, 'Экспорт Excel')])
  expect(workbook.suggestedFilename()).toMatch(/^Отчёт по кассе \d{4}-\d\d-\d\d — \d{4}-\d\d-\d\d\.xlsx$/)
  // The cash desk is all that he may open.
  expect(await cashier.getByRole('link', { name: /Заказ-наряды|Зарплата|Клиенты/ }).count()).toBe(0)
})

const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click()

/**
 * Doesn't wait for the dialog to close, since one of the entries is meant to be refused. Callers
 * wait for the outcome they expect.
 */
async function record(page: Page, amount: string, description: string) {
  const dialog = page.getByRole('dialog')
  await dialog.getByLabel('Сумма').fill(amount)
  await dialog.getByLabel('Описание').fill(description)
  await dialog.getByRole('button', { name: 'Добавить' }).click()
}

async function open(page: Page, balance: string) {
  await press(page, 'Открыть смену')
  const dialog = page.getByRole('dialog')
  await dialog.getByLabel('Остаток на начало смены').fill(balance)
  // Pressed twice, as by an impatient hand: the shift must still open properly and be empty.
  await dialog.getByRole('button', { name: 'Открыть смену' }).dblclick()
  await page.getByText('Нет операций в текущей смене').waitFor()
}
