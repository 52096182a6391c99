import { useCallback, useEffect, useEffectEvent, useRef, useState } from 'react'
import type { ApiResponse } from '../../records/api'
import { useAuth } from './AuthProvider'
import { outcomeOf } from './outcomeOf'
import { apiClient, type PathTo } from './requests'
import { useReloadInDoubt } from './useDoubts'

export interface Loaded<Content> {
  /** What the path answers, never what a former one did; null until it is here. Stays while the same path is asked again. */
  data: Content | null
  /** What a former path answered, while the present one is loading and after it has failed: to be shown muted. */
  former: Content | null
  /** There is nothing to show yet. */
  loading: boolean
  /** A request is under way, maybe for what is shown already. */
  pending: boolean
  /** What to tell the user; "" while all is well. */
  error: string
  reload: () => void
  /** For what the server has just stored. Data that is still on its way is asked for again: that reply may lack the change. */
  setData: (step: (known: Content) => Content) => void
}

interface LoadOptions<Content> {
  /** Takes the place of the plain GET request. Whatever its answer depends on has to be part of the path. */
  read?: (path: string) => Promise<ApiResponse<Content>>
  /** Has the same path asked again when it changes, such as the moment at which the record was last saved. */
  version?: string
  /** What the path has answered before, shown while it is asked again. */
  known?: Content
}

/**
 * What a screen shows, loaded when it opens and again when the path changes; nothing while the path is null:
 *
 *     useLoaded<Master[]>(`${useAccountPath()}/auto-service-masters`, translate('Не удалось загрузить список'))
 *
 * A refreshed access token is no reason to load again: what the user has typed meanwhile would be lost.
 */
export function useLoaded<Content>(
  path: PathTo<Content> | null,
  fallback: string,
  { read = apiClient.get<Content>, version, known }: LoadOptions<Content> = {},
): Loaded<Content> {
  const hasToken = Boolean(useAuth().user?.AccessToken)
  const [reloads, setReloads] = useState(0)
  const [latest, setLatest] = useState<{ path: string; content: Content | null } | null>(path !== null && known ? { path, content: known } : null)
  const [answer, setAnswer] = useState({ request: '', error: '' })
  /** Counts what `setData` has done. */
  const changes = useRef(0)

  const wanted = JSON.stringify([path, version, hasToken, reloads])
  const isAnswered = answer.request === wanted
  const pending = path !== null && !isAnswered
  const data = latest?.path === path ? latest.content : null
  const reload = useCallback(() => setReloads((count) => count + 1), [])
  useReloadInDoubt(path, reload)

  const request = useEffectEvent(() => {
    // A screen that was only hidden keeps what it has.
    if (path === null || (isAnswered && !answer.error)) return null
    return outcomeOf(read(path), fallback)
  })

  useEffect(() => {
    let isLatest = true
    const changesBefore = changes.current
    void request()?.then(({ content, error }) => {
      if (!isLatest) return
      if (changes.current !== changesBefore) {
        reload()
        return
      }
      if (path !== null && !error) setLatest({ path, content })
      setAnswer({ request: wanted, error })
    })
    return () => {
      isLatest = false
    }
  }, [wanted, path, reload])

  function setData(step: (known: Content) => Content) {
    changes.current += 1
    setLatest((known) => (known?.path === path && known.content !== null ? { path, content: step(known.content) } : known))
    // There is nothing yet that could take in the change: it comes with a new reply.
    if (data === null) reload()
  }

  const loading = pending && data === null
  return { data, former: data === null && latest ? latest.content : null, loading, pending, error: isAnswered ? answer.error : '', reload, setData }
}
