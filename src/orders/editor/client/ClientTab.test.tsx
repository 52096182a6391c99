import { act, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { Activity, useState } from 'react'
import { afterEach, expect, it, vi } from 'vitest'
import { Module } from '../../../../records/modules'
import { clearSession } from '../../../core/session'
import { makeClient, makeVehicle } from '../../../testing/makeClient'
import { makeOrder } from '../../../testing/makeOrder'
import { makeProfile } from '../../../testing/makeProfile'
import { openShell } from '../../../testing/openShell'
import type { OrderDraft } from '../orderDraft'
import { useOrderEditor } from '../useOrderEditor'
import { useOrderLists } from '../useOrderLists'
import { ClientTab } from './ClientTab'

const account = '/api/accounts/account-1'
const vehiclesPath = `${account}/auto-service-clients/client-1/vehicles`
const order = makeOrder({ VehicleId: 'vehicle-1', AssignedPostId: 'post-1' })

let draft: OrderDraft

function Tab() {
  const editor = useOrderEditor(order, `${account.slice(1)}/auto-service-orders/order-1`)
  const lists = useOrderLists(editor)
  const [isLeft, setIsLeft] = useState(false)
  draft = editor.draft
  return (
    <>
      <button onClick={() => setIsLeft(!isLeft)}>Другая вкладка</button>
      <Activity mode={isLeft ? 'hidden' : 'visible'}>
        <ClientTab draft={editor.draft} changeFields={editor.copy.changeFields} {...lists} />
      </Activity>
    </>
  )
}

/** `answers` by path; a path of the account without one has lost its connection. */
function openTab(answers: Record<string, object>) {
  openShell(makeProfile({ Role: 'AccountAdmin' }), {
    address: '/accounts/account-1/tab',
    pages: { 'accounts/:accountId/tab': <Tab /> },
    modules: [Module.Orders, Module.Planning],
    answer(path) {
      if (path.endsWith('/modules')) return undefined
      if (answers[path]) return answers[path]
      if (path.startsWith(account)) throw new TypeError('Failed to fetch')
      return { Content: [] }
    },
  })
}

const press = async (name: string) => userEvent.click(await screen.findByRole('button', { name }))

afterEach(() => {
  act(clearSession)
  vi.unstubAllGlobals()
})

/** Sends a vehicle off to be stored; the returned function answers. */
async function saveVehicle() {
  let answer!: (reply: object) => void
  openTab({
    [vehiclesPath]: { Content: [makeVehicle()] },
    [`${vehiclesPath}/vehicle-1`]: new Promise((resolve) => {
      answer = resolve
    }),
    [`${account}/auto-service-clients?skip=0&take=50`]: { Content: [makeClient({ Id: 'client-2', FirstName: 'Борис' })] },
  })
  await press('Изменить')
  await press('Сохранить')
  return () => act(async () => answer({ Content: makeVehicle({ Id: 'vehicle-2' }) }))
}

it('gives an order no vehicle that is stored after another client was chosen', async () => {
  const answer = await saveVehicle()
  await press('Отмена')
  await userEvent.click(screen.getByRole('combobox', { name: 'Клиент' }))
  await userEvent.click(await screen.findByRole('option', { name: 'Лебедева Борис' }))
  await answer()
  expect(draft).toMatchObject({ Client: { Id: 'client-2' }, VehicleId: null })
})

it('offers no second time to save a vehicle that is stored while another tab is open', async () => {
  const answer = await saveVehicle()
  await press('Другая вкладка')
  await answer()
  await press('Другая вкладка')
  expect(screen.queryByRole('dialog')).toBeNull()
  expect(draft.VehicleId).toBe('vehicle-2')
})

it('says that the vehicles and posts are missing, and keeps those of the order', async () => {
  openTab({})
  await screen.findByText('Не удалось загрузить автомобили')
  await screen.findByText('Не удалось загрузить посты')
  expect(draft).toMatchObject({ VehicleId: 'vehicle-1', AssignedPostId: 'post-1' })
})
