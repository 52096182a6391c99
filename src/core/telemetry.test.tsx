import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { createMemoryRouter, RouterProvider } from 'react-router'
import { afterEach, beforeAll, beforeEach, describe, expect, it, vi } from 'vitest'
import type { UsageEvent } from '../../records/identity'
import { makeProfile } from '../testing/makeProfile'
import { AuthProvider } from './AuthProvider'
import { PageViewTelemetry } from './PageViewTelemetry'
import { clearSession, setSession, startImpersonation } from './session'
import { flushTelemetry, installTelemetry, isPublicSitePath, normalizeTelemetryPath, trackEvent, useTrackOpen } from './telemetry'

const send = vi.fn<typeof fetch>()
const batches = () => send.mock.calls.map(([, request]): UsageEvent[] => JSON.parse(String(request?.body)).Events)
const batchSizes = () => batches().map((events) => events.length)

async function sentEvents() {
  await flushTelemetry()
  return batches().flat()
}

/** Different buttons: the same one pressed twice within a second counts once. */
function clickButtons(count: number) {
  for (let button = 1; button <= count; button++) trackEvent('click', '/', { component: `button-${button}` })
}

function Editor() {
  useTrackOpen('editor_open', 'orders.editor')
  useTrackOpen('form_open', 'orders.closed-dialog', false)
  return null
}

beforeAll(() => {
  vi.useFakeTimers()
  installTelemetry()
  installTelemetry()
})

beforeEach(() => {
  vi.setSystemTime('2026-03-14T09:00:00Z')
  vi.stubGlobal('fetch', send.mockReset().mockResolvedValue(new Response()))
  history.replaceState(null, '', '/accounts/3f2504e0-4f89-11d3-9a0c-0305e82c3301/orders/123/edit?tab=parts')
  setSession(makeProfile())
})

afterEach(() => {
  cleanup()
  clearSession()
  vi.advanceTimersByTime(1000)
})

describe('clicks', () => {
  it('are reported for the marked element around them', async () => {
    render(
      <button type="button" data-telemetry-id="orders.print" data-telemetry-type="submit" data-telemetry-label=" Печать ">
        <b>Печать</b>
      </button>,
    )
    fireEvent.click(screen.getByText('Печать'))
    expect(await sentEvents()).toEqual([
      {
        EventType: 'click',
        Path: '/accounts/{id}/orders/{id}/edit',
        Component: 'orders.print',
        Label: 'Печать',
        OccurredAt: '2026-03-14T09:00:00.000Z',
      },
    ])
    expect(send).toHaveBeenCalledExactlyOnceWith('/api/usage-events/batch', {
      method: 'POST',
      headers: { 'Content-Type': 'application/json', Authorization: 'Bearer token-1' },
      body: expect.any(String),
      keepalive: true,
    })
  })

  it('need an id, and lose one that the back end would refuse', async () => {
    render(
      <>
        <button type="button" data-telemetry-id="">without id</button>
        <button type="button" data-telemetry-id="Orders" data-telemetry-type="form_open">capital letter</button>
      </>,
    )
    for (const button of screen.getAllByRole('button')) fireEvent.click(button)
    const events = await sentEvents()
    expect(events.map(({ EventType, Component }) => [EventType, Component])).toEqual([['form_open', undefined]])
  })

  it('on the same button count once a second', async () => {
    for (const pause of [0, 600, 600]) {
      vi.advanceTimersByTime(pause)
      trackEvent('click', '/', { component: 'orders.print' })
    }
    const events = await sentEvents()
    expect(events.map((event) => event.OccurredAt)).toEqual(['2026-03-14T09:00:00.000Z', '2026-03-14T09:00:01.200Z'])
  })
})

describe('events', () => {
  it.each([
    ['guests', clearSession],
    ['operators', () => setSession(makeProfile({ Role: 'SuperAdmin', AccountId: null }))],
    ['operators working as a user', () => startImpersonation(makeProfile())],
  ])('of %s are not recorded', async (_, enter) => {
    enter()
    clickButtons(1)
    expect(await sentEvents()).toEqual([])
  })

  it('are never sent in the name of the next user', async () => {
    clickButtons(1)
    setSession(makeProfile({ UserId: 'user-2' }))
    trackEvent('click', '/', { component: 'own' })
    expect((await sentEvents()).map((event) => event.Component)).toEqual(['own'])
  })

  it('leave in batches, one at a time, and are not sent again', async () => {
    let failBatch!: (reason: Error) => void
    const lostBatch = new Promise<Response>((_, reject) => {
      failBatch = reject
    })
    send.mockReturnValueOnce(lostBatch)
    clickButtons(24)
    expect(send).not.toHaveBeenCalled()
    clickButtons(30)
    expect(batchSizes()).toEqual([25])

    failBatch(new TypeError('offline'))
    await vi.advanceTimersByTimeAsync(0)
    expect(batchSizes()).toEqual([25, 29])

    clickButtons(1)
    await vi.advanceTimersByTimeAsync(15_000)
    clickButtons(2)
    window.dispatchEvent(new Event('pagehide'))
    expect(batchSizes()).toEqual([25, 29, 1, 2])
  })

  it('wait for an access token, the latest 500 of them', async () => {
    setSession(makeProfile({ AccessToken: '' }))
    clickButtons(501)
    expect(send).not.toHaveBeenCalled()

    setSession(makeProfile())
    await flushTelemetry()
    await vi.advanceTimersByTimeAsync(0)
    expect(batchSizes()).toEqual([100, 100, 100, 100, 100])
    expect(batches()[0]?.[0]?.Component).toBe('button-2')
  })
})

it('records the screens, dialogs and editors that a user opens', async () => {
  const page = (
    <AuthProvider>
      <PageViewTelemetry />
      <Editor />
    </AuthProvider>
  )
  const router = createMemoryRouter([{ path: '*', element: page }])
  render(<RouterProvider router={router} />)
  for (const path of ['/login', '/docs/intro', '/features', '/en/', '/accounts/7/orders']) await act(() => router.navigate(path))

  const events = await sentEvents()
  expect(events.map(({ EventType, Path, Component }) => [EventType, Path, Component])).toEqual([
    ['page_view', '/', undefined],
    ['editor_open', '/accounts/{id}/orders/{id}/edit', 'orders.editor'],
    ['page_view', '/accounts/{id}/orders', undefined],
  ])
})

it('gives all records of a screen one path', () => {
  const paths = ['/orders/123?tab=1', '/orders/3F2504E0-4F89-11D3-9A0C-0305E82C3301#top', '/orders/12a', '?tab=1']
  expect(paths.map(normalizeTelemetryPath)).toEqual(['/orders/{id}', '/orders/{id}', '/orders/12a', '/'])
})

it('knows the pages that are open to everybody', () => {
  const paths = ['/', '/pricing/', '/de/pricing', '/en/', '/landing', '/register', '/docs/intro', '/login', '/accounts', '/documents']
  expect(paths.filter(isPublicSitePath)).toEqual(paths.slice(0, 7))
})
