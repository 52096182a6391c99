import { useEffect, useEffectEvent } from 'react'
import { onConflict, onLostReply } from './requests'

type Listener = (path: string, method?: string) => void

/**
 * Calls the listener after each change of which nobody knows whether it is stored, and after one that was refused because of
 * what a colleague had done before: things aren't as the screen shows them.
 */
export function useDoubts(listener: Listener) {
  const hear = useEffectEvent(listener)
  useEffect(() => {
    const ends = [onLostReply, onConflict].map((listen) => listen((path, method) => hear(path, method)))
    return () => ends.forEach((end) => end())
  }, [])
}

/** Loads a list again after such a change of one of its records, or after one that may have added a record. */
export const useReloadInDoubt = (list: string | null | undefined, reload: () => void) =>
  useDoubts((path, method) => {
    const [changed = ''] = path.split('?')
    const lists = [changed.match(recordInList)?.[1], method === 'POST' && changed]
    if (list && lists.includes(list.split('?', 1)[0])) reload()
  })

/** "{list}/{id}" or "{list}/{id}/writeoff". Modules have numbers. */
const recordInList = /^(.+)\/(?:[\da-f]{8}(?:-[\da-f]{4}){3}-[\da-f]{12}|\d+)(?:\/[\w-]+)?$/
