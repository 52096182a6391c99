/*
 * Calls functions of `api.ts` with `fetch` stubbed and compares method, address and body, joined
 * by spaces, with one expected line. That pins the escaping of queries, the filters that are left
 * out, and the slash that is put before a path on its way to `fetch`.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { PhotoKind } from '../../records/orders'
import { createRecommendation, endOtherSessions, getActivityLog, getOrderPhotos, lookupVin, setDemoRequestProcessed } from './api'

const recommendation = { Text: 'Колодки', DueAtMileage: null, DueAt: null }

afterEach(() => void vi.unstubAllGlobals())

it.each<[string, () => Promise<unknown>]>([
  ['GET /api/accounts/a/auto-service-orders/o/photos', () => getOrderPhotos('a', 'o', null)],
  ['GET /api/accounts/a/auto-service-orders/o/photos?kind=defect', () => getOrderPhotos('a', 'o', PhotoKind.Defect)],
  [`POST /api/accounts/a/auto-service-vehicles/v/recommendations ${JSON.stringify(recommendation)}`, () => createRecommendation('a', 'v', recommendation)],
  ['GET /api/accounts/a/vin-lookup?vin=%D0%A5%26%3F', () => lookupVin('a', 'Х&?')],
  ['GET /api/activity-log?Page=1&Search=50%25+%26', () => getActivityLog({ Page: '1', AccountId: '', Search: '50% &' })],
  ['POST /api/leads/demo-requests/r/processed?value=false null', () => setDemoRequestProcessed('r', false)],
  ['POST /api/auth/sessions/end-others {}', endOtherSessions],
])('sends %s', async (expected, ask) => {
  const send = vi.fn<typeof fetch>(async () => Response.json({ Status: 200 }))
  vi.stubGlobal('fetch', send)
  await ask()
  const [address, request] = send.mock.calls[0]!
  // The falsy body of a GET drops out, whereas the JSON text `null` of a POST is a string that
  // isn't empty, and stays.
  expect([request?.method, address, request?.body].filter(Boolean).join(' ')).toBe(expected)
})
