import { fireEvent, screen, waitFor } from '@testing-library/react'
import { expect, it } from 'vitest'
import { OrderStatus } from '../../../records/orders'
import { openTab } from '../../testing/openTab'
import { usePlan } from './usePlan'

const planAt = (hour: number) => ({ PlannedStartAt: `2026-05-04T${hour}:00:00.000Z`, PlannedDurationMinutes: 60, AssignedPostId: 'post-1' })

/** Shows where one order stands, and lets it be moved. */
function Plan() {
  const { entries, refusal, showDays, move } = usePlan()
  return (
    <>
      <button onClick={() => showDays({ from: 'monday', to: 'tuesday' })}>Показать</button>
      {[10, 12].map((hour) => (
        <button key={hour} onClick={() => void move('order-1', planAt(hour))}>
          На {hour}
        </button>
      ))}
      <p>Стоит на {entries[0]?.PlannedStartAt?.slice(11, 13) ?? '—'}</p>
      <p>{refusal}</p>
    </>
  )
}

async function openPlan() {
  const waiting: ((answer: object) => void)[] = []
  const sent = openTab(<Plan />, {
    'GET /auto-service-orders/planning?from=monday&to=tuesday': { Content: [{ Id: 'order-1', OrderNumber: '17', ...planAt(14) }] },
    get 'PUT /auto-service-orders/order-1/planning'() {
      return new Promise((answer) => waiting.push(answer))
    },
  })
  fireEvent.click(await screen.findByText('Показать'))
  await screen.findByText('Стоит на 14')
  return {
    sent,
    answer: async (reply: object) => {
      await waitFor(() => expect(waiting).toHaveLength(1))
      waiting.shift()!(reply)
    },
  }
}

const accept = (hour: number) => ({ Content: { Id: 'order-1', ...planAt(hour) } })
const refuse = { Errors: ['Пост не найден'] }

it('moves of one order reach the server one after the other, and no earlier answer takes it from where it was put last', async () => {
  const { sent, answer } = await openPlan()
  fireEvent.click(screen.getByText('На 10'))
  fireEvent.click(screen.getByText('На 12'))
  await screen.findByText('Стоит на 12')
  await waitFor(() => expect(sent).toHaveLength(1))

  await answer(refuse)
  await waitFor(() => expect(sent.map(([, plan]) => plan)).toEqual([planAt(10), planAt(12)]))
  expect(screen.getByText('Стоит на 12')).toBeTruthy()
  expect(screen.queryByText('Пост не найден')).toBeNull()
  await answer(accept(12))
  await screen.findByText('Стоит на 12')
})

it('a refused move ends where the server has the order', async () => {
  const { answer } = await openPlan()
  fireEvent.click(screen.getByText('На 10'))
  fireEvent.click(screen.getByText('На 12'))
  await answer(accept(10))
  await answer(refuse)
  await screen.findByText('Пост не найден')
  expect(screen.getByText('Стоит на 10')).toBeTruthy()
})

it('an order that a colleague has deleted leaves the calendar when it is moved, and its status says why', async () => {
  const { answer } = await openPlan()
  fireEvent.click(screen.getByText('На 10'))
  await answer({ Content: { ...accept(10).Content, Status: OrderStatus.Deleted } })
  await screen.findByText('Заказ 17: Удалённый')
  expect(screen.getByText('Стоит на —')).toBeTruthy()
})
