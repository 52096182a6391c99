import { act, cleanup, renderHook } from '@testing-library/react'
import type { ReactNode } from 'react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { Module } from '../../records/modules'
import { makeProfile } from '../testing/makeProfile'
import { AuthProvider } from './AuthProvider'
import { ModulesProvider, useModules } from './ModulesProvider'
import { clearSession, setSession } from './session'

const fetchStub = vi.fn<typeof fetch>()
const switchOn = (...modules: number[]) => fetchStub.mockImplementation(async () => Response.json({ Content: modules }))
const goOffline = () => fetchStub.mockRejectedValue(new TypeError('Failed to fetch'))

const Providers = ({ children }: { children: ReactNode }) => (
  <AuthProvider>
    <ModulesProvider>{children}</ModulesProvider>
  </AuthProvider>
)

async function renderModules() {
  const { result } = renderHook(useModules, { wrapper: Providers })
  await pass(0)
  return result
}

const pass = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms))

beforeEach(() => {
  vi.useFakeTimers()
  vi.stubGlobal('fetch', fetchStub.mockReset())
  setSession(makeProfile({ AccessRights: [10501] }))
})

afterEach(() => {
  cleanup()
  clearSession()
  vi.useRealTimers()
})

it('tells what the user may do with the sub-modules of the account', async () => {
  switchOn(Module.Orders, Module.Photos)
  const modules = await renderModules()
  const answers = [Module.Orders, Module.Photos, Module.Salary].map((module) => [
    modules.current.hasModule(module),
    modules.current.canUse(module, module * 100 + 1),
  ])
  expect(answers).toEqual([[true, true], [true, false], [false, false]])
  expect(fetchStub).toHaveBeenCalledExactlyOnceWith('/api/accounts/account-1/modules', expect.anything())
})

it('counts everything as switched on for the operator, without asking', async () => {
  setSession(makeProfile({ Role: 'SuperAdmin', AccountId: null }))
  const modules = await renderModules()
  expect([modules.current.loaded, modules.current.hasModule(Module.Salary)]).toEqual([true, true])
  expect(fetchStub).not.toHaveBeenCalled()
})

it('gives up after the fourth attempt, until somebody asks again', async () => {
  goOffline()
  const modules = await renderModules()
  const attempts = []
  for (const pauseMs of [1999, 1, 5000, 10_000, 60_000]) {
    await pass(pauseMs)
    attempts.push([fetchStub.mock.calls.length, modules.current.failed])
  }
  expect(attempts).toEqual([[1, false], [2, false], [3, false], [4, true], [4, true]])

  switchOn(Module.Orders)
  act(() => modules.current.refresh())
  await pass(0)
  expect(modules.current).toMatchObject({ failed: false, loaded: true })
})

it("begins with what the account had at the last visit, and never with another account's", async () => {
  switchOn(Module.Orders)
  await renderModules()
  cleanup()

  goOffline()
  expect((await renderModules()).current).toMatchObject({ loaded: true, awaited: false, modules: new Set([Module.Orders]) })
  cleanup()

  setSession(makeProfile({ AccountId: 'account-2' }))
  expect((await renderModules()).current).toMatchObject({ loaded: false, awaited: true, modules: null })
})

it('learns of changes, and keeps what it knows while it asks', async () => {
  switchOn(Module.Orders)
  const modules = await renderModules()

  goOffline()
  act(() => void window.dispatchEvent(new Event('account-modules:changed')))
  await pass(0)
  expect(modules.current.hasModule(Module.Orders)).toBe(true)

  switchOn(Module.Salary)
  act(() => void window.dispatchEvent(new Event('account-modules:changed')))
  await pass(30_000)
  expect(modules.current.hasModule(Module.Salary)).toBe(true)
  expect(fetchStub).toHaveBeenCalledTimes(3)
})

it('asks again when the user comes back to the page after a minute', async () => {
  switchOn()
  await renderModules()
  const requests = []
  for (const awayMs of [60_000, 1]) {
    await pass(awayMs)
    act(() => void document.dispatchEvent(new Event('visibilitychange')))
    requests.push(fetchStub.mock.calls.length)
  }
  expect(requests).toEqual([1, 2])
})
