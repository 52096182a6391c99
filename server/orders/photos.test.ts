/*
 * Drives the photo routes of an order through the test server: upload, list, content and delete.
 * Before each test a new shop and order are made, and `photos` becomes the path under which that
 * order's photos live. Replies are compared with what was sent, while the `files` folder is
 * counted before and after, because a photo is both a row and a stored file and the two must come
 * and go together.
 */
import { readdir } from 'node:fs/promises'
import path from 'node:path'
import { beforeEach, expect, test } from 'vitest'
import type { OrderPhoto } from '../../records/orders'
import { db } from '../core/database'
import { settings } from '../core/settings'
import { makeOrder, makePhoto } from '../sample/builders/orders'
import { formPayload } from '../testing/formPayload'
import { openShop } from '../testing/openShop'
import { type SignedIn, useTestServer } from '../testing/testServer'

useTestServer()

/**
 * Has to equal PHOTO_BYTES in photos.ts: the tests build one file of exactly this size and one a
 * byte larger.
 */
const LIMIT = 20 * 1024 * 1024
const jpeg = Buffer.from([0xff, 0xd8, 0xff, 0xe1, 0, 255, 13, 10, 0])
/**
 * A folder that can't be read, for instance because nothing has been stored yet, counts as empty.
 */
const storedFiles = () => readdir(path.join(settings.dataFolder!, 'files')).catch(() => [])

let accountId: string
let photos: string
let user: SignedIn

beforeEach(async () => {
  ({ accountId, administrator: user } = await openShop())
  photos = `accounts/${accountId}/auto-service-orders/${await makeOrder(db, accountId)}/photos`
})

/**
 * `kind` is the whole query string with its question mark, so an empty string uploads without
 * naming a kind.
 */
const upload = async (bytes: Uint8Array<ArrayBuffer>, { kind = '?kind=defect', name = 'IMG_0417.jpg' } = {}) =>
  user.post<OrderPhoto>(`${photos}${kind}`, undefined, await formPayload({ file: new File([bytes], name) }))

test.each([
  ['image/jpeg', jpeg],
  ['image/png', Buffer.from('\x89PNG\r\n\x1a\n\0', 'latin1')],
  ['image/webp', Buffer.from('RIFF\xff\0\0\0WEBPVP8 ', 'latin1')],
  ['image/heic', Buffer.from('\0\0\0\x18ftypheic\0\0\0\0mif1', 'latin1')],
  ['image/heif', Buffer.from('\0\0\0\x18ftypmif1\0\0\0\0heic', 'latin1')],
])('%s comes back to the byte, whatever its name says', async (type, picture) => {
  // The name ends in .html and holds quotes, a percent sign and a backslash, so it would spoil the
  // reply if it decided the type or went into the header unescaped.
  const { content: photo } = await upload(picture, { name: 'Крыло «слева» "1" 100%\\2.html' })
  // toEqual also proves that the name under which the file is stored is not sent out.
  expect(photo).toEqual({ Id: expect.any(String), OriginalFileName: 'Крыло «слева» "1" 100%\\2.html' })
  const { reply } = await user.get(`${photos}/${photo.Id}/content`)
  expect(reply.rawPayload).toEqual(picture)
  expect(reply.headers).toMatchObject({ 'content-type': type, 'content-disposition': expect.stringMatching(/^attachment/), 'x-content-type-options': 'nosniff' })
})

test('each gallery shows its own kind, oldest first', async () => {
  const names = async (kind: string) => (await user.get<OrderPhoto[]>(`${photos}${kind}`)).content.map((photo) => photo.OriginalFileName)
  // Uploads run one after another, since the expected order rests on their creation times. The
  // last names no kind and turns up under `other`.
  for (const [name, kind] of [['а', '?kind=inspection'], ['б', '?kind=defect'], ['в', '?kind=inspection'], ['г', '']]) await upload(jpeg, { name, kind })
  expect(await names('?kind=inspection')).toEqual(['а', 'в'])
  expect(await names('?kind=other')).toEqual(['г'])
  expect(await names('')).toEqual(['а', 'б', 'в', 'г'])
  expect(await user.get(`${photos}?kind=1`)).toMatchObject({ status: 400, errors: ['Неизвестный kind'] })
})

test('a photo of exactly the limit is taken, and a deleted one leaves no file', async () => {
  const filesBefore = await storedFiles()
  // The padding fills up what the sample leaves: 9 + (20,971,520 - 9) bytes is the limit itself,
  // which is still allowed.
  const { content: photo } = await upload(Buffer.concat([jpeg, Buffer.alloc(LIMIT - jpeg.length)]))
  expect(await storedFiles()).toHaveLength(filesBefore.length + 1)
  expect((await user.delete(`${photos}/${photo.Id}`)).status).toBe(200)
  // Read right after the reply, so this relies on the file being discarded by the time the
  // deletion is answered.
  expect(await storedFiles()).toEqual(filesBefore)
  expect(await user.get(`${photos}/${photo.Id}/content`)).toMatchObject({ status: 404, errors: ['Фото не найдено'] })
})

// Each row gives the form fields, the query and the expected refusal. The large file is 9 +
// (20,971,520 - 9 + 1) bytes, one too many.
test.each<[string, Record<string, string | File>, string, string]>([
  ['no file', { note: 'x' }, '', 'Файл обязателен'],
  ['an empty file', { file: new File([], 'a.jpg') }, '', 'Пустой файл'],
  ['a file above the limit', { file: new File([jpeg, Buffer.alloc(LIMIT - jpeg.length + 1)], 'a.jpg') }, '', 'Файл превышает 20 МБ'],
  ['a page that calls itself a picture', { file: new File(['<script>alert(1)</script>'], 'a.jpg', { type: 'image/jpeg' }) }, '', 'Поддерживаются только JPEG, PNG, WebP и HEIC'],
  ['a drawing with scripts', { file: new File(['<svg xmlns="http://www.w3.org/2000/svg"/>'], 'a.svg') }, '', 'Поддерживаются только JPEG, PNG, WebP и HEIC'],
  ['an unknown kind', { file: new File([jpeg], 'a.jpg') }, '?kind=Defect', 'Неизвестный kind'],
  ['two files', { file: new File([jpeg], 'a.jpg'), other: new File([jpeg], 'b.jpg') }, '', 'Некорректный запрос'],
  ['a name without end', { file: new File([jpeg], 'Я'.repeat(501)) }, '', 'Некорректный запрос'],
  ['a name that can’t be stored', { file: new File([jpeg], 'a\0.jpg') }, '', 'Некорректный запрос'],
])('refuses %s and leaves nothing behind', async (_title, fields, kind, text) => {
  const filesBefore = await storedFiles()
  expect(await user.post(`${photos}${kind}`, undefined, await formPayload(fields))).toMatchObject({ status: 400, errors: [text] })
  expect(await storedFiles()).toEqual(filesBefore)
  expect((await user.get(photos)).content).toEqual([])
})

test("another order's photo is out of reach through this one", async () => {
  // The other order belongs to the same account, so the account check alone would let this
  // through; the photo has to be matched with the order in the path.
  const photo = await makePhoto(db, await makeOrder(db, accountId))
  for (const reply of [await user.get(`${photos}/${photo}/content`), await user.delete(`${photos}/${photo}`)]) {
    expect(reply).toMatchObject({ status: 404, errors: ['Фото не найдено'] })
  }
})
