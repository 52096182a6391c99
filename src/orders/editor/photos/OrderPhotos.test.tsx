import { act, fireEvent, screen, waitFor, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { Module } from '../../../../records/modules'
import { PhotoKind } from '../../../../records/orders'
import { clearSession } from '../../../core/session'
import { makeProfile } from '../../../testing/makeProfile'
import { openShell } from '../../../testing/openShell'
import { OrderPhotos } from './OrderPhotos'
import { usePhotoUploads } from './usePhotoUploads'

const photosPath = '/api/accounts/account-1/auto-service-orders/order-1/photos'
const makePhoto = (name: string) => ({ Id: `id of ${name}`, OriginalFileName: name })

/** What was asked of the server: the method, and the file's name or the path below the photos. */
let requests: string[]
/** Uploads of these names are refused, or get no answer at all. */
let refused: string[]
let lost: string[]

function DefectPhotos({ readOnly }: { readOnly: boolean }) {
  const uploads = usePhotoUploads({ Id: 'order-1', OrderNumber: '277' }, PhotoKind.Defect)
  return <OrderPhotos title="Фото дефектов" uploads={uploads} readOnly={readOnly} />
}

function openPhotos(names: string[], readOnly = false) {
  return openShell(makeProfile({ Role: 'AccountAdmin' }), {
    address: '/accounts/account-1/tab',
    pages: { 'accounts/:accountId/tab': <DefectPhotos readOnly={readOnly} /> },
    modules: [Module.Orders, Module.Photos],
    answer(path, { method, body }) {
      if (!path.startsWith(photosPath)) return undefined
      if (method === 'GET') {
        if (path === `${photosPath}?kind=defect`) return { Content: names.map(makePhoto) }
        const status = lost.some((name) => decodeURIComponent(path).includes(name)) ? 502 : 200
        return new Response('picture', { status, headers: { 'Content-Type': 'image/jpeg' } })
      }
      const file = body instanceof FormData ? (body.get('file') as File).name : path.slice(photosPath.length)
      requests.push(`${method} ${decodeURIComponent(file)}`)
      if (lost.includes(file)) throw new TypeError('Failed to fetch')
      if (refused.includes(file)) return { Errors: ['Пустой файл'] }
      names.push(file)
      return { Content: makePhoto(file) }
    },
  })
}

const choose = (...names: string[]) =>
  userEvent.upload(
    document.querySelector<HTMLInputElement>('input[type=file]')!,
    names.map((name) => new File(['picture'], name, { type: 'image/jpeg' })),
  )
const shownPhotos = () => screen.queryAllByRole('button', { name: /\.jpg$/ }).map((button) => button.title)

beforeEach(() => {
  requests = []
  refused = []
  lost = []
  Object.assign(URL, { createObjectURL: () => 'blob:picture', revokeObjectURL: () => {} })
})

afterEach(() => {
  act(clearSession)
  vi.unstubAllGlobals()
})

it('sends the chosen photos in turn, and those that failed once more', async () => {
  openPhotos([])
  await screen.findByText(/^Фото пока нет/)
  refused = ['2.jpg']
  lost = ['3.jpg']
  await choose('1.jpg', '2.jpg', '3.jpg', '4.jpg')
  await screen.findByText('3.jpg: ошибка загрузки')
  screen.getByText('2.jpg: Пустой файл')
  await waitFor(() => expect(shownPhotos()).toEqual(['1.jpg', '4.jpg']))

  lost = []
  await userEvent.click(screen.getByRole('button', { name: 'Повторить' }))
  await waitFor(() => expect(shownPhotos()).toEqual(['1.jpg', '4.jpg', '3.jpg']))
  expect(requests).toEqual(['1.jpg', '2.jpg', '3.jpg', '4.jpg', '2.jpg', '3.jpg'].map((name) => `POST ${name}`))

  await userEvent.click(screen.getByRole('button', { name: 'Убрать' }))
  expect(screen.queryByText('2.jpg: Пустой файл')).toBeNull()
})

it('shows a photo whose name says nothing to the browser as the server knows it', async () => {
  openPhotos([])
  await screen.findByText(/^Фото пока нет/)
  const chooser = document.querySelector<HTMLInputElement>('input[type=file]')!
  await userEvent.setup({ applyAccept: false }).upload(chooser, new File(['picture'], 'IMG_1.HEIC'))
  await screen.findByRole('img', { name: 'IMG_1.HEIC' })
})

it('asks about photos that fail after the order was left, and sends them once more', async () => {
  const ask = vi.fn(() => false)
  ask.mockImplementationOnce(() => {
    lost = ['3.jpg']
    return true
  })
  vi.stubGlobal('confirm', ask)
  const router = openPhotos([])
  await screen.findByText(/^Фото пока нет/)
  lost = ['1.jpg', '3.jpg']
  await choose('1.jpg', '2.jpg', '3.jpg')
  await act(() => router.navigate('/'))
  await waitFor(() => expect(ask).toHaveBeenCalledTimes(2))
  const [first, second] = ask.mock.calls.map((texts: unknown[]) => String(texts[0]))
  expect(first).toContain('277\n1.jpg: ошибка загрузки\n3.jpg: ошибка загрузки')
  expect(second).toContain('277\n3.jpg: ошибка загрузки')
  expect(requests).toEqual(['1.jpg', '2.jpg', '3.jpg', '1.jpg', '3.jpg'].map((name) => `POST ${name}`))
})

it('shows the photos one by one, by keys and by touch, and again from the start', async () => {
  openPhotos(['1.jpg', '2.jpg', '3.jpg'])
  await userEvent.click(await screen.findByRole('button', { name: '3.jpg' }))
  const dialog = screen.getByRole('dialog')
  const position = () => within(dialog).getByText(/^\d \/ 3$/).textContent
  expect(position()).toBe('3 / 3')
  await userEvent.keyboard('{ArrowRight}')
  expect(position()).toBe('1 / 3')
  await userEvent.keyboard('{ArrowLeft}{ArrowLeft}')
  expect(position()).toBe('2 / 3')

  const finger = { pointerId: 1, pointerType: 'touch', clientY: 0 }
  const picture = within(dialog).getByRole('img')
  fireEvent.pointerDown(picture, { ...finger, clientX: 200 })
  fireEvent.pointerMove(picture, { ...finger, clientX: 100 })
  fireEvent.pointerUp(picture, { ...finger, clientX: 100 })
  expect(position()).toBe('3 / 3')

  await userEvent.keyboard('{Escape}')
  expect(screen.queryByRole('dialog')).toBeNull()
})

it('fetches a photo again that was out of reach', async () => {
  lost = ['2.jpg']
  openPhotos(['1.jpg', '2.jpg'])
  const retry = await screen.findByRole('button', { name: /^Файл недоступен/ })
  await waitFor(() => expect(shownPhotos()).toEqual(['1.jpg']))
  lost = []
  await userEvent.click(retry)
  await waitFor(() => expect(shownPhotos()).toEqual(['1.jpg', '2.jpg']))
})

it('names a picture that the browser can’t draw, and still offers the file', async () => {
  openPhotos(['1.jpg'])
  await userEvent.click(await screen.findByRole('button', { name: '1.jpg' }))
  const dialog = screen.getByRole('dialog')
  fireEvent.error(within(dialog).getByRole('img'))
  within(dialog).getByText('Скачать')
})

it('deletes a photo after a question, and keeps it when the server does', async () => {
  openPhotos(['1.jpg', '2.jpg'])
  await userEvent.click((await screen.findAllByRole('button', { name: 'Удалить' }))[0]!)
  refused = ['/id of 1.jpg']
  const confirm = async () => userEvent.click(screen.getAllByRole('button', { name: 'Удалить' }).at(-1)!)
  await confirm()
  await screen.findByText('Пустой файл')
  expect(shownPhotos()).toEqual(['1.jpg', '2.jpg'])

  refused = []
  await confirm()
  await waitFor(() => expect(shownPhotos()).toEqual(['2.jpg']))
  expect(screen.queryByRole('dialog')).toBeNull()
})

it('changes nothing in a closed order', async () => {
  openPhotos([], true)
  await screen.findByText('Фото нет.')
  expect(screen.queryByRole('button', { name: 'Добавить фото' })).toBeNull()
})
