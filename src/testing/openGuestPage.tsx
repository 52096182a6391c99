import { render } from '@testing-library/react'
import type { ReactNode } from 'react'
import { createMemoryRouter, RouterProvider } from 'react-router'
import { AuthProvider } from '../core/AuthProvider'

/** For tests: one of these pages, as somebody sees it who isn't signed in. */
export function openGuestPage(address: string, pages: Record<string, ReactNode>) {
  const routes = Object.entries(pages).map(([path, element]) => ({ path, element }))
  const router = createMemoryRouter(routes, { initialEntries: [address] })
  const page = render(
    <AuthProvider>
      <RouterProvider router={router} />
    </AuthProvider>,
  )
  return { ...page, router }
}
