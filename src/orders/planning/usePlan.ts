import { useMemo, useRef, useState } from 'react'
import type { OrderPlanningUpdate } from '../../../records/orders'
import { getPlanning, updateOrderPlanning } from '../../core/api'
import { outcomeOf } from '../../core/outcomeOf'
import { useLoaded } from '../../core/useLoaded'
import { translate } from '../../i18n/translate'
import { useNav } from '../../shell/NavigationProvider'

export interface ShownDays {
  /** Moments in ISO 8601; `to` itself is left out. */
  from: string
  to: string
}

/** The orders planned for the shown days, each where the user has last moved it. */
export function usePlan() {
  const { accountId } = useNav()
  const [days, setDays] = useState<ShownDays | null>(null)
  // Other days don't count as another plan: what is on the calendar stays until theirs are here.
  const plan = useLoaded(days && accountId, translate('Не удалось загрузить план'), {
    read: () => getPlanning(accountId, days!.from, days!.to),
    version: JSON.stringify(days),
  })
  /** The moves that the server hasn't answered yet, by order. */
  const [moves, setMoves] = useState<Record<string, OrderPlanningUpdate | undefined>>({})
  const lastRequests = useRef(new Map<string, Promise<unknown>>())
  const [refusal, setRefusal] = useState('')

  const entries = useMemo(() => (plan.data ?? []).map((entry) => ({ ...entry, ...moves[entry.Id] })), [plan.data, moves])

  function showDays(shown: ShownDays) {
    setRefusal('')
    setDays(shown)
  }

  /** Moves of one order reach the server one after the other. Only the last answer says where it stays. */
  async function move(orderId: string, change: OrderPlanningUpdate) {
    // Together with the earlier moves, which may still fail.
    const to = { ...moves[orderId], ...change }
    setRefusal('')
    if (plan.error) plan.reload()
    setMoves((known) => ({ ...known, [orderId]: to }))

    const former = lastRequests.current.get(orderId)
    const request = (async () => {
      await former
      return outcomeOf(updateOrderPlanning(accountId, orderId, to), translate('Не удалось сохранить изменения'))
    })()
    lastRequests.current.set(orderId, request)
    const { content, error } = await request

    if (!error) plan.setData((known) => known.map((entry) => (entry.Id === orderId ? (content ?? { ...entry, ...to }) : entry)))
    if (lastRequests.current.get(orderId) !== request) return
    lastRequests.current.delete(orderId)
    setMoves((known) => ({ ...known, [orderId]: undefined }))
    if (error) setRefusal(error)
  }

  return { entries, loading: plan.loading, pending: plan.pending, loadError: plan.error, refusal, reload: plan.reload, showDays, move }
}
