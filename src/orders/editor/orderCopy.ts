import type { ApiResponse } from '../../../records/api'
import { OrderStatus, type WorkOrder, type WorkOrderBody } from '../../../records/orders'
import { setOrderStatus } from '../../core/api'
import { isSame } from '../../core/mergeChanges'
import { outcomeOf } from '../../core/outcomeOf'
import { apiClient, changeStored } from '../../core/requests'
import { buildOrderSaveBody, type Change, draftAfterSave, draftFromOrder, keepStoredChanges, mergeAddedLines, type OrderDraft } from './orderDraft'

type Step = (present: OrderDraft) => OrderDraft

interface OrderCopyOptions {
  accountId: string
  /** The order's address at the back end. */
  path: string
  /** Draws the screen anew, maybe a moment later. */
  show: (draft: OrderDraft) => void
}

export type OrderCopy = ReturnType<typeof copyOrder>

/** The unsaved copy of an order, and the requests that store it. It goes on when its screen has been left. */
export function copyOrder(loaded: OrderDraft, { accountId, path, show }: OrderCopyOptions) {
  /** With all that has been typed. */
  let draft = loaded
  /** Without what the user has changed. */
  let known = loaded
  /** What was sent and not answered: nobody knows how much of it is stored. */
  let unanswered: WorkOrderBody[] = []
  /** The lines that the back end is adding at the moment. */
  let additions = Promise.resolve()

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
      })
      additions = additions.then(() => addition)
    },
    /** A save that comes before them would delete them. */
    waitForLines: () => additions,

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
    store(status?: OrderStatus): Promise<ApiResponse> {
      const formerTries = unanswered
      return changeStored(
        () => apiClient.get<WorkOrder>(path),
        async (reading) => {
          const present = reading.Content
          if (!present) return reading
          // Lines that the editor doesn't know are others', unless an earlier try has added them: then mergeChanges finds out.
          if (!formerTries.length) takeInLines(present)
          const sent = draft
          const isClosed = present.Status === OrderStatus.Closed
          // Nobody has asked the user whether to open an order that a colleague has closed.
          const body = buildOrderSaveBody(sent, isClosed ? present.Status : (status ?? present.Status))
          const merged = keepStoredChanges(body, [buildOrderSaveBody(known), ...formerTries], present)
          const stored = buildOrderSaveBody(draftFromOrder(present))
          // An earlier try has closed it, or a colleague: it would refuse to be closed again.
          if (isClosed && status === OrderStatus.Closed && isSame(merged, stored)) {
            takeIn(() => draftAfterSave(sent, present))
            return reading
          }
          unanswered = [...formerTries, body]
          const reply = await apiClient.put<WorkOrder>(path, merged)
          if (reply.Status < 500) unanswered = formerTries
          if (!reply.Content) return reply
          unanswered = []
          // The editor stays open if something is refused after this.
          takeIn(() => draftAfterSave(sent, { ...present, ...reply.Content }))
          return reply
        },
      )
    },
  }
}
