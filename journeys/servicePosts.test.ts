import type { Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { newMark } from './newMark'
import { openPage } from './openPage'
import { openShop } from './openShop'
import { signIn, signInOn } from './signIn'

it.each([1440, 390])('two people rename, order and delete posts at the same time, %i pixels wide', async (width) => {
  const isPhone = width < 1024
  const browser = { viewport: { width, height: 900 }, isMobile: isPhone, hasTouch: isPhone }
  const [first, second] = await Promise.all([signIn('administrator', browser), signIn('administrator', browser)])
  const mark = newMark()
  const names = [`Яма ${mark}`, `Стенд ${mark}`, `Мойка ${mark}`]

  await openPosts(first)
  for (const name of names) {
    await first.getByRole('button', { name: 'Добавить пост' }).click()
    await first.keyboard.type(name)
  }
  await save(first)
  await openPosts(second)

  // The second doesn't know yet that the pit is gone. Moved, it stays so.
  await deletePost(first, names[0]!)
  await save(first)
  await handleOf(second, names[0]!).press('ArrowDown')
  await handleOf(second, names[0]!).press('ArrowDown')
  await second.locator(`input[value="${names[1]}"]`).fill(`Стенд 3D ${mark}`)
  await save(second)

  await openPosts(first)
  const ours = (await first.getByLabel('Название поста').evaluateAll((fields) => fields.map((field) => (field as HTMLInputElement).value))).filter((name) =>
    name.endsWith(mark),
  )
  expect(ours).toEqual([`Стенд 3D ${mark}`, `Мойка ${mark}`])
  for (const name of ours) await deletePost(first, name)
  await save(first)
})

it('a post that a colleague deletes at the moment of the save is gone, and all others are saved', async () => {
  const { chief, accountId, ask } = await openShop()
  const posts = `accounts/${accountId}/auto-service-posts`
  const names = ['Яма', 'Стенд', 'Мойка', 'Подъёмник']
  const [pit, , wash] = await Promise.all(names.map((Name, at) => ask<{ Id: string }>('POST', posts, { Name, SortOrder: at + 1, IsActive: true })))
  const page = await openPage()
  await signInOn(page, chief)
  await page.goto(`/accounts/${accountId}/posts`)
  await deletePost(page, 'Яма')
  await rowOf(page, 'Стенд').getByLabel('Название поста').fill('Стенд 3D')

  // Both are still there when the save reads them.
  const deleteBefore = async (method: string, { Id }: { Id: string }) =>
    page.route(`**/${posts}/${Id}`, async (route) => {
      if (route.request().method() === method) await ask('DELETE', `${posts}/${Id}`)
      await route.continue()
    })
  await deleteBefore('DELETE', pit!)
  await deleteBefore('PUT', wash!)
  await save(page)
  const shown = await page.getByLabel('Название поста').evaluateAll((fields) => fields.map((field) => (field as HTMLInputElement).value))
  expect(shown).toEqual(['Стенд 3D', 'Подъёмник'])
  expect(await ask('GET', posts)).toMatchObject(shown.map((Name) => ({ Name })))
})

it('a dragged row stays under the pointer, also near the lower edge of the window', async () => {
  const height = 600
  const page = await signIn('administrator', { viewport: { width: 1440, height } })
  await page.getByRole('link', { name: 'Главная', exact: true }).first().click()
  await page.getByRole('link', { name: 'Узлы диагностики' }).first().click()
  await page.getByRole('slider', { name: 'Перетащить' }).first().hover()
  await page.mouse.down()
  for (let move = 0; move < 20; move++) await page.mouse.move(400 + move, height - 55)
  const dragged = page.getByRole('main').getByRole('listitem').first()
  const { y, height: rowHeight } = (await dragged.boundingBox())!
  expect(Math.abs(y + rowHeight / 2 - (height - 55))).toBeLessThan(rowHeight)
  expect(await page.getByRole('main').evaluate((main) => main.scrollTop)).toBe(0)
})

async function openPosts(page: Page) {
  await page.getByRole('link', { name: 'Главная', exact: true }).first().click()
  await page.getByRole('link', { name: 'Посты сервиса' }).first().click()
  await page.getByLabel('Название поста').first().waitFor()
}

const rowOf = (page: Page, name: string) => page.getByRole('main').getByRole('listitem').filter({ has: page.locator(`input[value="${name}"]`) })
const handleOf = (page: Page, name: string) => rowOf(page, name).getByRole('slider', { name: 'Перетащить' })
const deletePost = (page: Page, name: string) => rowOf(page, name).getByRole('button', { name: 'Удалить' }).click()

async function save(page: Page) {
  await page.getByRole('button', { name: 'Сохранить' }).click()
  await page.getByRole('main').getByText('Справочник сохранён').waitFor()
  await expect.poll(() => page.getByRole('button', { name: 'Сохранить' }).isDisabled()).toBe(true)
}
