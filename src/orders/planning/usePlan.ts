import { useMemo, useRef, useState } from 'react'
import { type OrderPlanningEntry, type OrderPlanningUpdate, orderStatusLabels, statusesWithoutWork } from '../../../records/orders'
import { accountPath } from '../../core/accountPath'
import { getPlanning, updateOrderPlanning } from '../../core/api'
import { outcomeOf } from '../../core/outcomeOf'
import { useReloadInDoubt } from '../../core/useDoubts'
import { useLoaded } from '../../core/useLoaded'
import { translate } from '../../i18n/translate'
import { useNav } from '../../shell/NavigationProvider'
import { useBackgroundSend } from '../../ui/useBackgroundSend'

export interface ShownDays {
  /** Moments in ISO 8601; `to` itself is left out. */
  from: string
  to: string
}

/** A move that the server has refused, to which its reply was lost, or of an order that a colleague has just deleted. */
interface FailedMove {
  orderId: string
  to: OrderPlanningUpdate
  error: string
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
  useReloadInDoubt(`${accountPath(accountId)}/auto-service-orders`, plan.reload)
  /** The moves that the server hasn't answered yet, by order. */
  const [moves, setMoves] = useState<Record<string, OrderPlanningUpdate | undefined>>({})
  const lastRequests = useRef(new Map<string, Promise<unknown>>())
  const [failed, setFailed] = useState<FailedMove | null>(null)
  const send = useBackgroundSend()

  const { data, pending } = plan
  const entries = useMemo(() => {
    // After a lost reply the order waits where it was put until it is known where it stays.
    const uncertain = pending && failed ? { [failed.orderId]: failed.to } : {}
    return (data ?? []).map((entry) => ({ ...entry, ...uncertain[entry.Id], ...moves[entry.Id] }))
  }, [data, pending, failed, moves])
  const isStored = failed !== null && entries.some((entry) => entry.Id === failed.orderId && isPlanned(entry, failed.to))

  function showDays(shown: ShownDays) {
    setFailed(null)
    setDays(shown)
  }

  /** Moves of one order reach the server one after the other. Only the last answer says where it stays. */
  async function move(orderId: string, change: OrderPlanningUpdate) {
    const name = translate('Заказ {num}', { num: entries.find(({ Id }) => Id === orderId)?.OrderNumber ?? '' })
    // Together with the earlier moves, which may still fail.
    const to = { ...moves[orderId], ...change }
    setFailed(null)
    if (plan.error) plan.reload()
    setMoves((known) => ({ ...known, [orderId]: to }))

    const former = lastRequests.current.get(orderId)
    const request = (async () => {
      await former
      return send(name, () => outcomeOf(updateOrderPlanning(accountId, orderId, to), translate('Не удалось сохранить изменения')))
    })()
    lastRequests.current.set(orderId, request)
    const { content, error: failure } = await request
    const isGone = content !== null && statusesWithoutWork.includes(content.Status)
    const error = isGone ? `${name}: ${translate(orderStatusLabels[content.Status])}` : failure

    if (isGone) plan.setData((known) => known.filter(({ Id }) => Id !== orderId))
    else if (!error) plan.setData((known) => known.map((entry) => (entry.Id === orderId ? (content ?? { ...entry, ...to }) : entry)))
    if (lastRequests.current.get(orderId) !== request) return
    lastRequests.current.delete(orderId)
    setMoves((known) => ({ ...known, [orderId]: undefined }))
    if (error) setFailed({ orderId, to, error })
  }

  return { entries, loading: plan.loading, pending, loadError: plan.error, refusal: isStored ? '' : (failed?.error ?? ''), reload: plan.reload, showDays, move }
}

const isPlanned = (entry: OrderPlanningEntry, plan: OrderPlanningUpdate) =>
  Object.entries(plan).every(([field, value]) => entry[field as keyof OrderPlanningUpdate] === value)
