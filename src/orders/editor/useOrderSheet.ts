import { useState } from 'react'
import type { ApiResponse } from '../../../records/api'
import { useLoaded } from '../../core/useLoaded'
import { translate } from '../../i18n/translate'
import { useAccountPath } from '../../shell/useAccountPath'

interface SheetRequests<Sheet> {
  fetch: (orderPath: string, accountPath: string) => Promise<ApiResponse & { Content: Sheet }>
  save: (orderPath: string, sheet: Sheet) => Promise<ApiResponse>
  /** Told when the back end can't be reached. */
  failureText: string
  /** What the sheet shows before anybody marks anything says something, and isn't stored yet. */
  isNews?: (sheet: Sheet) => boolean
}

/** A sheet that is kept beside the order: loaded when its tab is first opened, stored when the order is. */
export function useOrderSheet<Sheet>(orderPath: string, { fetch, save, failureText, isNews }: SheetRequests<Sheet>) {
  const accountPath = useAccountPath()
  const [isWanted, setIsWanted] = useState(false)
  /** What the user has done to it, step by step. */
  const [steps, setSteps] = useState<((sheet: Sheet) => Sheet)[]>([])
  const { data, error, reload, setData } = useLoaded<Sheet>(isWanted ? orderPath : null, translate(failureText), {
    read: () => fetch(orderPath, accountPath),
  })
  const isChanged = steps.length > 0

  /** Does the same to the sheet as it is by now: a colleague may have taken the client's signature meanwhile. */
  async function store(): Promise<ApiResponse> {
    const present = await fetch(orderPath, accountPath)
    if (present.Errors?.length) return present
    const reply = await save(
      orderPath,
      steps.reduce((sheet, step) => step(sheet), present.Content),
    )
    // Done again after a later request has failed, they would undo what a colleague has done since.
    if (!reply.Errors?.length) setSteps([])
    return reply
  }

  return {
    /** Null until it is loaded. */
    data,
    error,
    /** Asks for what isn't there yet. */
    load() {
      setIsWanted(true)
      if (error) reload()
    },
    change(step: (sheet: Sheet) => Sheet) {
      setSteps((earlier) => [...earlier, step])
      setData(step)
    },
    isChanged,
    /** Null while it would only repeat what is stored. */
    store: data && (isChanged || isNews?.(data)) ? store : null,
  }
}

export type OrderSheet<Sheet> = ReturnType<typeof useOrderSheet<Sheet>>
