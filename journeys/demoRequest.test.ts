import { expect, it } from 'vitest'
import { openPage } from './openPage'

it('the form for a demonstration takes nothing before it can keep it', async () => {
  const page = await openPage({ javaScriptEnabled: false })
  await page.goto('/contacts/')
  const name = page.getByPlaceholder('Как к вам обращаться')
  await name.click({ force: true })
  await page.keyboard.type('Анна')
  expect(await name.inputValue()).toBe('')
})
