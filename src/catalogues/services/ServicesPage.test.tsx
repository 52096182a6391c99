import { act, screen, waitFor, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { afterEach, expect, it, vi } from 'vitest'
import type { CatalogService } from '../../../records/catalogues'
import { openTab } from '../../testing/openTab'
import { ServicesPage } from './ServicesPage'

const path = '/auto-service-services'
const services = ['Антикор', 'Балансировка'].map((Name): CatalogService => ({ Id: Name, Name, CreatedAt: '2026-05-04T07:00:00.000Z' }))
const names = () => screen.getAllByRole('row').slice(1).map((row) => within(row).getByRole('rowheader').textContent)
const press = (name: string) => userEvent.click(screen.getByRole('button', { name }))

afterEach(() => vi.unstubAllGlobals())

it('adds a service on top, and renames one where it stands', async () => {
  const sent = openTab(<ServicesPage />, {
    [`GET ${path}?sort=Name&dir=asc&skip=0&take=50`]: { Content: services, TotalCount: 2 },
    [`POST ${path}`]: { Content: { ...services[0], Id: 'new', Name: 'Шиномонтаж' } },
    [`PUT ${path}/Балансировка`]: { Content: { ...services[1], Name: 'Балансировка R16' } },
  })
  await screen.findByText('2 услуги')

  await press('Добавить услугу')
  await userEvent.keyboard('  {Enter}')
  screen.getByText('Название обязательно')
  await userEvent.keyboard('Шиномонтаж {Enter}')
  await screen.findByText('3 услуги')
  expect(names()).toEqual(['Шиномонтаж', 'Антикор', 'Балансировка'])

  await userEvent.click(screen.getByText('Балансировка'))
  await userEvent.keyboard(' R16{Enter}')
  await screen.findByText('Балансировка R16')
  expect(names()).toEqual(['Шиномонтаж', 'Антикор', 'Балансировка R16'])
  expect(sent.map(([, body]) => body)).toEqual([{ Name: 'Шиномонтаж' }, { Name: 'Балансировка R16' }])
})

it('in a narrow window, leads back to the service that was begun before another one is opened', async () => {
  let store = (_reply: object) => {}
  openTab(<ServicesPage />, {
    [`GET ${path}?sort=Name&dir=asc&skip=0&take=50`]: { Content: services, TotalCount: 2 },
    [`PUT ${path}/Антикор`]: new Promise<object>((resolve) => (store = resolve)),
  })
  vi.stubGlobal('innerWidth', 800)
  const open = async (name: string) => userEvent.click(await screen.findByText(name))
  const field = () => screen.getByRole<HTMLInputElement>('textbox', { name: 'Название' })

  await open('Антикор')
  await open('Балансировка')
  expect(field().value, 'nothing was typed').toBe('Балансировка')

  await userEvent.type(field(), ' R16')
  for (const opensAnother of [() => open('Антикор'), () => press('Добавить услугу')]) {
    await opensAnother()
    expect(screen.getByRole('alert').textContent).toBe('Сначала нажмите здесь «Сохранить» или «Отмена».')
    expect(field().value).toBe('Балансировка R16')
    expect(document.activeElement).toBe(screen.getByRole('dialog'))
  }
  await press('Отмена')
  await open('Антикор')
  expect(field().value).toBe('Антикор')

  await userEvent.type(field(), ' кузова{Enter}')
  await open('Балансировка')
  expect(field().value, 'the first is on its way').toBe('Балансировка')
  await act(async () => store({ Content: { ...services[0], Name: 'Антикор кузова' } }))
  await screen.findByText('Антикор кузова')
  await waitFor(() => expect(field().value).toBe('Балансировка'))
})
