import { expect, it } from 'vitest'
import { newMark } from './newMark'
import { deskAndPhone, openPage } from './openPage'
import { signIn } from './signIn'

it.each(deskAndPhone)('the operator finds who wants to see the application, $viewport.width pixels wide', async (browser) => {
  const name = `Вера ${newMark()}`
  const page = await openPage(browser)
  await page.goto('/')
  await page.getByRole('navigation').getByRole('link', { name: 'Контакты' }).click()
  await page.getByLabel('Имя').fill(name)
  await page.getByLabel('Телефон').fill('8 900 555-07-01')
  await page.getByRole('button', { name: '9+' }).click()
  await page.getByLabel('Основная задача').fill('Склад\nКасса')
  await page.getByRole('checkbox').check()
  await page.getByRole('button', { name: 'Отправить заявку' }).click()
  await page.getByRole('main').getByText('Заявка отправлена. Спасибо!').waitFor()
  // From there whoever works by keyboard goes on.
  expect(await page.evaluate(() => document.activeElement!.textContent)).toMatch(/^Заявка отправлена/)

  const operatorPage = await signIn('operator', browser)
  await operatorPage.getByRole('link', { name: 'Заявки на демо' }).first().click()
  const request = operatorPage.getByRole('listitem').filter({ hasText: name })
  expect(await request.innerText()).toContain('Склад\nКасса')
  await request.getByRole('button', { name: 'Обработана' }).click()
  await request.getByRole('button', { name: 'Вернуть в новые' }).waitFor()
})

it('the form for a demonstration takes nothing before it can keep it', async () => {
  const page = await openPage({ javaScriptEnabled: false })
  await page.goto('/contacts/')
  const name = page.getByPlaceholder('Как к вам обращаться')
  await name.click({ force: true })
  await page.keyboard.type('Анна')
  expect(await name.inputValue()).toBe('')
})
