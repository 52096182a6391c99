import { beforeEach, expect, test } from 'vitest'
import type { DevTaskComment } from '../../records/devTasks'
import { db } from '../core/database'
import { makeUser } from '../sample/builders/admin'
import { makeDevTask, makeDevTaskComment } from '../sample/builders/devTasks'
import { formPayload } from '../testing/formPayload'
import { openShop } from '../testing/openShop'
import { type SignedIn, signIn, useTestServer } from '../testing/testServer'

useTestServer()

const png = (bytes = 8) => new File([Buffer.concat([Buffer.from('\x89PNG\r\n\x1a\n', 'latin1'), Buffer.alloc(bytes - 8)])], 'Снимок №1.png')
const LIMIT = 10 * 1024 * 1024

let author: SignedIn
let operator: SignedIn
let accountId: string
let task: string
beforeEach(async () => {
  ;({ administrator: author, accountId } = await openShop())
  operator = await signIn(await makeUser(db, null, { FirstName: 'Вера', LastName: 'Корн' }))
  task = await makeDevTask(db, accountId, { UserId: author.userId, AttachmentName: 'план.pdf', attachment: Buffer.from('%PDF') })
})

const write = async (person: SignedIn, fields: Record<string, string | File>) =>
  person.post<DevTaskComment>(`dev-tasks/${task}/comments`, undefined, await formPayload(fields))

test('author and operator read each other, in the order of their words', async () => {
  await write(operator, { text: '<p>Какой <strong>принтер</strong>?</p>', image: png(LIMIT) })
  await write(author, { text: 'Любой, «A & B»\r\nи дешёвый' })
  await write(author, { text: 'если цена < 5 000\nи > 0 <img src=x onerror=alert(1)>' })
  const { content } = await author.get<DevTaskComment[]>(`dev-tasks/${task}/comments`)
  expect(content).toMatchObject([
    { Text: '<p>Какой <strong>принтер</strong>?</p>', UserDisplayName: 'Вера Корн', HasImage: true, ImageName: 'Снимок №1.png' },
    { Text: 'Любой, «A & B»\nи дешёвый', UserDisplayName: 'Ольга Климова', HasImage: false },
    { Text: '<p>если цена &lt; 5 000<br>и &gt; 0 &lt;img src=x onerror=alert(1)&gt;</p>' },
  ])
  const { reply } = await author.get(`dev-tasks/comments/${content[0]!.Id}/image`)
  expect([reply.headers['content-type'], reply.rawPayload.length]).toEqual(['image/png', LIMIT])
  expect(await operator.get(`dev-tasks/comments/${content[1]!.Id}/image`)).toMatchObject({ status: 404, errors: ['Изображение отсутствует'] })
})

test.each([
  ['no words', 'author', { text: ' \n', image: png() }, 'Текст комментария обязателен'],
  ['tags alone', 'operator', { text: '<p></p><p> </p>' }, 'Текст комментария обязателен'],
  ['a long text', 'operator', { text: 'Я'.repeat(20_001) }, 'Сообщение слишком длинное (максимум 20000 символов)'],
  [
    'what only calls itself a picture',
    'author',
    { text: 'Вот', image: new File(['<svg onload="alert(1)"/>'], 'a.png', { type: 'image/png' }) },
    'К комментарию можно приложить только картинку PNG, JPEG, GIF, WebP или HEIC',
  ],
  ['too large a picture', 'author', { text: 'Вот', image: png(LIMIT + 1) }, 'Картинка больше 10 МБ'],
])('refuses %s', async (_title, who, fields, text) => {
  expect(await write(who === 'author' ? author : operator, fields)).toMatchObject({ status: 400, errors: [text] })
  expect(await author.get(`dev-tasks/${task}/comments`)).toMatchObject({ content: [] })
})

test('not even the head of the same shop reads what his colleague and the operator say', async () => {
  const comment = await makeDevTaskComment(db, task, { ImageName: 'a.png', image: Buffer.from(await png().arrayBuffer()) })
  const colleague = await signIn(await makeUser(db, accountId, { Role: 'AccountAdmin' }))
  const paths = [`dev-tasks/${task}/attachment`, `dev-tasks/${task}/comments`, `dev-tasks/comments/${comment}/image`]
  for (const path of paths) {
    expect(await author.get(path)).toMatchObject({ status: 200 })
    expect(await colleague.get(path)).toMatchObject({ status: 403, errors: ['Нет доступа'] })
  }
  expect(await write(colleague, { text: 'Я тоже' })).toMatchObject({ status: 403 })
  expect(await colleague.get('dev-tasks/my')).toMatchObject({ content: [] })
})
