/*
 * Runs `documents.ts` together with the modules it uses against a stubbed `fetch`, and checks what
 * comes out of it: the link that is clicked, the frame in the page and the returned text. Each
 * test sets its own answer first.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { downloadDocument, printDocument } from './documents'

const fetchStub = vi.fn<typeof fetch>()
/**
 * Makes a new response for each use, since the body of one can be read only once.
 */
const pdf = () => new Response('%PDF', { headers: { 'content-type': 'application/pdf' } })

beforeEach(() => {
  vi.stubGlobal('fetch', fetchStub.mockReset())
  // Assigned, not stubbed, so `unstubAllGlobals` leaves them in place; a new `revokeObjectURL` for
  // each test keeps calls from adding up.
  Object.assign(URL, { createObjectURL: () => 'blob:document', revokeObjectURL: vi.fn() })
})

afterEach(() => {
  vi.unstubAllGlobals()
  vi.useRealTimers()
})

it('saves a document under the given name', async () => {
  const saved: string[] = []
  const click = vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(function (this: HTMLAnchorElement) {
    saved.push(`${this.href} ${this.download}`)
  })
  fetchStub.mockResolvedValue(pdf())
  // The invisible direction marks around the number must be gone from the saved name.
  expect(await downloadDocument('api/invoice-pdf', 'Счёт \u2068192\u2069.pdf')).toBeNull()
  expect(saved).toEqual(['blob:document Счёт 192.pdf'])
  click.mockRestore()
})

it('saves it instead of printing where the page can’t show it', async () => {
  const click = vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(() => {})
  // Only `false` leads to saving; an undefined property would let printing go ahead.
  vi.stubGlobal('navigator', { pdfViewerEnabled: false })
  fetchStub.mockResolvedValue(pdf())
  expect(await printDocument('api/invoice-pdf', 'Счёт 192.pdf')).toBeNull()
  expect([click.mock.calls.length, document.querySelector('iframe')]).toEqual([1, null])
  click.mockRestore()
})

it.each([
  ['the reasons, a line each', () => Response.json({ Errors: ['Нет клиента', 'Нет строк'] }, { status: 409 }), 'Нет клиента\nНет строк'],
  ['a text of its own for an answer without a reason', () => new Response('<h1>Bad gateway</h1>', { status: 502 }), 'Ошибка при формировании документа'],
  ['the lost connection', () => Promise.reject(new TypeError('Failed to fetch')), 'Нет сети'],
])('returns %s', async (_, answer, error) => {
  fetchStub.mockImplementation(async () => answer())
  expect(await downloadDocument('api/invoice-pdf', 'Счёт 192.pdf', { network: 'Нет сети' })).toBe(error)
  expect(await printDocument('api/invoice-pdf', 'Счёт 192.pdf', { network: 'Нет сети' })).toBe(error)
  expect(document.querySelector('iframe')).toBeNull()
})

it('keeps a printed document for a minute after it has loaded', async () => {
  fetchStub.mockResolvedValue(pdf())
  expect(await printDocument('api/invoice-pdf', 'Счёт 192.pdf')).toBeNull()
  const frame = document.querySelector('iframe')!
  const print = vi.fn()
  // An own property hides the prototype's getter, so `printFile` calls this `print`.
  Object.defineProperty(frame, 'contentWindow', { value: { print } })

  // Must come before `load`, whose handler starts the minute's timeout.
  vi.useFakeTimers()
  frame.dispatchEvent(new Event('load'))
  expect(print).toHaveBeenCalledOnce()
  vi.advanceTimersByTime(59_999)
  expect(frame.isConnected).toBe(true)
  vi.advanceTimersByTime(1)
  expect(frame.isConnected).toBe(false)
  expect(URL.revokeObjectURL).toHaveBeenCalledWith('blob:document')
})
