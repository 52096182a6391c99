import { screen, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, it } from 'vitest'
import type { CatalogService } from '../../../records/catalogues'
import { openTab } from '../../testing/openTab'
import { ServicesPage } from './ServicesPage'

const path = '/auto-service-services'
const services = ['Антикор', 'Балансировка'].map((Name): CatalogService => ({ Id: Name, Name, CreatedAt: '2026-05-04T07:00:00.000Z' }))
const names = () => screen.getAllByRole('row').slice(1).map((row) => within(row).getByRole('rowheader').textContent)
const press = (name: string) => userEvent.click(screen.getByRole('button', { name }))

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
