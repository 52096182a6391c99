import { beforeEach, expect, test } from 'vitest'
import { type CashOperation, CashOperationType, type CashReport, type CashShift } from '../../records/finance'
import { accessRightOf, Module } from '../../records/modules'
import { addUp } from '../../records/money'
import { db } from '../core/database'
import { makeUser } from '../sample/builders/admin'
import { makeCashOperation, makeCashShift } from '../sample/builders/finance'
import { cashOperations } from '../tables/finance'
import { readPdfText, readSheet } from '../testing/documentText'
import { openShop } from '../testing/openShop'
import { type SignedIn, signIn, useTestServer } from '../testing/testServer'

useTestServer()

const { Income, Expense, Collection } = CashOperationType

let accountId: string
let path: string
let chief: SignedIn
let cashier: SignedIn

beforeEach(async () => {
  const shop = await openShop()
  accountId = shop.accountId
  path = `${shop.path}/cashdesk`
  chief = shop.administrator
  cashier = await signIn(await makeUser(db, accountId, { FirstName: 'Тимур', LastName: 'Алиев', rights: [accessRightOf(Module.CashDesk)] }))
})

const open = (OpeningBalance: number) => cashier.post<CashShift>(`${path}/shifts/open`, { OpeningBalance })
const close = ({ Id }: CashShift, ClosingBalance: number, Notes: string | null = null) => chief.post<CashShift>(`${path}/shifts/${Id}/close`, { ClosingBalance, Notes })
const record = ({ Id }: CashShift, Type: number, Amount: number, Description = 'Ветошь') =>
  cashier.post<CashOperation>(`${path}/shifts/${Id}/transactions`, { Type, Amount, Description })
const showCurrent = async () => (await cashier.get<CashShift | null>(`${path}/current`)).content

test('a day at the cash desk ends with what is missing, to the kopeck, and never changes afterwards', async () => {
  expect(await showCurrent()).toBeNull()
  const { content: shift } = await open(1000.1)
  expect(shift).toMatchObject({ OpenedByName: 'Тимур Алиев', ClosedAt: null, ExpectedBalance: 1000.1, ClosingBalance: null, Discrepancy: null, Transactions: [] })

  await record(shift, Income, 0.1)
  await record(shift, Income, 0.2)
  const { content: rags } = await record(shift, Expense, 350.505, ' Ветошь ')
  expect(rags).toEqual({ Id: expect.any(String), Type: Expense, Amount: 350.51, Description: 'Ветошь', PerformedByName: 'Тимур Алиев', CreatedAt: expect.any(String) })
  const { content: mistake } = await record(shift, Expense, 5)
  await record(shift, Collection, 5000)
  expect((await chief.delete(`${path}/shifts/${shift.Id}/transactions/${mistake.Id}`)).status).toBe(200)

  // More may go to the bank than should be there.
  const current = await showCurrent()
  expect(current).toMatchObject({ TotalIncome: 0.3, TotalExpense: 350.51, TotalCollection: 5000, ExpectedBalance: -4350.11 })
  expect(current!.Transactions.map(({ Amount }) => Amount)).toEqual([5000, 350.51, 0.2, 0.1])

  const { content: closed } = await close(shift, 0, ' Пересчитать утром ')
  expect(closed).toEqual({ ...current, ClosedAt: expect.any(String), ClosingBalance: 0, Discrepancy: 4350.11, Notes: 'Пересчитать утром' })
  expect(await showCurrent()).toBeNull()

  expect(await close(shift, 5)).toMatchObject({ status: 409, errors: ['Смена уже закрыта'] })
  expect(await record(shift, Income, 5)).toMatchObject({ status: 409, errors: ['Нельзя добавлять операции в закрытую смену'] })
  expect(await chief.delete(`${path}/shifts/${shift.Id}/transactions/${rags.Id}`)).toMatchObject({ status: 409, errors: ['Смена уже закрыта'] })
  expect((await cashier.get<CashShift[]>(`${path}/shifts`)).content).toEqual([closed])
})

test('only money that can have been counted is taken', async () => {
  const { content: shift } = await open(0)
  const malformed = { status: 400, errors: ['Некорректный запрос'] }
  expect(await open(-0.01)).toMatchObject(malformed)
  expect(await close(shift, -1)).toMatchObject(malformed)
  for (const Amount of [0, -5, 0.004]) expect(await record(shift, Income, Amount)).toMatchObject({ status: 400, errors: ['Сумма должна быть больше нуля'] })
  expect(await record(shift, 3, 5)).toMatchObject(malformed)
  expect(await record(shift, Income, 5, '  ')).toMatchObject({ status: 400, errors: ['Обязательное поле'] })
  expect(await showCurrent()).toMatchObject({ Transactions: [], ClosedAt: null })
  for (let slip = 0; slip < 2; slip++) await record(shift, Income, 999_999_999_999)
  expect(await close(shift, 0)).toMatchObject(malformed)
})

