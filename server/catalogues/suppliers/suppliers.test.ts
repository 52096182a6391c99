import { eq } from 'drizzle-orm'
import { inspect } from 'node:util'
import { beforeEach, describe, expect, test, vi } from 'vitest'
import { type SupplierCode, type SupplierKeyStatus, supplierList, type SupplierOffer, type SupplierSearchResult } from '../../../records/catalogues'
import { db } from '../../core/database'
import { settings } from '../../core/settings'
import { supplierKeys } from '../../tables/catalogues'
import { answerAsSupplier } from '../../testing/answerAsSupplier'
import { openShop } from '../../testing/openShop'
import { useStandIn } from '../../testing/standIn'
import { useTestServer } from '../../testing/testServer'

useTestServer()

const gateway = useStandIn()
const log = (['warn', 'error'] as const).map((level) => vi.spyOn(console, level).mockReturnValue())

let shop: Awaited<ReturnType<typeof openShop>>

beforeEach(async () => {
  shop = await openShop()
  gateway.answer = answerAsSupplier
  for (const { code } of supplierList) settings.supplierUrls[code] = `${gateway.address}/${code}`
})

const save = (SupplierCode: SupplierCode, keys: object) => shop.administrator.put(`${shop.path}/auto-service-supplier-keys`, { SupplierCode, ...keys })
const search = <Found = SupplierOffer[]>(supplier: SupplierCode | '', Query: string | null = 'w 811/80') =>
  shop.administrator.post<Found>(`${shop.path}/auto-service-supplier-search${supplier && `/${supplier}`}`, { Query })

describe('the keys', () => {
  const list = async () => (await shop.administrator.get<SupplierKeyStatus[]>(`${shop.path}/auto-service-supplier-keys`)).content
  const statusOf = async (code: SupplierCode) => (await list()).find((status) => status.SupplierCode === code)

  test('are told apart from missing ones, and never shown', async () => {
    expect(await list()).toEqual(supplierList.map(({ code }) => ({ SupplierCode: code, HasKey1: false, HasKey2: false, Key2Value: null })))
    await save('rossko', { Key1: 'rossko-key-1', Key2: '  ' })
    expect(await statusOf('rossko')).toEqual({ SupplierCode: 'rossko', HasKey1: true, HasKey2: false, Key2Value: null })
    await save('rossko', { Key1: null, Key2: ' rossko-key-2\t' })
    expect(await statusOf('rossko')).toEqual({ SupplierCode: 'rossko', HasKey1: true, HasKey2: true, Key2Value: null })

    await search('rossko')
    expect(JSON.parse(gateway.questions[0]!.body)).toEqual({ Key1: 'rossko-key-1', Key2: 'rossko-key-2', Query: 'w 811/80' })
    const stored = await db.select().from(supplierKeys).where(eq(supplierKeys.AccountId, shop.accountId))
    expect(JSON.stringify(stored)).not.toContain('rossko-key')
  })

  test('of a supplier with one key take no second, unless that is the delivery point', async () => {
    await save('profitliga', { Key1: 'profit-key', Key2: 'anything' })
    expect(await statusOf('profitliga')).toMatchObject({ HasKey1: true, HasKey2: false })
    await save('autoeuro', { Key2: 'zarechny-2' })
    expect(await statusOf('autoeuro')).toMatchObject({ HasKey1: false, HasKey2: true, Key2Value: 'zarechny-2' })
    expect(await save('none' as SupplierCode, { Key1: 'key' })).toMatchObject({ status: 400, errors: ['Неизвестный поставщик: none'] })
  })

  test('that can no longer be decrypted are typed again', async () => {
    await db.insert(supplierKeys).values({ AccountId: shop.accountId, SupplierCode: 'autoeuro', Key1: 'encrypted with a lost key' })
    expect(await statusOf('autoeuro')).toMatchObject({ HasKey1: false })
    await save('autoeuro', { Key1: 'new-key' })
    expect(await statusOf('autoeuro')).toMatchObject({ HasKey1: true })
  })
})

test('an offer holds what the supplier says and nothing made up', async () => {
  await save('profitliga', { Key1: 'profit-key' })
  const bare = { Article: 'LF-16', Brand: 'SAKURA', Price: 0.5 }
  gateway.answer = () => ({ body: [{ Name: 'Без цены' }, bare, { ...bare, Price: '1', Name: 'Цена текстом' }, { Price: 7, Name: ' Шайба\0 ', Quantity: 0, IsAnalog: 'yes' }] })
  const { content } = await search('profitliga')
  const nothing = { Quantity: null, Unit: null, Currency: '', DeliveryDays: null, OfferKey: '', IsAnalog: false, IsReturnable: false, IsOwnStock: false, ReturnDays: null }
  expect(content).toEqual([
    { ...nothing, ...bare, SupplierCode: 'profitliga', Name: 'SAKURA LF-16' },
    { ...nothing, SupplierCode: 'profitliga', Article: '', Brand: '', Name: 'Шайба', Price: 7, Quantity: 0 },
  ])
})

