import { act, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { useState } from 'react'
import { afterEach, expect, it, vi } from 'vitest'
import type { OrderHistoryEntry } from '../../../../records/orders'
import { clearSession } from '../../../core/session'
import { openTab } from '../../../testing/openTab'
import { HistoryTab } from './HistoryTab'

const makeEntry = (known: Partial<OrderHistoryEntry>): OrderHistoryEntry => ({
  Id: 'entry-1',
  ChangedAt: '2026-03-14T09:00:00.000Z',
  FieldName: 'Статус',
  OldValue: 'Новый',
  NewValue: 'Выполняется',
  ChangedByUserName: 'Ольга Климова',
  ...known,
})

function ChangingOrder() {
  const [changes, setChanges] = useState(0)
  return (
    <>
      <HistoryTab path="api/accounts/account-1/auto-service-orders/order-1" updatedAt={String(changes)} />
      <button onClick={() => setChanges(changes + 1)}>Сменить статус</button>
    </>
  )
}

afterEach(() => {
  act(clearSession)
  vi.unstubAllGlobals()
})

it('reads the history again as soon as the order has changed', async () => {
  const answers: Record<string, object> = { 'GET /auto-service-orders/order-1/history': { Content: [] } }
  openTab(<ChangingOrder />, answers)
  await screen.findByText('История изменений пуста')

  answers['GET /auto-service-orders/order-1/history'] = { Content: [makeEntry({}), makeEntry({ Id: 'entry-0', FieldName: 'Примечания', OldValue: null })] }
  await userEvent.click(screen.getByRole('button', { name: 'Сменить статус' }))
  await screen.findByText('Статус')
  expect(screen.getAllByRole('listitem').slice(-1)[0]?.textContent).toContain('ПримечанияБыло—Стало')
})
