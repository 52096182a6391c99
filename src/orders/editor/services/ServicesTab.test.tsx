import { act, screen, waitFor, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { useState } from 'react'
import { afterEach, expect, it, vi } from 'vitest'
import type { Master } from '../../../../records/finance'
import type { WorkOrder, WorkOrderServiceLine } from '../../../../records/orders'
import { clearSession } from '../../../core/session'
import { useLoaded } from '../../../core/useLoaded'
import { makeOrder, makeServiceLine } from '../../../testing/makeOrder'
import { openTab } from '../../../testing/openTab'
import { serviceLineFromApi } from '../orderLines'
import { ServicesTab } from './ServicesTab'

const catalogue = [
  { Id: 'service-1', Name: 'Замена масла' },
  { Id: 'service-2', Name: 'Мойка' },
]

/** The orders that an applied bundle has brought the editor. */
let added: (WorkOrder | null)[]

function Tab({ stored }: { stored: WorkOrderServiceLine[] }) {
  const [lines, setLines] = useState(stored.map(serviceLineFromApi))
  const masters = useLoaded<Master[]>('api/accounts/account-1/auto-service-masters', '')
  return <ServicesTab lines={lines} onChange={setLines} masters={masters} orderId="order-1" onAddLines={(request) => void request.then((order) => added.push(order))} />
}

function openServices(stored: WorkOrderServiceLine[], answers: Record<string, object> = {}) {
  added = []
  answers['GET /auto-service-masters'] = { Content: [{ Id: 'master-1', FullName: 'Дорохов Сергей' }] }
  answers['GET /auto-service-services'] ??= { Content: catalogue }
  return openTab(<Tab stored={stored} />, answers)
}

const press = async (name: string) => userEvent.click(await screen.findByRole('button', { name }))
const amounts = (element: HTMLElement) => element.textContent?.replaceAll('\u00A0', ' ').match(/[\d ]+,\d\d/g) ?? []
const totals = () => screen.getAllByRole('definition').flatMap(amounts)

async function type(name: string, text: string, place = 0) {
  const field = screen.getAllByRole('textbox', { name })[place]!
  await userEvent.clear(field)
  if (text) await userEvent.type(field, text)
}

afterEach(() => {
  act(clearSession)
  vi.unstubAllGlobals()
})

it('counts an emptied quantity as one piece, for the client and for the master', async () => {
  openServices([makeServiceLine({ ClientPrice: 1500, ClientQuantity: 3 })])
  await userEvent.click(await screen.findByRole('combobox', { name: 'Мастер' }))
  await userEvent.click(await screen.findByRole('option', { name: 'Дорохов Сергей' }))
  expect(totals()).toEqual(['4 500,00'])

  const [, masterPrice] = screen.getAllByRole('button', { name: 'Цена' })
  await userEvent.click(masterPrice!)
  await type('Цена:', '400,5', 1)
  await type('Кол-во:', '')
  expect(amounts(screen.getByRole('listitem'))).toEqual(['1 500,00', '400,50'])
  expect(totals()).toEqual(['1 500,00', '400,50'])

  await press('%')
  await type('%:', '150')
  expect(totals()).toEqual(['1 500,00', '1 500,00'])
  await userEvent.click(masterPrice!)
  expect(totals()).toEqual(['1 500,00', '400,50'])
})

it('adds a service of the catalogue, and creates only what is missing there', async () => {
  const answers: Record<string, object> = { 'POST /auto-service-services': { Errors: ['Укажите услугу'] } }
  const sent = openServices([], answers)
  await press('Добавить услугу')
  await screen.findByRole('button', { name: 'Мойка' })
  await userEvent.type(screen.getByRole('searchbox'), 'МОЙКА')
  expect(screen.queryByRole('button', { name: 'Замена масла' })).toBeNull()
  await userEvent.keyboard('{Enter}')
  expect([screen.queryByRole('listitem'), sent]).toEqual([null, []])
  await press('Мойка')
  expect([screen.queryByRole('dialog'), sent]).toEqual([null, []])
  expect(document.activeElement).toBe(screen.getByRole('textbox', { name: 'Цена:' }))

  await press('Добавить услугу')
  const dialog = within(await screen.findByRole('dialog'))
  await dialog.findByRole('button', { name: 'Мойка' })
  await userEvent.type(dialog.getByRole('searchbox'), 'МОЙКА салона {Enter}')
  await dialog.findByText('Укажите услугу')
  answers['POST /auto-service-services'] = { Content: { Id: 'service-3', Name: 'МОЙКА салона' } }
  await userEvent.dblClick(dialog.getByRole('button', { name: 'Создать «МОЙКА салона» и добавить' }))
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull())
  expect(screen.getAllByRole('listitem').map(amounts)).toEqual([['0,00'], ['0,00']])
  expect(sent.slice(1)).toEqual([['POST /auto-service-services', { Name: 'МОЙКА салона' }]])
})

it('offers to create nothing while the catalogue is unknown', async () => {
  openServices([], { 'GET /auto-service-services': { Errors: ['Нет доступа'] } })
  await press('Добавить услугу')
  await screen.findByText('Нет доступа')
  await userEvent.type(screen.getByRole('searchbox'), 'Мойка')
  expect(screen.queryByRole('button', { name: /Создать/ })).toBeNull()
  expect(screen.queryByText('Ничего не найдено')).toBeNull()
})

it('hands on the lines of an applied bundle, even when its dialog is closed meanwhile', async () => {
  const bundle = { Id: 'bundle-1', Name: 'ТО-1', Description: null, IsActive: true, Items: [{}, {}] }
  const order = makeOrder()
  let reply = (_: object) => {}
  const answers: Record<string, object> = {
    'GET /auto-service-service-bundles': { Content: [bundle, { ...bundle, Id: 'bundle-2', Name: 'ТО-2', IsActive: false }] },
    'POST /auto-service-orders/order-1/apply-bundle': { Errors: ['Комплекс отключён'] },
  }
  const sent = openServices([], answers)
  await press('Добавить комплекс')
  const row = await screen.findByRole('button', { name: /^ТО-1/ })
  expect(screen.queryByText('ТО-2')).toBeNull()
  await userEvent.click(row)
  await screen.findByText('Комплекс отключён')

  answers['POST /auto-service-orders/order-1/apply-bundle'] = new Promise<object>((resolve) => {
    reply = resolve
  })
  const before = sent.length
  await userEvent.click(row)
  await userEvent.keyboard('{Enter}')
  expect(sent.slice(before)).toEqual([['POST /auto-service-orders/order-1/apply-bundle', { BundleId: 'bundle-1' }]])
  await press('Закрыть')
  expect(added).toEqual([null])
  reply({ Content: order })
  await waitFor(() => expect(added).toEqual([null, order]))
})
