import { screen, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { beforeEach, expect, it } from 'vitest'
import { type SupplierKeyStatus, supplierList } from '../../../records/catalogues'
import { openTab } from '../../testing/openTab'
import { SuppliersPage } from './SuppliersPage'

const keys = '/auto-service-supplier-keys'
const deliveries = 'GET /auto-service-supplier-search/autoeuro/deliveries'
const refused = { Errors: ['Ошибка авторизации у АвтоЕвро. Проверьте API-ключи'] }

let answers: Record<string, object>

beforeEach(() => {
  answers = { [`PUT ${keys}`]: { Content: null } }
})

/** Opens the page of a shop that has stored these keys. */
function openSuppliers(...stored: Partial<SupplierKeyStatus>[]) {
  const statuses = supplierList.map(({ code }) => ({
    SupplierCode: code,
    HasKey1: false,
    HasKey2: false,
    Key2Value: null,
    ...stored.find(({ SupplierCode }) => SupplierCode === code),
  }))
  answers[`GET ${keys}`] = { Content: statuses }
  return openTab(<SuppliersPage />, answers)
}

async function findCard(name: string) {
  const heading = await screen.findByRole('heading', { name })
  return within(heading.closest('form')!)
}

it('offers another try when the keys could not be loaded, instead of calling every supplier unconnected', async () => {
  openTab(<SuppliersPage />, answers)
  await screen.findByText('Ошибка загрузки')
  expect(screen.queryByText('Не подключён')).toBeNull()
  expect(screen.queryByRole('button', { name: 'Сохранить' })).toBeNull()

  answers[`GET ${keys}`] = { Content: [{ SupplierCode: 'profitliga', HasKey1: true, HasKey2: false, Key2Value: null }] }
  await userEvent.click(screen.getByRole('button', { name: 'Повторить' }))
  await screen.findByText('Ключи заданы')
})

it('keeps the key that is left empty, and shows none that is stored', async () => {
  const sent = openSuppliers({ SupplierCode: 'rossko', HasKey2: true })
  const card = await findCard('Росско')
  card.getByText('Не подключён')
  await userEvent.type(card.getByLabelText('API-ключ 1'), 'key-1{Enter}')
  await card.findByText('Ключи заданы')
  expect(sent).toEqual([[`PUT ${keys}`, { SupplierCode: 'rossko', Key1: 'key-1', Key2: null }]])
  const field = card.getByLabelText<HTMLInputElement>(/^API-ключ 1/)
  expect([field.value, field.placeholder]).toEqual(['', '••••••••'])
  expect(card.getByRole<HTMLButtonElement>('button', { name: 'Каталог' }).disabled).toBe(false)
})

it('asks for the delivery points again after every new key, as the former may have been wrong', async () => {
  answers[deliveries] = refused
  const sent = openSuppliers()
  const card = await findCard('АвтоЕвро')
  await userEvent.type(card.getByLabelText('API-ключ'), 'wrong{Enter}')
  await screen.findByText(refused.Errors[0]!)

  answers[deliveries] = { Content: [{ DeliveryKey: 'm1', DeliveryName: 'Лесная ул., 14' }] }
  await userEvent.type(card.getByLabelText(/^API-ключ/), 'right{Enter}')
  await userEvent.selectOptions(await screen.findByLabelText('Точка доставки'), await screen.findByRole('option', { name: 'Лесная ул., 14' }))
  expect(sent).toEqual(['wrong', 'right'].map((Key1) => [`PUT ${keys}`, { SupplierCode: 'autoeuro', Key1 }]))
})

it('says so when the delivery point was not saved', async () => {
  answers[deliveries] = { Content: [{ DeliveryKey: 'm1', DeliveryName: 'Лесная ул., 14' }] }
  const sent = openSuppliers({ SupplierCode: 'autoeuro', HasKey1: true, HasKey2: true, Key2Value: 'm1' })
  expect((await screen.findByRole<HTMLOptionElement>('option', { name: 'Лесная ул., 14' })).selected).toBe(true)
  answers[`PUT ${keys}`] = { Errors: ['Нет доступа'] }
  await userEvent.click(screen.getByRole('button', { name: 'OK' }))
  await screen.findByText('Нет доступа')
  expect(sent).toEqual([[`PUT ${keys}`, { SupplierCode: 'autoeuro', Key2: 'm1' }]])
})
