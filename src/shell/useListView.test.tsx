import { act, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { afterEach, expect, it, vi } from 'vitest'
import { clearSession } from '../core/session'
import { makeProfile } from '../testing/makeProfile'
import { openShell } from '../testing/openShell'
import { useListView } from './useListView'

function List() {
  const [view, changeView] = useListView({ search: '', status: 'active' })
  return (
    <>
      <input value={view.search} onChange={({ target }) => changeView({ search: target.value })} />
      <button type="button" onClick={() => changeView({ status: 'closed' })}>
        {view.status}
      </button>
    </>
  )
}

const shown = () => [screen.getByRole<HTMLInputElement>('textbox').value, screen.getByText(/^(active|closed)$/).textContent]

afterEach(() => {
  act(clearSession)
  vi.unstubAllGlobals()
})

it('brings search and filters back with the browser, and begins anew where the list is opened anew', async () => {
  const router = openShell(makeProfile(), { address: '/orders', pages: { orders: <List />, 'orders/1': 'An order' } })
  await userEvent.type(await screen.findByRole('textbox'), 'Kia')
  await userEvent.click(screen.getByText('active'))

  await act(() => router.navigate('/orders/1'))
  await act(() => router.navigate(-1))
  expect(shown()).toEqual(['Kia', 'closed'])

  await act(() => router.navigate('/orders/1'))
  await act(() => router.navigate('/orders'))
  expect(shown()).toEqual(['', 'active'])

  await act(() => router.navigate(-2))
  expect(shown()).toEqual(['Kia', 'closed'])
  // The menu leads to the page that is open.
  await act(() => router.navigate('/orders'))
  expect(shown()).toEqual(['', 'active'])
  await act(() => router.navigate(-1))
  expect(shown()).toEqual(['Kia', 'closed'])

  // The page changes its own address, and then the menu leads to it once more.
  await act(() => router.navigate('/orders?client=1', { replace: true }))
  expect(shown()).toEqual(['Kia', 'closed'])
  await act(() => router.navigate('/orders?client=1', { replace: true }))
  expect(shown()).toEqual(['', 'active'])
})
