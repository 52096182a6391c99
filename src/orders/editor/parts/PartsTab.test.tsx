import { act, screen, waitFor, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { useState } from 'react'
import { afterEach, expect, it, vi } from 'vitest'
import type { SupplierOffer } from '../../../../records/catalogues'
import { clearSession } from '../../../core/session'
import { makeOffer, makeStockPart } from '../../../testing/makePart'
import { openTab } from '../../../testing/openTab'
import type { PartLineState } from '../orderLines'
import { PartsTab } from './PartsTab'

const search = 'POST /auto-service-supplier-search'

let lines: PartLineState[]

function Tab() {
  const [parts, setParts] = useState<PartLineState[]>([])
  lines = parts
  return <PartsTab lines={parts} onChange={setParts} />
}

const press = async (name: string) => userEvent.click(await screen.findByRole('button', { name }))
const names = () => screen.getAllByRole('row').slice(1).map((row) => within(row).getByRole('rowheader').textContent)

afterEach(() => {
  act(clearSession)
  vi.unstubAllGlobals()
})

it('sells a part from the stock, which shows what is there unless asked for more', async () => {
  openTab(<Tab />, {
    'GET /warehouse-parts': { Content: [makeStockPart({ Id: 'part-1', Name: 'Масло' }), makeStockPart({ Id: 'part-2', Name: 'Свеча', CurrentQuantity: 0 })] },
  })
  await press('Со склада')
  await screen.findByText('Масло')
  expect(screen.queryByText('Свеча')).toBeNull()
  await userEvent.click(screen.getByRole('checkbox', { name: 'Только в наличии' }))
  await userEvent.click(screen.getByText('Свеча'))
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull())
  expect(lines).toMatchObject([{ PartId: 'part-2', Quantity: 1 }])
})

it('keeps the offers for the next choice, until the search is closed', async () => {
  const Results = [makeOffer({ Name: 'Шайба', DeliveryDays: null }), makeOffer({ Name: 'Болт', DeliveryDays: 3 }), makeOffer({ Name: 'Гайка', DeliveryDays: 1 })]
  const Errors = [{ SupplierCode: 'armtek', SupplierName: 'Армтек', Message: 'Армтек не отвечает. Попробуйте позже' }]
  const answers: Record<string, object> = { [search]: { Errors: ['Нет настроенных поставщиков.'] } }
  const sent = openTab(<Tab />, answers)
  await press('Из каталога')
  await userEvent.type(await screen.findByRole('searchbox'), ' крепёж {Enter}')
  await screen.findByText('Нет настроенных поставщиков.')
  answers[search] = { Content: { Results, Errors } }
  await press('Повторить')
  await screen.findByText('Армтек: Армтек не отвечает. Попробуйте позже')
  expect(sent.at(-1)).toEqual([search, { Query: 'крепёж' }])

  expect(names()).toEqual(['Болт', 'Гайка', 'Шайба'])
  await press('Срок')
  expect(names()).toEqual(['Гайка', 'Болт', 'Шайба'])
  await press('Срок')
  expect(names()).toEqual(['Шайба', 'Болт', 'Гайка'])

  await userEvent.click(screen.getAllByRole('button', { name: 'Выбрать' })[1]!)
  expect(lines).toMatchObject([{ Name: 'Болт' }])
  await press('Из каталога')
  expect(names()).toEqual(['Шайба', 'Болт', 'Гайка'])
  await press('Закрыть')
  await press('Из каталога')
  expect(screen.queryByRole('row')).toBeNull()
  expect(screen.getByRole<HTMLInputElement>('searchbox').value).toBe('')
})

it('drops the offers that come after the search was closed', async () => {
  let reply = (_: { Content: { Results: SupplierOffer[]; Errors: [] } }) => {}
  openTab(<Tab />, {
    [search]: new Promise<object>((resolve) => {
      reply = resolve
    }),
  })
  await press('Из каталога')
  await userEvent.type(await screen.findByRole('searchbox'), 'болт{Enter}')
  await press('Закрыть')
  await act(async () => reply({ Content: { Results: [makeOffer()], Errors: [] } }))
  await press('Из каталога')
  expect(screen.queryByRole('row')).toBeNull()
})

it('marks where a part that has its price lacks the name without which it is not stored', async () => {
  openTab(<Tab />, {})
  await press('Вручную')
  const name = screen.getByLabelText('Название')
  const isMarked = () => name.getAttribute('aria-invalid') === 'true'
  await userEvent.type(screen.getByLabelText('Артикул'), 'Масло')
  expect(isMarked()).toBe(false)
  await userEvent.type(screen.getByLabelText('Закуп.'), '2000')
  expect(isMarked()).toBe(true)
  await userEvent.type(name, 'Масло')
  expect(isMarked()).toBe(false)
})
