import { useEffect, useEffectEvent } from 'react'
import { onConflict, onLostReply } from './requests'

type Listener = (path: string, method?: string) => void

function useNews(listen: typeof onConflict, listener: Listener) {
  const hear = useEffectEvent(listener)
  useEffect(() => listen((path, method) => hear(path, method)), [listen])
}

/** Calls the listener after each change of which nobody knows whether it is stored, so that the screen can ask. */
export const useLostReplies = (listener: Listener) => useNews(onLostReply, listener)

/**
 * Loads a list again after such a change of one of its records, or after one that may have added a record. So it does after
 * one that was refused because of what a colleague had done before.
 */
export function useReloadInDoubt(list: string | null | undefined, reload: () => void) {
  const hear: Listener = (path, method) => {
    const [changed = ''] = path.split('?')
    const lists = [changed.match(recordInList)?.[1], method === 'POST' && changed]
    if (list && lists.includes(list.split('?', 1)[0])) reload()
  }
  useNews(onLostReply, hear)
  useNews(onConflict, hear)
}

/** "{list}/{id}" or "{list}/{id}/writeoff". Modules have numbers. */
const recordInList = /^(.+)\/(?:[\da-f]{8}(?:-[\da-f]{4}){3}-[\da-f]{12}|\d+)(?:\/[\w-]+)?$/
