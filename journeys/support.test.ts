/*
 * Lets a user of the shop and the service's operator talk to each other in two browsers at once,
 * and checks that either side sees what the other sends, reads and corrects. Messages are found by
 * their text in the log, so each wait for one side depends on what the other has just done. A
 * second journey opens a phone's keyboard over the conversation and measures what is left in view.
 */
import type { Page } from 'playwright-core'
import sharp from 'sharp'
import { expect, it } from 'vitest'
import { newMark } from './newMark'
import { openKeyboard } from './openKeyboard'
import { deskAndPhone, phone } from './openPage'
import { signIn } from './signIn'

const openSupport = (page: Page) => page.getByRole('link', { name: /Поддержка/ }).first().click()
const write = async (page: Page, text: string) => {
  await page.getByPlaceholder('Сообщение…').fill(text)
  await page.getByRole('button', { name: 'Отправить' }).click()
}
/**
 * Matches a part of the text and is looked up anew at each use, so a message that gets corrected
 * is no longer found by its old wording.
 */
const findMessage = (page: Page, text: string) => page.getByRole('log').getByRole('listitem').filter({ hasText: text })

it.each(deskAndPhone)('a question with a screenshot is answered, corrected and read, $viewport.width pixels wide', async (options) => {
  const [user, operator] = await Promise.all([signIn('administrator', options), signIn('operator', options)])
  await Promise.all([openSupport(user), openSupport(operator)])
  await operator.getByRole('button', { name: 'Ольга Климова' }).click()

  const mark = newMark()
  // The message is searched for with its tags, so it's found only if they are shown as typed and
  // not turned into an element.
  const question = `Не печатается акт <b onclick="alert(1)">${mark}</b>`
  // The wait starts before the click, or the chooser could open unnoticed.
  const [chooser] = await Promise.all([user.waitForEvent('filechooser'), user.getByRole('button', { name: 'Прикрепить файл' }).click()])
  const screenshot = await sharp({ create: { width: 400, height: 300, channels: 3, background: 'navy' } }).png().toBuffer()
  await chooser.setFiles([{ name: 'Экран.png', mimeType: 'image/png', buffer: screenshot }])
  await write(user, question)
  // The operator has this conversation open already, so the message counts as read. The mark only
  // has to be in the page, it needn't be visible.
  await findMessage(user, question).getByText('Прочитано').waitFor({ state: 'attached' })

  await findMessage(operator, question).getByRole('button', { name: 'Открыть — Экран.png' }).click()
  // The picture was made 400 pixels wide, so this width shows that it has arrived, been decoded
  // and kept its size.
  await operator.waitForFunction(() => document.querySelector<HTMLImageElement>('dialog img')?.naturalWidth === 400)
  await operator.keyboard.press('Escape')
  const typo = `Выберите принтэр ${mark}`
  await write(operator, typo)
  await findMessage(user, typo).waitFor()

  const answer = findMessage(operator, typo)
  await answer.hover()
  await answer.getByRole('button', { name: 'Изменить' }).click()
  // Replaces the first match only, which turns "принтэр" into "принтер" and leaves the mark at the
  // end alone.
  const corrected = typo.replace('э', 'е')
  await operator.getByRole('textbox', { name: 'Изменить' }).fill(corrected)
  await operator.getByRole('button', { name: 'Сохранить' }).click()
  await findMessage(user, corrected).getByText('изменено').waitFor()
  await findMessage(operator, corrected).getByText('Прочитано').waitFor({ state: 'attached' })
  // Counting doesn't wait, so it comes after the corrected text has been seen on the user's side.
  expect(await findMessage(user, typo).count()).toBe(0)
})

it.each(['administrator', 'operator'] as const)('on the phone of the %s the latest message and the next one stay above the keyboard', async (who) => {
  const page = await signIn(who, phone)
  await openSupport(page)
  const composer = page.getByPlaceholder('Сообщение…')
  const latest = page.getByRole('log').getByRole('listitem').last()
  await latest.waitFor()
  await composer.focus()
  const keyboard = 336
  await openKeyboard(page, keyboard)
  // The lower edge of an element, measured from the top of the window.
  const findEnd = async (part: typeof latest) => {
    const { y, height } = (await part.boundingBox())!
    return y + height
  }
  // With a window 800 high, for example, the field has to end above 800 − 336 = 464. Both checks
  // are repeated, as the page may take a moment to make room.
  await expect.poll(() => findEnd(composer)).toBeLessThan(phone.viewport.height - keyboard)
  await expect.poll(async () => (await findEnd(latest)) < (await composer.boundingBox())!.y).toBe(true)
  // The messages scroll, never the page around them.
  expect(await page.locator('[data-page-fill]').evaluate(({ scrollHeight, clientHeight }) => scrollHeight - clientHeight)).toBe(0)
})
