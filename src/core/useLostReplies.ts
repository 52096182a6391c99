import { useEffect, useEffectEvent } from 'react'
import { onLostReply } from './requests'

/** Calls the listener after each change of which nobody knows whether it is stored, so that the screen can ask. */
export function useLostReplies(listener: (path: string, method?: string) => void) {
  const hear = useEffectEvent(listener)
  useEffect(() => onLostReply((path, method) => hear(path, method)), [])
}

/** Loads a list again after such a change of one of its records, or after one that may have added a record. */
export function useReloadAfterLostReply(list: string | null | undefined, reload: () => void) {
  useLostReplies((path, method) => {
    const [changed = ''] = path.split('?')
    const lists = [changed.match(recordInList)?.[1], method === 'POST' && changed]
    if (list && lists.includes(list.split('?', 1)[0])) reload()
  })
}

/** "{list}/{id}" or "{list}/{id}/writeoff" */
const recordInList = /^(.+)\/[\da-f]{8}(?:-[\da-f]{4}){3}-[\da-f]{12}(?:\/[\w-]+)?$/
