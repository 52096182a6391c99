import { readdir } from 'node:fs/promises'
import path from 'node:path'
import sharp from 'sharp'
import { beforeEach, describe, expect, test } from 'vitest'
import { type DocumentSettings, DocumentType } from '../../records/documentSettings'
import { storedFilePath } from '../files/uploads'
import { formPayload } from '../testing/formPayload'
import { openShop } from '../testing/openShop'
import { ask, useTestServer } from '../testing/testServer'

useTestServer()

let shop: Awaited<ReturnType<typeof openShop>>
let settings: string

beforeEach(async () => {
  shop = await openShop()
  settings = `${shop.path}/auto-service-document-settings`
})

test('a setting comes back exactly as it was sent, and each kind is kept for itself', async () => {
  const { administrator } = shop
  const contract = { DocumentType: DocumentType.Contract, Content: ' {"notes":"  Цена <СУММА>\\n\\n"} ' }
  expect(await administrator.get(`${settings}/3`)).toMatchObject({ status: 200, content: null })
  await administrator.put(settings, { ...contract, Content: '{"notes":"Первый"}' })
  expect((await administrator.put(settings, contract)).content).toEqual(contract)

  expect((await administrator.get<DocumentSettings>(`${settings}/3`)).content).toEqual(contract)
  expect((await administrator.get(`${settings}/2`)).content).toBeNull()
})

test.each(['6', '-1', '03', 'contract'])('there is no setting of the kind %s', async (type) => {
  expect(await shop.administrator.get(`${settings}/${type}`)).toMatchObject({ status: 400, errors: ['Некорректный запрос'] })
})

test.each([
  { DocumentType: 6, Content: '{}' },
  { DocumentType: 1, Content: 'notes' },
  { DocumentType: 1, Content: '[]' },
  { DocumentType: 1, Content: null },
])('%o is no setting', async (body) => {
  expect(await shop.administrator.put(settings, body)).toMatchObject({ status: 400, errors: ['Некорректный запрос'] })
})

describe('the logo', async () => {
  const draw = (side: number) => sharp({ create: { width: side, height: side, channels: 3, background: 'green' } })
  const png = Uint8Array.from(await draw(9).png().toBuffer())
  const webp = Uint8Array.from(await draw(9).webp().toBuffer())
  const upload = async (...content: (string | Uint8Array<ArrayBuffer>)[]) =>
    shop.administrator.post(`${settings}/logo`, undefined, await formPayload({ file: new File(content, 'logo') }))
  const show = () => ask('GET', `${settings}/logo?t=1`)
  const countFiles = async () => (await readdir(path.dirname(storedFilePath('any')))).length

  test('is seen by everybody, replaced as a whole, and leaves nothing behind', async () => {
    expect(await show()).toMatchObject({ status: 404, errors: ['Изображение отсутствует'] })
    await upload(png)
    const files = await countFiles()
    expect((await upload(webp)).status).toBe(200)

    const { reply } = await show()
    expect(reply.rawPayload).toEqual(Buffer.from(webp))
    expect(reply.headers).toMatchObject({ 'content-type': 'image/webp', 'cache-control': 'no-cache' })
    expect(await countFiles()).toBe(files)

    expect((await shop.administrator.delete(`${settings}/logo`)).status).toBe(200)
    expect((await shop.administrator.delete(`${settings}/logo`)).status).toBe(200)
    expect((await show()).status).toBe(404)
    expect(await countFiles()).toBe(files - 1)
  })

  test('of a shop that does not exist is missing', async () => {
    expect(await ask('GET', 'accounts/none/auto-service-document-settings/logo')).toMatchObject({ status: 404, errors: ['Изображение отсутствует'] })
  })

  test('stays when the new one is refused', async () => {
    const limit = 2 * 1024 * 1024
    expect((await upload(png, new Uint8Array(limit - png.length))).status).toBe(200)
    expect(await upload(png, new Uint8Array(limit))).toMatchObject({ status: 400, errors: ['Файл больше 2 МБ'] })
    expect(await upload()).toMatchObject({ status: 400, errors: ['Файл не выбран'] })
    expect(await upload('<svg xmlns="http://www.w3.org/2000/svg"/>')).toMatchObject({ status: 400, errors: ['Поддерживаются PNG, JPEG, WebP'] })
    const unprintable = { status: 400, errors: ['Не удалось прочитать картинку. Сохраните её в меньшем размере и загрузите снова'] }
    expect(await upload(png.subarray(0, 40))).toMatchObject(unprintable)
    expect(await upload(Uint8Array.from(await draw(5100).png().toBuffer()))).toMatchObject(unprintable)
    expect((await show()).reply.headers).toMatchObject({ 'content-type': 'image/png', 'content-length': String(limit) })
  })

  test('is one, even when two people send theirs at once', async () => {
    await upload(png)
    const files = await countFiles()
    const replies = await Promise.all([upload(png), upload(webp), upload(png)])
    expect(replies.map((reply) => reply.status)).toEqual([200, 200, 200])
    expect(await countFiles()).toBe(files)
  })
})
