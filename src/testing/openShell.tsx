import { render } from '@testing-library/react'
import type { ReactNode } from 'react'
import { createMemoryRouter, RouterProvider } from 'react-router'
import { vi } from 'vitest'
import type { UserProfile } from '../../records/identity'
import type { ModuleId } from '../../records/modules'
import { AuthProvider } from '../core/AuthProvider'
import { ModulesProvider } from '../core/ModulesProvider'
import { setSession } from '../core/session'
import { AppShell } from '../shell/AppShell'
import { SignalRProvider } from '../shell/hub/SignalRProvider'

interface Shell {
  address?: string
  /** The pages below "/", by path; every other address shows an empty one. */
  pages?: Record<string, ReactNode>
  windowWidth?: number
  /** What the account has switched on. */
  modules?: ModuleId[]
  newBookings?: number
  /** What the back end answers besides; nothing for the shell's own requests. It may throw, as a lost connection does, or take its time. */
  answer?: (path: string, request: RequestInit) => object | undefined
}

/** For tests: the shell as this user sees it. His profile has no access token, which would call for the hub. */
export function openShell(user: UserProfile, shell: Shell = {}) {
  const { address = '/', pages = {}, windowWidth = 1440, modules = [], newBookings = 0, answer } = shell
  vi.stubGlobal('innerWidth', windowWidth)
  vi.stubGlobal('fetch', async (path: string, request: RequestInit) => {
    const reply = (await answer?.(path, request)) ?? { Content: path.endsWith('/modules') ? modules : newBookings }
    return reply instanceof Response ? reply : Response.json(reply)
  })
  setSession({ ...user, AccessToken: '' })

  const children = Object.entries(pages).map(([path, element]) => ({ path, element }))
  const router = createMemoryRouter([{ path: '/', element: <AppShell />, children: [...children, { path: '*', element: null }] }], {
    initialEntries: [address],
  })
  render(
    <AuthProvider>
      <SignalRProvider>
        <ModulesProvider>
          <RouterProvider router={router} />
        </ModulesProvider>
      </SignalRProvider>
    </AuthProvider>,
  )
  return router
}
