/*
 * Tests the search directly, and the two pages of the guide through a router in memory. A stubbed
 * fetch serves the pages from the files map, which is built anew before each test. Tests may
 * change the map midway, but before the navigation that is to notice it, because it is read at the
 * moment of a request.
 */
import { act, fireEvent, render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { createMemoryRouter, RouterProvider } from 'react-router'
import { beforeEach, expect, it, vi } from 'vitest'
import { AuthProvider } from '../../core/AuthProvider'
import { DocsIndexPage } from './DocsIndexPage'
import { DocsPage } from './DocsPage'
import { type DocsIndex, searchDocs } from './guide'

const makePage = (section: string, id: string, title: string) => ({ id, title, file: `${section}/${id}.md` })
/**
 * "касса" occurs both in the title of a section and in that of an article of the other section, so
 * a search has to look at both.
 */
const index: DocsIndex = {
  sections: [
    { id: 'orders', title: 'Заказ-наряды', pages: [makePage('orders', 'list', 'Список заказов'), makePage('orders', 'deposits', 'Задаток и касса')] },
    { id: 'cashdesk', title: 'Касса', pages: [makePage('cashdesk', 'shifts', 'Смены'), makePage('cashdesk', 'report', 'Отчёт')] },
  ],
}

/** By address; what is missing answers 404, and an error is a lost connection. */
let files: Record<string, string | Error>

beforeEach(() => {
  files = {
    '/docs/index.json': JSON.stringify(index),
    '/docs/orders/list.md': '# Список\n\n![Список заказов](/docs/img/list.png)\n\n[Смены](/docs/cashdesk/shifts/) и [сайт](https://elsewhere.example)\n\n<b>текст</b>',
    '/docs/cashdesk/shifts.md': '# Смены кассы',
  }
  vi.stubGlobal('scrollTo', vi.fn())
  // Throwing inside an async function rejects its promise, just as a real fetch does when the
  // connection is lost.
  vi.stubGlobal('fetch', async (address: string) => {
    const file = files[address]
    if (file instanceof Error) throw file
    // Compared with undefined, so that an empty file would still be a good reply.
    return file === undefined ? new Response('', { status: 404 }) : new Response(file)
  })
})

/**
 * Returns the router, with which a test can move on and read the address.
 */
function open(address: string) {
  const router = createMemoryRouter(
    [
      { path: '/docs', element: <DocsIndexPage /> },
      { path: '/docs/:section/:page', element: <DocsPage /> },
    ],
    { initialEntries: [address] },
  )
  render(
    <AuthProvider>
      <RouterProvider router={router} />
    </AuthProvider>,
  )
  return router
}

// "  КАССА " becomes "касса": deposits matches by its own title, shifts and report by their
// section's, in the order of the index. "отчет" finds nothing because the title is spelled with
// "ё", and a blank search is no search.
it.each([
  ['  КАССА ', ['deposits', 'shifts', 'report']],
  ['отчет', []],
  [' ', []],
])('a search for "%s" finds titles of articles and sections', (text, found) => {
  expect(searchDocs(index, text).map(({ page }) => page.id)).toEqual(found)
})

it('lists what a search has found, or says that there is nothing', async () => {
  open('/docs')
  const field = screen.getByRole('searchbox', { name: 'Поиск по документации' })
  // Without this wait the index might not have come yet, and the search would have nothing to look
  // through.
  await screen.findByRole('heading', { name: 'Касса' })
  await userEvent.type(field, 'смен')
  expect(screen.getByRole('link', { name: 'Касса · Смены' }).getAttribute('href')).toBe('/docs/cashdesk/shifts')
  // The letters are added to those already typed, which makes "сменщик".
  await userEvent.type(field, 'щик')
  expect(screen.getByText('Ничего не найдено.')).toBeTruthy()
})

it('shows an article with its neighbours, and what it lacks', async () => {
  open('/docs/orders/list')
  // The error event is fired by hand to make Screenshot show its replacement.
  fireEvent.error(await screen.findByRole('img', { name: 'Список заказов' }))
  expect(screen.getByText('Скриншот появится позже — Список заказов')).toBeTruthy()
  expect(screen.getByText('<b>текст</b>')).toBeTruthy()
  expect(screen.getByRole('link', { name: 'сайт' }).getAttribute('rel')).toBe('noopener noreferrer')
  expect(screen.queryByText('← Предыдущая')).toBeNull()
  expect(document.title).toBe('Список заказов — Документация Korvalis')

  const next = screen.getByRole('link', { name: 'Следующая → Задаток и касса' })
  expect(next.getAttribute('href')).toBe('/docs/orders/deposits')
  await userEvent.click(next)
  // The click left the focus on the link. This article has no file in the map, yet the focus
  // moves, as it follows the address and not the text.
  expect(document.activeElement).toBe(screen.getByRole('main'))
})

it('leaves a failure behind with the next article, and tells of a lost connection in our words', async () => {
  const router = open('/docs/orders/deposits')
  // The article is in the index but its file isn't in the map, hence the 404.
  await screen.findByText('Не удалось загрузить страницу (404)')
  await act(() => router.navigate('/docs/cashdesk/shifts'))
  await screen.findByRole('heading', { name: 'Смены кассы' })
  expect(screen.queryByRole('alert')).toBeNull()

  files['/docs/orders/list.md'] = new TypeError('Failed to fetch')
  await act(() => router.navigate('/docs/orders/list'))
  // The error's own message is not shown; the page's wording replaces it.
  await screen.findByText('Нет связи с сервером. Проверьте интернет и попробуйте ещё раз.')
})

it('leads from an unknown article to the table of contents, of which a failure is told', async () => {
  const router = open('/docs/orders/nothing')
  await screen.findByRole('heading', { name: 'Как пользоваться Korvalis' })
  // The route is "/docs", which also matches with a slash at the end.
  expect(router.state.location.pathname).toBe('/docs/')
  // DocsPage asks for the index again when it opens, so the deletion shows up after the next
  // navigation.
  delete files['/docs/index.json']
  await act(() => router.navigate('/docs/orders/list'))
  await screen.findByText('Не удалось загрузить оглавление документации (404)')
})
