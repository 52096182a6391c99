import { expect, it } from 'vitest'
import { addColleague } from './addColleague'
import { audit } from './audit'
import { followLetter } from './followLetter'
import { newMark } from './newMark'
import { deskAndPhone, openPage } from './openPage'
import { signInOn } from './signIn'

it.each(deskAndPhone)('a changed password signs the other browser out, $viewport.width pixels wide', async (browser) => {
  const colleague = await addColleague()
  const page = await openPage(browser)
  const otherPage = await openPage(browser)
  await signInOn(page, colleague)
  await signInOn(otherPage, colleague)

  const settings = page.getByRole('button', { name: 'Настройки' }).or(page.getByRole('link', { name: 'Настройки' }))
  await settings.click()
  await page.getByRole('link', { name: 'Пароль и сессии' }).click()
  await page.getByRole('button', { name: 'Завершить', exact: true }).waitFor()
  await page.getByLabel('Текущий пароль').fill(colleague.password)
  await page.getByLabel('Новый пароль', { exact: true }).fill('new password')
  await page.getByLabel('Повторите новый пароль').fill('new password')
  await page.getByRole('button', { name: 'Сменить пароль' }).click()
  const notice = page.getByRole('alert').getByText('Пароль изменён. Войдите с новым паролем.')
  await notice.waitFor()
  await page.reload()
  await page.getByRole('heading', { name: 'Вход в систему' }).waitFor()
  expect(await notice.count()).toBe(0)

  await otherPage.getByRole('link', { name: 'Клиенты', exact: true }).first().click()
  await otherPage.getByLabel('Email').fill(colleague.email)
  await otherPage.getByLabel('Пароль', { exact: true }).fill(colleague.password)
  await otherPage.getByRole('button', { name: 'Войти' }).click()
  await otherPage.getByText('Неверный email или пароль').waitFor()
  await signInOn(otherPage, { ...colleague, password: 'new password' })
})

it('a new password leaves what is typed in the next tab, to be saved after the next sign-in', async () => {
  const colleague = await addColleague()
  const page = await openPage()
  await signInOn(page, colleague)
  const nextTab = await page.context().newPage()
  await nextTab.goto('/')
  await nextTab.getByRole('link', { name: 'Мастера', exact: true }).first().click()
  await nextTab.getByRole('link', { name: '+ Мастер' }).click()
  const master = `Ветров Юрий ${newMark()}`
  await nextTab.getByLabel('ФИО').fill(master)
  await nextTab.getByLabel('Телефон').fill('8 900 555-01-77')

  await page.goto('/settings?tab=password')
  await page.getByLabel('Текущий пароль').fill(colleague.password)
  await page.getByLabel('Новый пароль', { exact: true }).fill('new password')
  await page.getByLabel('Повторите новый пароль').fill('new password')
  await page.getByRole('button', { name: 'Сменить пароль' }).click()
  await page.getByText('Пароль изменён. Войдите с новым паролем.').waitFor()
  await signInOn(page, { ...colleague, password: 'new password' })

  await nextTab.getByRole('button', { name: 'Создать' }).click()
  await nextTab.getByRole('link', { name: master }).waitFor()
})

it.each(deskAndPhone)('whoever has lost his password gets back in by a letter, $viewport.width pixels wide', async (browser) => {
  const { email } = await addColleague()
  const page = await openPage(browser)
  await page.goto('/login')
  await page.getByRole('link', { name: 'Забыли пароль?' }).click()
  await page.getByRole('heading', { name: 'Восстановление пароля' }).waitFor()
  await page.getByLabel('Email').fill(email)
  await page.keyboard.press('Enter')
  await page.getByRole('heading', { name: 'Проверьте почту' }).waitFor()

  await followLetter(page, email)
  await page.getByText(email).waitFor()
  await audit(page.getByLabel('Повторите пароль'))
  await page.getByLabel('Новый пароль').fill('new password')
  await page.getByLabel('Повторите пароль').fill('new password')
  await page.getByRole('button', { name: 'Задать пароль' }).click()
  await page.getByRole('main').getByText('Пароль изменён').waitFor()
  await page.getByRole('heading', { name: 'Вход в систему' }).waitFor()
  await signInOn(page, { email, password: 'new password' })
})
