import { expect, it } from 'vitest'
import { newMark } from './newMark'
import { signIn } from './signIn'

it('a client is added with his vehicle, found by his phone and changed', async () => {
  const page = await signIn()
  const mark = newMark()
  const surname = `Островская-${mark}`
  const phone = mark.replace(/(..)(..)(..)/, '+7 (987) 6$1-$2-$3')
  await page.getByRole('link', { name: 'Клиенты', exact: true }).first().click()
  await page.getByRole('link', { name: '+ Клиент' }).click()
  await page.getByLabel('Фамилия').fill(surname)
  await page.getByLabel('Имя').fill('Вера')
  await page.getByLabel('Телефон', { exact: true }).fill(phone)
  await page.getByRole('button', { name: 'Создать клиента', exact: true }).click()

  await page.getByRole('searchbox').fill(`8 987 6 ${mark}`)
  const row = page.getByRole('row', { name: `${surname} Вера` })
  await page.getByText('Всего: 1', { exact: true }).waitFor()
  await row.getByRole('button', { name: 'Добавить' }).click()
  await page.getByLabel('Марка').fill('Самосбор')
  await page.getByRole('option', { name: '+ Добавить «Самосбор»' }).click()
  await page.getByLabel('Модель').fill('Багги')
  await page.getByRole('option', { name: '+ Добавить «Багги»' }).click()
  await page.getByLabel('Гос. №').fill('о045нн761')
  await page.getByRole('button', { name: 'Сохранить' }).click()
  await row.getByRole('button', { name: 'Самосбор Багги О 045 НН' }).waitFor()

  await row.getByRole('link', { name: `${surname} Вера` }).click()
  await page.getByLabel('Отчество').fill('Львовна')
  await page.getByRole('button', { name: 'Сохранить' }).click()
  await page.getByRole('searchbox').fill(surname.toLowerCase())
  await page.getByText('Всего: 1', { exact: true }).waitFor()
  const found = await page.getByRole('row').last().innerText()
  for (const text of [`${surname} Вера Львовна`, 'Самосбор Багги', phone]) expect(found).toContain(text)
})
