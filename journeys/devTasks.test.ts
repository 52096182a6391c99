import type { Page } from 'playwright-core'
import { expect, inject, it } from 'vitest'
import type { ApiResponse } from '../records/api'
import type { DevTask } from '../records/devTasks'
import type { UserProfile } from '../records/identity'
import { newMark } from './newMark'
import { deskAndPhone } from './openPage'
import { signIn } from './signIn'

it.each(deskAndPhone)('a task from a shop is talked over with the operator until it is done, $viewport.width pixels wide', async (options) => {
  const title = `Печать актов ${newMark()}`
  const author = await signIn('administrator', options)
  const authorHasEditor = watchForEditor(author)
  await author.getByRole('link', { name: 'Доработки' }).click()
  await author.getByRole('button', { name: '+ Создать доработку' }).click()
  const dialog = author.getByRole('dialog')
  await dialog.getByLabel('Заголовок').fill(title)
  await dialog.getByLabel('Описание').fill('По две копии на листе')
  await dialog.locator('input[type=file]').setInputFiles({ name: 'Экран.png', mimeType: 'image/png', buffer: PICTURE })
  await dialog.getByRole('button', { name: 'Отправить' }).click()
  await author.getByRole('button', { name: title }).click()
  await author.getByText('Комментариев пока нет').waitFor()

  const operator = await signIn('operator', options)
  const operatorHasEditor = watchForEditor(operator)
  await operator.getByRole('link', { name: 'Доработки' }).click()
  await operator.getByRole('searchbox').fill(title)
  await operator.getByRole('link', { name: title }).click()
  await operator.getByRole('button', { name: 'Открыть — Экран.png' }).waitFor()
  const editor = operator.getByRole('textbox', { name: 'Написать комментарий...' })
  await editor.click()
  await operator.getByRole('button', { name: 'Жирный' }).click()
  await operator.keyboard.type('Сколько')
  await operator.getByRole('button', { name: 'Жирный' }).click()
  await operator.keyboard.type(' листов? ')
  operator.once('dialog', (prompt) => prompt.accept('example.com/akt'))
  await operator.getByRole('button', { name: 'Ссылка' }).click()
  await operator.getByRole('button', { name: 'Отправить' }).click()
  await operator.getByText('Комментарии · 1', { exact: true }).waitFor()
  expect((await editor.textContent())?.trim()).toBe('')

  await author.reload()
  await author.getByRole('button', { name: title }).click()
  await author.locator('strong', { hasText: 'Сколько' }).waitFor()
  expect(await author.getByRole('link', { name: 'example.com/akt' }).getAttribute('href')).toBe('https://example.com/akt')
  const comment = author.getByRole('textbox', { name: 'Комментарий' })
  await comment.fill('Если < 3, то один')
  await author.getByRole('button', { name: 'Отправить' }).click()
  // Emptied once it is stored.
  await expect.poll(() => comment.inputValue()).toBe('')

  await operator.reload()
  await operator.getByText('Если < 3, то один').waitFor()
  await operator.getByRole('button', { name: 'Выполнено' }).click()
  await operator.getByRole('button', { name: 'Сохранить статус' }).click()
  await operator.getByText('Сохранено').waitFor()
  await author.reload()
  await author.getByRole('searchbox').fill(title)
  await author.getByRole('main').getByText('Выполнено').waitFor()
  expect([await operatorHasEditor(), await authorHasEditor()]).toEqual([true, false])
})

/** Tells whether the page has loaded the text editor, which weighs more than most screens. */
function watchForEditor(page: Page) {
  const scripts: Promise<string>[] = []
  page.on('response', (reply) => reply.url().endsWith('.js') && scripts.push(reply.text().catch(() => '')))
  return async () => (await Promise.all(scripts)).some((script) => script.includes('ProseMirror'))
}

it('hostile HTML in a task and its comments runs nothing and loads nothing', async () => {
  const { address, administrator, operator } = inject('application')
  const trap = '<img src="https://trap.example/a" onerror="trapped=1"><a href="javascript:trapped=1">сюда</a><svg onload="trapped=1"></svg><p style="background:url(https://trap.example/b)">Ловушка</p>'
  const authorToken = await takeToken(administrator)
  const send = async (token: string, path: string, fields: Record<string, string>) => {
    const body = new FormData()
    for (const [name, value] of Object.entries(fields)) body.append(name, value)
    const reply = await fetch(`${address}/api/${path}`, { method: 'POST', headers: { Authorization: `Bearer ${token}` }, body })
    return ((await reply.json()) as ApiResponse<DevTask>).Content!
  }
  const task = await send(authorToken, 'dev-tasks', { Title: `Ловушка ${trap}`, Description: trap })
  await send(authorToken, `dev-tasks/${task.Id}/comments`, { text: trap })
  await send(await takeToken(operator), `dev-tasks/${task.Id}/comments`, { text: trap })

  const asked: string[] = []
  const look = async (page: Page) => {
    page.on('request', (request) => asked.push(request.url()))
    await page.getByRole('link', { name: 'Доработки' }).click()
    const title = page.getByText(/^Ловушка <img/).first()
    await title.click()
    // The author's is shown as he has typed it, the operator's without its traps.
    await page.getByText('<svg onload="trapped=1"></svg>').last().waitFor()
    await page.getByText('сюда', { exact: true }).click()
    expect(await page.evaluate('typeof trapped')).toBe('undefined')
  }
  // The page's content policy would hide a hole.
  const unguarded = { bypassCSP: true }
  await look(await signIn('administrator', unguarded))
  await look(await signIn('operator', unguarded))
  expect(asked.filter((url) => url.includes('trap.example'))).toEqual([])
})

async function takeToken({ email, password }: { email: string; password: string }) {
  const reply = await fetch(`${inject('application').address}/api/auth/login`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify({ Email: email, Password: password }),
  })
  return ((await reply.json()) as ApiResponse<UserProfile>).Content!.AccessToken
}

const PICTURE = Buffer.from('iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==', 'base64')