test('the history comes page by page, the latest shift first', async () => {
  for (let day = 10; day < 22; day++) await makeCashShift(db, accountId, { OpenedAt: `2026-03-${day}T06:00:00Z`, ClosedAt: `2026-03-${day}T17:00:00Z` })
  await open(0)
  const list = async (query: string) => {
    const { content, total } = await cashier.get<CashShift[]>(`${path}/shifts${query}`)
    expect(total).toBe(13)
    return content.map(({ OpenedAt, ClosedAt }) => (ClosedAt ? OpenedAt.slice(8, 10) : 'open'))
  }
  expect(await list('')).toEqual(['open', '21', '20', '19', '18', '17', '16', '15', '14', '13'])
  expect(await list('?page=2&pageSize=10')).toEqual(['12', '11', '10'])
  expect(await list('?page=2&pageSize=3')).toEqual(['19', '18', '17'])
  expect(await list('?page=-1&pageSize=1.5')).toHaveLength(10)
})

test('however many act at once, one shift is open, and its closing knows every operation', async () => {
  for (let round = 0; round < 25; round++) {
    const openings = await Promise.all(Array.from({ length: 10 }, () => open(100)))
    const refused = openings.filter(({ status }) => status !== 200)
    expect(refused).toHaveLength(9)
    expect(new Set(refused.map(({ status, errors }) => `${status} ${errors.join()}`))).toEqual(
      new Set(['409 Уже есть открытая смена. Закройте текущую смену перед открытием новой.']),
    )

    const { content: shift } = openings.find(({ status }) => status === 200)!
    const { content: early } = await record(shift, Income, 7)
    const [closing, closingToo, deletion, ...operations] = await Promise.all([
      close(shift, 100),
      close(shift, 100),
      chief.delete(`${path}/shifts/${shift.Id}/transactions/${early.Id}`),
      ...Array.from({ length: 8 }, (_, at) => record(shift, Income, at + 1)),
    ])
    expect([closing.status, closingToo.status].toSorted()).toEqual([200, 409])
    expect([200, 409]).toContain(deletion.status)
    const stored = [...operations.filter(({ status }) => status === 200), ...(deletion.status === 409 ? [{ content: early }] : [])]
    expect(operations.filter(({ status }) => status !== 200).every(({ status }) => status === 409)).toBe(true)

    const [closed] = (await cashier.get<CashShift[]>(`${path}/shifts?pageSize=1`)).content
    const income = addUp(stored.map(({ content }) => content.Amount))
    expect(closed).toMatchObject({ TotalIncome: income, Discrepancy: 0 - income })
  }
})

const text = 'ю'.repeat(40_000)

