import { expect, it } from 'vitest'
import { signIn } from './signIn'

it('a client is added with his vehicle, found by his phone and changed', async () => {
  const page = await signIn()
  await page.getByRole('link', { name: 'Клиенты', exact: true }).first().click()
  await page.getByRole('link', { name: '+ Клиент' }).click()
  await page.getByLabel('Фамилия').fill('Островская')
  await page.getByLabel('Имя').fill('Вера')
  await page.getByLabel('Телефон', { exact: true }).fill('+7 (987) 654-32-10')
  await page.getByRole('button', { name: 'Создать клиента', exact: true }).click()

  await page.getByRole('searchbox').fill('8 987 654 32 10')
  const row = page.getByRole('row', { name: 'Островская Вера' })
  await page.getByText('Всего: 1', { exact: true }).waitFor()
  await row.getByRole('button', { name: 'Добавить' }).click()
  await page.getByLabel('Марка').fill('Самосбор')
  await page.getByRole('option', { name: '+ Добавить «Самосбор»' }).click()
  await page.getByLabel('Модель').fill('Багги')
  await page.getByRole('option', { name: '+ Добавить «Багги»' }).click()
  await page.getByLabel('Гос. №').fill('о045нн761')
  await page.getByRole('button', { name: 'Сохранить' }).click()
  await row.getByRole('button', { name: 'Самосбор Багги О 045 НН' }).waitFor()

  await row.getByRole('link', { name: 'Островская Вера' }).click()
  await page.getByLabel('Отчество').fill('Львовна')
  await page.getByRole('button', { name: 'Сохранить' }).click()
  await page.getByRole('searchbox').fill('островская')
  await page.getByText('Всего: 1', { exact: true }).waitFor()
  expect(await page.getByRole('row').last().innerText()).toMatch(/Островская Вера Львовна[^]*Самосбор Багги[^]*\+7 \(987\) 654-32-10/)
})
