import { act, fireEvent, screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import type { CashReport } from '../../../records/finance'
import { clearSession } from '../../core/session'
import { makeProfile } from '../../testing/makeProfile'
import { openShell } from '../../testing/openShell'
import { CashReportPage } from './CashReportPage'

const report: CashReport = {
  TotalIncome: 700,
  IncomeCount: 5,
  TotalExpense: 0,
  ExpenseCount: 3,
  NetTotal: 700,
  TotalCollection: 100,
  CollectionCount: 1,
  ByDay: [],
  Transactions: [],
}

let requests: string[]
let answerFile: () => Promise<Response>
let saved: string[]

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2026, 2, 3, 12) })
  requests = []
  saved = []
  answerFile = async () => new Response()
  Object.assign(URL, { createObjectURL: () => 'blob:report', revokeObjectURL: () => {} })
  vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(function (this: HTMLAnchorElement) {
    saved.push(this.download)
  })
  openShell(makeProfile({ Role: 'AccountAdmin' }), {
    address: '/accounts/account-1/cashdesk-report',
    pages: { 'accounts/:accountId/cashdesk-report': <CashReportPage /> },
    answer(address) {
      const [, path] = address.split('/cashdesk/')
      if (!path) return undefined
      requests.push(path)
      return path.startsWith('report?') ? { Content: report } : answerFile()
    },
  })
})
afterEach(() => {
  act(clearSession)
  vi.useRealTimers()
  vi.restoreAllMocks()
  vi.unstubAllGlobals()
})

const press = async (name: string) => userEvent.click(await screen.findByRole('button', { name }))

it('builds the report when asked, and shows its days without asking again', async () => {
  await press('Неделя')
  expect(requests).toEqual([])
  await press('Показать')
  await screen.findByText('5 операций')
  screen.getByText('3 операции')
  screen.getByText('1 операция · не входит в итог')
  screen.getByText('Нет операций за выбранный период')
  await userEvent.click(screen.getByLabelText('Разбивка по дням'))
  screen.getByText('Нет данных')
  expect(requests).toEqual(['report?dateFrom=2026-02-25&dateTo=2026-03-03'])
})

it('exports the period in the filters one file at a time, and says why it failed', async () => {
  await press('Показать')
  await screen.findByText('5 операций')
  fireEvent.change(screen.getByLabelText('Дата с'), { target: { value: '' } })
  let finish = (_reply: Response) => {}
  answerFile = () => new Promise((resolve) => (finish = resolve))
  await press('Экспорт PDF')
  expect(screen.getByRole<HTMLButtonElement>('button', { name: 'Экспорт Excel' }).disabled).toBe(true)
  await act(async () => finish(new Response()))
  await waitFor(() => expect(saved).toEqual(['Отчёт по кассе  — 2026-03-03.pdf']))
  expect(requests.at(-1)).toBe('report/pdf?dateTo=2026-03-03')

  answerFile = async () => Response.json({ Errors: ['Нет доступа', 'Модуль выключен'] }, { status: 403 })
  await press('Экспорт Excel')
  expect((await screen.findByRole('alert')).textContent).toBe('Нет доступа\nМодуль выключен')
  screen.getByText('5 операций')
})