test('the report counts every operation on its day, and its files say the same', async () => {
  const shift = await makeCashShift(db, accountId)
  const make = (CreatedAt: string, Type: CashOperationType, Amount: number, Description = 'Оплата') => makeCashOperation(db, accountId, shift, { CreatedAt, Type, Amount, Description })
  // The day ends at midnight in Moscow.
  await make('2026-02-28T20:59:59Z', Income, 77)
  await make('2026-02-28T21:00:00Z', Income, 0.1, '=1+1')
  await make('2026-03-01T09:05:00Z', Income, 0.2, 'Зво\u0007нок <b>&')
  await make('2026-03-01T10:00:00Z', Expense, 1000.5, 'constructor')
  await make('2026-03-31T20:59:59Z', Collection, 20_000, text)
  await make('2026-03-31T21:00:00Z', Income, 88)

  const march = 'dateFrom=2026-03-01&dateTo=2026-03-31'
  const { content: report } = await cashier.get<CashReport>(`${path}/report?${march}`)
  expect(report).toMatchObject({
    TotalIncome: 0.3,
    IncomeCount: 2,
    TotalExpense: 1000.5,
    ExpenseCount: 1,
    NetTotal: -1000.2,
    TotalCollection: 20_000,
    CollectionCount: 1,
    ByDay: [
      { Date: '2026-03-01', Income: 0.3, Expense: 1000.5, Collection: 0, Net: -1000.2 },
      { Date: '2026-03-31', Income: 0, Expense: 0, Collection: 20_000, Net: 0 },
    ],
  })
  expect(report.Transactions.map(({ Amount }) => Amount)).toEqual([20_000, 1000.5, 0.2, 0.1])

  const pdf = readPdfText((await cashier.get(`${path}/report/pdf?${march}`)).reply.rawPayload).replaceAll(/\s/g, ' ')
  for (const part of ['Гараж на Лесной', 'Период с 01.03.2026 по 31.03.2026', '1 000,50', '20 000,00', '=1+1', 'Звонок <b>&', '01.03.2026, 00:00', 'Ольга Климова']) {
    expect(pdf).toContain(part)
  }
  expect(pdf.replaceAll(/[^ю]/g, '')).toHaveLength(text.length)

  const { reply } = await cashier.get(`${path}/report/xlsx?${march}`)
  expect(reply.headers['content-type']).toBe('application/vnd.openxmlformats-officedocument.spreadsheetml.sheet')
  expect(readSheet(reply.rawPayload, 1)).toEqual([
    ['Отчёт по кассе'],
    ['Гараж на Лесной'],
    ['Период с 01.03.2026 по 31.03.2026'],
    [],
    ['За период', 'Сумма, ₽', 'Операций'],
    ['Доходы', 0.3, 2],
    ['Расходы', 1000.5, 1],
    ['Итого (доход − расход)', -1000.2],
    ['Инкассация, не входит в итог', 20_000, 1],
    [],
    ['Дата', 'Доход, ₽', 'Расход, ₽', 'Инкассация, ₽', 'Итого, ₽'],
    ['2026-03-01T00:00', 0.3, 1000.5, 0, -1000.2],
    ['2026-03-31T00:00', 0, 0, 20_000, 0],
  ])
  expect(readSheet(reply.rawPayload, 2)).toEqual([
    ['Дата и время', 'Тип', 'Описание', 'Кассир', 'Сумма, ₽'],
    ['2026-03-31T23:59', 'Инкассация', text.slice(0, 32_767), 'Ольга Климова', -20_000],
    ['2026-03-01T13:00', 'Расход', 'constructor', 'Ольга Климова', -1000.5],
    ['2026-03-01T12:05', 'Приход', 'Звонок <b>&', 'Ольга Климова', 0.2],
    ['2026-03-01T00:00', 'Приход', '=1+1', 'Ольга Климова', 0.1],
  ])

  const inVladivostok = { headers: { 'time-zone': 'Asia/Vladivostok' } }
  const { reply: eastern } = await cashier.get(`${path}/report/xlsx?${march}`, undefined, inVladivostok)
  expect(readSheet(eastern.rawPayload, 2).map(([moment, , , , sum]) => [moment, sum])).toEqual([
    ['Дата и время', 'Сумма, ₽'],
    ['2026-03-01T20:00', -1000.5],
    ['2026-03-01T19:05', 0.2],
    ['2026-03-01T07:00', 0.1],
    ['2026-03-01T06:59', 77],
  ])
})

test('years of operations are all counted, in the reply and in the workbook, while the PDF says that they are too many', async () => {
  const shift = await makeCashShift(db, accountId)
  const days = Array.from({ length: 1001 }, (_, at) => new Date(Date.UTC(2023, 0, 1 + at, 9)).toISOString())
  const rows = days.flatMap((CreatedAt) => [0.1, 0.2, 0.3, 0.4, 0.5].map((Amount) => ({ AccountId: accountId, ShiftId: shift, Type: Income, Amount, Description: 'Мойка', PerformedByName: 'Ольга', CreatedAt })))
  await db.insert(cashOperations).values(rows)

  const { content } = await cashier.get<CashReport>(`${path}/report`)
  expect(content).toMatchObject({ TotalIncome: 1501.5, IncomeCount: 5005, NetTotal: 1501.5 })
  expect(content.ByDay).toHaveLength(1001)
  expect(new Set(content.Transactions.map(({ Id }) => Id)).size).toBe(5005)
  expect(content.Transactions).toEqual(content.Transactions.toSorted((a, b) => b.CreatedAt.localeCompare(a.CreatedAt) || b.Id.localeCompare(a.Id)))

  expect(readSheet((await cashier.get(`${path}/report/xlsx`)).reply.rawPayload, 2)).toHaveLength(5006)
  const pdf = readPdfText((await cashier.get(`${path}/report/pdf`)).reply.rawPayload).replaceAll(/\s/g, ' ')
  for (const part of ['За всё время', '1 501,50', '27.09.2025', 'Строк в отчёте: 5 005']) expect(pdf).toContain(part)
  expect(pdf).not.toContain('Мойка')
})
