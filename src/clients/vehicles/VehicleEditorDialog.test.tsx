import { act, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { afterEach, expect, it, vi } from 'vitest'
import type { Vehicle, VinLookupResult } from '../../../records/clients'
import { Module, type ModuleId } from '../../../records/modules'
import { clearSession } from '../../core/session'
import { makeVehicle } from '../../testing/makeClient'
import { makeProfile } from '../../testing/makeProfile'
import { openShell } from '../../testing/openShell'
import { VehicleEditorDialog } from './VehicleEditorDialog'

const vin = 'XTA210990Y2696969'
/** A make whose models never arrive. */
const slowMake = { Id: 'make-3', Name: 'УАЗ' }
const catalogue: Record<string, object[]> = {
  '/api/vehicle-makes': [{ Id: 'make-1', Name: 'Kia' }, { Id: 'make-2', Name: 'LADA' }, slowMake],
  '/api/vehicle-makes/make-1/models': [{ Id: 'model-1', Name: 'Rio' }],
  '/api/vehicle-makes/make-2/models': [{ Id: 'model-2', Name: 'Granta' }],
  // A colleague has corrected the mileage.
  '/api/accounts/account-1/auto-service-clients/client-1/vehicles': [makeVehicle({ Mileage: 98_000 })],
}

/** What has been sent, and the answer to the waiting VIN lookup. */
const sent: unknown[] = []
let answerLookup: (found: Partial<VinLookupResult>) => Promise<void>

async function openDialog(vehicle: Vehicle | null, modules: ModuleId[] = [Module.VinLookup, Module.VinScan]) {
  sent.length = 0
  openShell(makeProfile({ Role: 'AccountAdmin' }), {
    address: '/accounts/account-1/clients',
    pages: { 'accounts/:accountId/clients': <VehicleEditorDialog onClose={() => {}} clientId="client-1" vehicle={vehicle} onSaved={() => {}} /> },
    modules,
    answer(path, { method, body }) {
      if (path.includes('vin-lookup')) {
        return new Promise((resolve) => {
          answerLookup = (found) => act(async () => resolve({ Content: { Vin: vin, MakeName: null, ModelName: null, Year: null, ...found } }))
        })
      }
      if (path.includes(slowMake.Id)) return new Promise(() => {})
      if (method !== 'GET') sent.push(JSON.parse(String(body)))
      return catalogue[path] && { Content: catalogue[path] }
    },
  })
  // The catalogue and the modules have come.
  await act(async () => {})
}

const field = (name: string) => screen.getByLabelText<HTMLInputElement>(new RegExp(`^${name}`))
const shown = () => ['Марка', 'Модель', 'Год выпуска', 'VIN'].map((name) => field(name).value)
const press = (name: string) => userEvent.click(screen.getByRole('button', { name }))

async function choose(name: string, typed: string, option = typed) {
  await userEvent.type(field(name), typed)
  await userEvent.click(screen.getByRole('option', { name: option }))
}

afterEach(() => {
  clearSession()
  vi.unstubAllGlobals()
})

it('sends a make and model that the catalogue lacks by name', async () => {
  await openDialog(null, [])
  expect(screen.queryByRole('button', { name: /VIN|номера/ })).toBeNull()

  await choose('Марка', 'Самосбор', '+ Добавить «Самосбор»')
  await press('Сохранить')
  screen.getByText('Обязательное поле')
  expect(sent).toEqual([])

  await choose('Модель', 'Багги', '+ Добавить «Багги»')
  await userEvent.type(field('Гос. №'), 'о045нн761')
  await userEvent.type(field('Пробег'), '151 500')
  await press('Сохранить')
  expect(sent).toEqual([
    { MakeId: null, MakeName: 'Самосбор', ModelId: null, ModelName: 'Багги', LicensePlate: 'О045НН761', Year: null, VIN: '', Mileage: 151_500 },
  ])
})

it('forgets the model with its make, and nothing that a colleague has saved', async () => {
  await openDialog(makeVehicle())
  expect(shown().slice(0, 2)).toEqual(['Kia', 'Rio'])
  await choose('Марка', 'lada', 'LADA')
  expect(shown().slice(0, 2)).toEqual(['LADA', ''])
  await choose('Модель', 'Granta')
  await press('Сохранить')
  expect(sent).toMatchObject([{ MakeId: 'make-2', ModelId: 'model-2', Mileage: 98_000 }])
})

it.each(['2015,5', '05.2015'])('makes no other year of “%s”, and asks for it again', async (typed) => {
  await openDialog(makeVehicle())
  await userEvent.clear(field('Год выпуска'))
  await userEvent.type(field('Год выпуска'), typed)
  await press('Сохранить')
  screen.getByText('Введите целое число')
  expect(sent).toEqual([])

  await userEvent.clear(field('Год выпуска'))
  await userEvent.type(field('Год выпуска'), '2015 ')
  await press('Сохранить')
  expect(sent).toMatchObject([{ Year: 2015 }])
})

it('lets the keyboard go on to the model before the models have come', async () => {
  await openDialog(null)
  await userEvent.type(field('Марка'), 'уаз{Enter}{Tab}Патриот')
  expect(document.activeElement).toBe(field('Модель'))
  expect(field('Модель')).toHaveProperty('value', 'Патриот')
})

it('fills in by the VIN what is still empty when the answer comes', async () => {
  await openDialog(null)
  await userEvent.type(field('VIN'), vin.toLowerCase())
  await press('Найти по VIN')
  await userEvent.type(field('Год выпуска'), '2001')
  await answerLookup({ MakeName: 'Lada', ModelName: '21099', Year: 2000 })
  expect(shown()).toEqual(['LADA', '21099', '2001', vin])
  screen.getByText('Найдено по VIN')
})

it('takes no model of another make, and no answer for another VIN', async () => {
  await openDialog(null)
  await choose('Марка', 'Kia')
  await userEvent.type(field('VIN'), vin)
  await press('Найти по VIN')
  await answerLookup({ MakeName: 'LADA', ModelName: 'Granta' })
  expect(shown()).toEqual(['Kia', '', '', vin])

  await press('Найти по VIN')
  await userEvent.type(field('VIN'), '{Backspace}8')
  await answerLookup({ MakeName: 'Kia', ModelName: 'Rio', Year: 2020 })
  expect(shown()).toEqual(['Kia', '', '', 'XTA210990Y2696968'])
})
