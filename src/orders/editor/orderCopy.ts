import type { ApiResponse } from '../../../records/api'
import { OrderStatus, type WorkOrder, type WorkOrderBody } from '../../../records/orders'
import { orderPath, setOrderStatus } from '../../core/api'
import { randomKey } from '../../core/changeKeys'
import { isSame } from '../../core/mergeChanges'
import { outcomeOf } from '../../core/outcomeOf'
import { apiClient, changeStored, findLostReply } from '../../core/requests'
import { translate } from '../../i18n/translate'
import { buildOrderSaveBody, type Change, draftAfterSave, draftFromOrder, draftFromSave, keepStoredChanges, mergeAddedLines, type OrderDraft } from './orderDraft'
import type { Obstacle } from './storeInTurn'

type Step = (present: OrderDraft) => OrderDraft

interface OrderCopyOptions {
  accountId: string
  /** Draws the screen anew, maybe a moment later. */
  show: (draft: OrderDraft) => void
}

/** The unsaved copy of an order, and the requests that store it. It goes on when its screen has been left. */
export function copyOrder(loaded: OrderDraft, { accountId, show }: OrderCopyOptions) {
  const path = orderPath(accountId, loaded.Id)
  /** With all that has been typed. */
  let draft = loaded
  /** Without what the user has changed. */
  let known = loaded
  /** A save that wasn't answered: nobody knows whether it is stored. */
  let lost: { key: string; body: WorkOrderBody; sent: OrderDraft } | undefined
  /** The lines that the back end is adding at the moment. */
  let additions = Promise.resolve()
  let failedAdditions = 0

  function change(step: Step) {
    draft = step(draft)
    show(draft)
  }

  /** For what comes from the back end. */
  function takeIn(step: Step) {
    known = step(known)
    change(step)
  }

  const changeOf =
    <Piece extends keyof OrderDraft>(piece: Piece): Change<OrderDraft[Piece]> =>
    (step) =>
      change((present) => ({ ...present, [piece]: step(present[piece]) }))

  const takeInStatus = ({ Status, UpdatedAt }: Pick<WorkOrder, 'Status' | 'UpdatedAt'>) => takeIn((present) => ({ ...present, Status, UpdatedAt }))

  function takeInLines(extended: WorkOrder) {
    const before = known
    takeIn((present) => mergeAddedLines(present, before, extended))
  }

  function takeInSaved(sent: OrderDraft, body: WorkOrderBody, stored: WorkOrder) {
    known = draftFromSave(sent, stored)
    change((present) => draftAfterSave(present, sent, body, stored))
  }

  /** Otherwise lines that it has added would be added twice. */
  async function findLost() {
    if (!lost) return
    const { key, body, sent } = lost
    const reply = await findLostReply<WorkOrder>(path, body, key)
    lost = undefined
    if (reply?.Content) takeInSaved(sent, body, reply.Content)
  }

  return {
    changeFields: (fields: Partial<OrderDraft>) => change((present) => ({ ...present, ...fields })),
    changeServices: changeOf('Services'),
    changeParts: changeOf('Parts'),
    getStatus: () => draft.Status,
    hasChanges: () => !isSame(buildOrderSaveBody(draft), buildOrderSaveBody(known)),

    /** Takes a request that adds lines to the stored order. */
    addLines(request: Promise<WorkOrder | null>) {
      const addition = request.then((extended) => {
        if (extended) takeInLines(extended)
        else failedAdditions += 1
      })
      additions = additions.then(() => addition)
    },
    /** A save that comes before them would delete them. If one fails meanwhile, it is held: its user counts on these lines. */
    async waitForLines(): Promise<Obstacle | undefined> {
      const failedBefore = failedAdditions
      await additions
      return failedAdditions > failedBefore ? { error: translate('Ошибка сервера'), status: 0 } : undefined
    },

    /** For after a refusal: a colleague may have closed the order. What was typed stays. */
    async showStoredStatus() {
      const { content: stored } = await outcomeOf(apiClient.get<WorkOrder>(path), '')
      if (stored) takeInStatus(stored)
    },

    async storeStatus(status: OrderStatus) {
      const reply = await setOrderStatus(accountId, draft, status)
      if (reply.Content) takeInStatus(reply.Content)
      return reply
    },

    /** Stores the user's changes, and the status if he has chosen another one. */
    async store(status?: OrderStatus): Promise<ApiResponse> {
      await findLost()
      return changeStored(
        () => apiClient.get<WorkOrder>(path),
        async (reading) => {
          const present = reading.Content
          if (!present) return reading
          takeInLines(present)
          const sent = draft
          const isClosed = present.Status === OrderStatus.Closed
          // Nobody has asked the user whether to open an order that a colleague has closed.
          const wanted = buildOrderSaveBody(sent, isClosed ? present.Status : (status ?? present.Status))
          const body = keepStoredChanges(wanted, buildOrderSaveBody(known), present)
          // It would refuse to be closed again.
          if (isClosed && status === OrderStatus.Closed && isSame(body, buildOrderSaveBody(draftFromOrder(present)))) return reading
          const key = randomKey()
          lost = { key, body, sent }
          const reply = await apiClient.put<WorkOrder>(path, body, key)
          if (reply.Status >= 500) return reply
          lost = undefined
          // The editor stays open if something is refused after this.
          if (reply.Content) takeInSaved(sent, body, { ...present, ...reply.Content })
          return reply
        },
      )
    },
  }
}
