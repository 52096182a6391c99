import { useCallback, useEffect, useEffectEvent, useMemo, useRef, useState } from 'react'
import type { ApiResponse } from '../../../records/api'
import { OrderStatus, type WorkOrder, type WorkOrderBody } from '../../../records/orders'
import { outcomeOf } from '../../core/outcomeOf'
import { apiClient, onConflict } from '../../core/requests'
import { translate } from '../../i18n/translate'
import { useNav } from '../../shell/NavigationProvider'
import { confirmStatusChange, setOrderStatus } from '../orderStatus'
import { diagnosticRequests } from './diagnostics/diagnosticRequests'
import { inspectionRequests } from './inspection/inspectionRequests'
import {
  buildOrderSaveBody,
  type Change,
  draftAfterSave,
  draftFromOrder,
  hasUnsavedChanges,
  keepStoredChanges,
  mergeAddedLines,
  type OrderDraft,
} from './orderDraft'
import { useOrderSheet } from './useOrderSheet'
import { useFaultyFields } from './useFaultyFields'

/** The unsaved copy of an order and its ways back to the server, where the order has this path. */
export function useOrderEditor(order: WorkOrder, path: string) {
  const { goToList } = useNav()
  const { draft, latestDraft, knownDraft, changeDraft, takeIn } = useOrderDraft(order)
  const inspection = useOrderSheet(path, inspectionRequests)
  const diagnostics = useOrderSheet(path, diagnosticRequests)
  const [saving, setSaving] = useState(false)
  /** How many requests are adding lines to the stored order. */
  const [additions, setAdditions] = useState(0)
  const [changingStatus, setChangingStatus] = useState(false)
  const [error, setError] = useState('')
  /** What saves have sent since the last success: nobody knows how much of it is stored. */
  const triedBodies = useRef<WorkOrderBody[]>([])
  const isOpen = useRef(false)
  const showFaultyField = useFaultyFields()

  useEffect(() => {
    isOpen.current = true
    return () => {
      isOpen.current = false
    }
  }, [])

  // A colleague may have closed the order meanwhile. What was typed here stays.
  const showStoredStatus = useEffectEvent(async () => {
    const { content: stored } = await outcomeOf(apiClient.get<WorkOrder>(path), '')
    if (stored) takeInStatus(stored)
  })
  useEffect(() => onConflict((refusedPath) => refusedPath.startsWith(path) && void showStoredStatus()), [path])

  const changes = useMemo(() => {
    const changeOf =
      <Piece extends keyof OrderDraft>(piece: Piece): Change<OrderDraft[Piece]> =>
      (step) =>
        changeDraft((present) => ({ ...present, [piece]: step(present[piece]) }))
    return {
      changeFields: (fields: Partial<OrderDraft>) => changeDraft((present) => ({ ...present, ...fields })),
      changeServices: changeOf('Services'),
      changeParts: changeOf('Parts'),
      async addLines(request: Promise<WorkOrder | null>) {
        setAdditions((count) => count + 1)
        const extended = await request
        const known = knownDraft.current
        if (extended) takeIn((present) => mergeAddedLines(present, known, extended))
        setAdditions((count) => count - 1)
      },
    }
  }, [changeDraft, knownDraft, takeIn])

  /** Stores the whole order with its sheets, and leaves the editor. */
  async function save(status = draft.Status) {
    if (showFaultyField()) return
    setSaving(true)
    setError('')
    const failure = await sendInTurn(requestsOfSave(status))
    setSaving(false)
    setError(failure)
    // On a slow line the user may be somewhere else by now.
    if (!failure && isOpen.current) goToList('orders')
  }

  /** A new status takes only those sheets along that somebody has changed. */
  function requestsOfSave(status: OrderStatus) {
    const keepsStatus = status === draft.Status
    const storeSheets = [inspection, diagnostics].flatMap(({ isChanged, store }) => (store && (isChanged || keepsStatus) ? [store] : []))
    const store = () => storeOrder(status)
    // Closed, the order would refuse its sheets, and a save too if a colleague has closed it since the editor was opened.
    if (draft.Status === OrderStatus.Closed) return [() => storeStatus(status), store, ...storeSheets]
    return keepsStatus ? [store, ...storeSheets] : [...storeSheets, store]
  }

  async function storeOrder(status: OrderStatus): Promise<ApiResponse> {
    const reading = await apiClient.get<WorkOrder>(path)
    const present = reading.Content
    if (!present) return reading
    const sent = latestDraft.current
    const body = buildOrderSaveBody(sent, status === draft.Status ? present.Status : status)
    const known = [buildOrderSaveBody(knownDraft.current), ...triedBodies.current]
    triedBodies.current.push(body)
    const reply = await apiClient.put<WorkOrder>(path, keepStoredChanges(body, known, present))
    if (!reply.Content) return reply
    triedBodies.current = []
    // A sheet that is refused next keeps the editor open.
    takeIn(() => draftAfterSave(sent, { ...present, ...reply.Content }))
    return reply
  }

  async function storeStatus(status: OrderStatus) {
    const reply = await setOrderStatus(path, latestDraft.current, status)
    if (reply.Content) takeInStatus(reply.Content)
    return reply
  }

  const takeInStatus = ({ Status, UpdatedAt }: Pick<WorkOrder, 'Status' | 'UpdatedAt'>) =>
    takeIn((present) => ({ ...present, Status, UpdatedAt }))

  /** Stores the status alone. The editor stays open, with all that is unsaved. */
  async function changeStatus(status: OrderStatus) {
    setChangingStatus(true)
    setError('')
    const { content: stored, error: failure } = await outcomeOf(storeStatus(status), translate('Ошибка сервера'))
    setChangingStatus(false)
    if (!stored) setError(failure || translate('Ошибка сервера'))
  }

  function chooseStatus(status: OrderStatus) {
    if (!confirmStatusChange(draft.Status, status)) return
    // Once closed, the order would refuse them.
    const isUnsaved = inspection.isChanged || diagnostics.isChanged || hasUnsavedChanges(latestDraft.current, knownDraft.current)
    const takesChangesAlong = status === OrderStatus.Closed && isUnsaved
    void (takesChangesAlong ? save(status) : changeStatus(status))
  }

  function saveWithStatus(status: OrderStatus) {
    if (confirmStatusChange(draft.Status, status)) void save(status)
  }

  return {
    path,
    draft,
    ...changes,
    inspection,
    diagnostics,
    saving,
    /** Sent before they are here, the order would come without the new lines, and lose them. */
    awaitsLines: additions > 0,
    changingStatus,
    error,
    save: () => save(),
    saveWithStatus,
    chooseStatus,
  }
}

function useOrderDraft(order: WorkOrder) {
  const [draft, showDraft] = useState(() => draftFromOrder(order))
  /** With all that has been typed, which the screen may show a moment later. */
  const latestDraft = useRef(draft)
  /** Without what the user has changed. */
  const knownDraft = useRef(draft)

  const changeDraft = useCallback((step: (present: OrderDraft) => OrderDraft) => {
    latestDraft.current = step(latestDraft.current)
    showDraft(latestDraft.current)
  }, [])

  /** For what comes from the server. */
  const takeIn = useCallback(
    (step: (present: OrderDraft) => OrderDraft) => {
      knownDraft.current = step(knownDraft.current)
      changeDraft(step)
    },
    [changeDraft],
  )

  return { draft, latestDraft, knownDraft, changeDraft, takeIn }
}

/** Returns what to tell the user about the first request that fails, which is also the last. */
async function sendInTurn(requests: (() => Promise<ApiResponse>)[]): Promise<string> {
  for (const send of requests) {
    const { error } = await outcomeOf(send(), translate('Ошибка сервера'))
    if (error) return error
  }
  return ''
}

export type OrderEditor = ReturnType<typeof useOrderEditor>
