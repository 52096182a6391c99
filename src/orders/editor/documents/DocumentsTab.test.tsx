import { act, screen, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { OrderStatus } from '../../../../records/orders'
import { clearSession } from '../../../core/session'
import { makeOrder } from '../../../testing/makeOrder'
import { openTab } from '../../../testing/openTab'
import { draftFromOrder } from '../orderDraft'
import { DocumentsTab } from './DocumentsTab'

const orderPath = 'api/accounts/account-1/auto-service-orders/order-1'
const saved: string[] = []

function openDocuments(answers: Record<string, Response>, order = makeOrder()) {
  const byPath = Object.fromEntries(Object.entries(answers).map(([stem, reply]) => [`GET /auto-service-orders/order-1/${stem}`, reply]))
  openTab(<DocumentsTab order={draftFromOrder(order)} path={orderPath} onChange={() => {}} />, byPath)
}

const inCard = async (title: string) => within((await screen.findByText(title)).closest('li')!)

beforeEach(() => {
  Object.assign(URL, { createObjectURL: () => 'blob:document', revokeObjectURL: () => {} })
  saved.length = 0
  vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(function (this: HTMLAnchorElement) {
    saved.push(this.download)
  })
})

afterEach(() => {
  act(clearSession)
  vi.restoreAllMocks()
  vi.unstubAllGlobals()
})

it('saves the documents of a closed order under their Russian names, and changes nothing in it', async () => {
  openDocuments({ 'work-order-docx': new Response(), 'invoice-pdf': new Response() }, makeOrder({ Status: OrderStatus.Closed }))
  const workOrder = await inCard('Заказ-наряд')
  await userEvent.click(workOrder.getByRole('button', { name: 'Word' }))
  await userEvent.click((await inCard('Счёт на оплату')).getByRole('button', { name: 'PDF' }))
  expect(saved).toEqual(['Заказ-наряд 4186.docx', 'Счёт 4186.pdf'])
  expect(workOrder.getByLabelText<HTMLInputElement>('Номер').disabled).toBe(true)
})

it('says what went wrong beside the button, until the document is there', async () => {
  const answers = { 'contract-pdf': Response.json({ Errors: ['Нет клиента', 'Нет строк'] }, { status: 409 }) }
  openDocuments(answers)
  const contract = await inCard('Договор')
  await userEvent.click(contract.getByRole('button', { name: 'PDF' }))
  expect((await contract.findByRole('alert')).textContent).toBe('Не удалось сформировать документ• Нет клиента• Нет строк')
  expect(screen.getAllByRole('alert')).toHaveLength(1)
})