test('nobody is asked without keys, a delivery point, an address or a question', async () => {
  const refusalOf = async (supplier: SupplierCode | '') => {
    const { status, errors } = await search(supplier)
    return `${status} ${errors.join()}`
  }
  expect(await refusalOf('')).toBe('400 Нет настроенных поставщиков. Добавьте API-ключи в разделе «Поставщики».')
  expect(await refusalOf('none' as SupplierCode)).toBe('400 Неизвестный поставщик: none')
  await save('rossko', { Key1: 'rossko-key-1' })
  expect(await refusalOf('rossko')).toBe('400 API-ключи не настроены для Росско')
  expect(await refusalOf('autoeuro')).toBe('400 API-ключ не настроен для АвтоЕвро')
  await save('autoeuro', { Key1: 'euro-key' })
  expect(await refusalOf('autoeuro')).toBe('400 Не выбрана точка доставки АвтоЕвро. Укажите её в настройках поставщиков')
  await save('autoeuro', { Key2: 'zarechny-1' })
  expect(await search('autoeuro', ' ')).toMatchObject({ status: 200, content: [] })
  settings.supplierUrls.autoeuro = undefined
  expect(await refusalOf('autoeuro')).toBe('400 Поставщик АвтоЕвро не поддерживается')
  expect(gateway.questions).toEqual([])
})

test('delivery points come from the one supplier that has them', async () => {
  const ask = (code: SupplierCode) => shop.administrator.get(`${shop.path}/auto-service-supplier-search/${code}/deliveries`)
  expect(await ask('autoeuro')).toMatchObject({ status: 400, errors: ['API-ключ не настроен для АвтоЕвро'] })
  expect(await ask('armtek')).toMatchObject({ status: 400, errors: ['Поставщик Армтек не поддерживается'] })
  await save('autoeuro', { Key1: 'euro-key' })
  expect((await ask('autoeuro')).content).toContainEqual({ DeliveryKey: 'zarechny-1', DeliveryName: 'Заречный, Лесная ул., 14' })
  settings.supplierUrls.autoeuro = undefined
  expect(await ask('autoeuro')).toMatchObject({ status: 400, errors: ['Поставщик АвтоЕвро не поддерживается'] })
})

test('all connected suppliers are asked at once, and one that fails is named beside the others’ offers', async () => {
  await save('armtek', { Key1: 'armtek-login', Key2: 'armtek-password' })
  await save('profitliga', { Key1: 'profit-key' })
  await save('autoeuro', { Key1: 'euro-key' })
  await save('autosputnik', { Key1: 'sputnik-login' })
  gateway.answer = (question) => (question.path.startsWith('/armtek') ? { status: 403 } : answerAsSupplier(question))

  const { content } = await search<SupplierSearchResult>('')
  expect(new Set(content.Results.map((offer) => offer.SupplierCode))).toEqual(new Set(['profitliga']))
  expect(content.Errors).toEqual([
    { SupplierCode: 'autoeuro', SupplierName: 'АвтоЕвро', Message: 'Не выбрана точка доставки АвтоЕвро. Укажите её в настройках поставщиков' },
    { SupplierCode: 'armtek', SupplierName: 'Армтек', Message: 'Ошибка авторизации у Армтек. Проверьте логин и пароль' },
  ])
})

test.each([
  ['w 811/80', 200, ''],
  ['ничего', 200, ''],
  ['401', 424, 'Ошибка авторизации у Автоспутник. Проверьте логин и пароль'],
  ['422', 424, 'Автоспутник: ошибка E-422 (••• / •••)'],
  ['429', 429, 'Превышен лимит запросов к Автоспутник. Подождите минуту'],
  ['500', 424, 'Сервер Автоспутник временно недоступен (HTTP 500)'],
  ['мусор', 424, 'Ошибка чтения данных от Автоспутник'],
  ['тишина', 424, 'Автоспутник не отвечает. Попробуйте позже'],
])('no key gets out when the supplier answers "%s", and nothing in the database waits for it', async (query, status, error) => {
  await save('autosputnik', { Key1: 'sputnik-login', Key2: 'p+ss/word' })
  const limit = vi.spyOn(AbortSignal, 'timeout').mockReturnValue(AbortSignal.timeout(500))
  let openTransactions: unknown
  gateway.answer = (question) => {
    openTransactions = db.execute(`select 1 from pg_stat_activity where datname = current_database() and state like 'idle in transaction%'`)
    return answerAsSupplier(question)
  }
  const { reply, errors } = await search('autosputnik', query)
  limit.mockRestore()

  expect([reply.statusCode, errors.join()]).toEqual([status, error])
  expect(await openTransactions).toMatchObject({ rowCount: 0 })
  const told = reply.payload + inspect(log.map((each) => each.mock.calls), { depth: null })
  for (const key of ['sputnik-login', 'p+ss/word']) expect(told).not.toContain(key)
})
