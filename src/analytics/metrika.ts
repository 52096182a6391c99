import { getPlatformInfo } from '../core/platform'
import { isPublicSitePath } from '../core/telemetry'

/** The counter's command function. Until its script has arrived, a queue stands in that the script then works off. */
interface Counter {
  (...command: unknown[]): void
  a?: unknown[][]
  /** When the queue was set up. */
  l?: number
}

declare global {
  interface Window {
    ym?: Counter
    /** Silences the counter of that number. */
    [disableFlag: `disableYaCounter${string}`]: boolean | undefined
  }
}

let counterId: number | undefined
let lastAddress: string | undefined

/**
 * Reports a guest's visit to a public page. Once somebody has signed in or left the public pages,
 * the counter stays silent until the page is loaded anew.
 */
export function updateSiteAnalytics(path: string, isAuthenticated: boolean) {
  if (getPlatformInfo().isNative) return
  if (isAuthenticated || !isPublicSitePath(path)) {
    if (counterId) window[`disableYaCounter${counterId}`] = true
    return
  }
  counterId ??= loadCounter()
  if (!counterId || window[`disableYaCounter${counterId}`] || location.href === lastAddress) return

  lastAddress = location.href
  window.ym?.(counterId, 'hit', lastAddress, { referer: document.referrer })
}

/** Tells the counter, where there is one, that a guest has done what the public pages are for. */
export function reportGoal(goal: string) {
  try {
    if (counterId) window.ym?.(counterId, 'reachGoal', goal)
  } catch (error) {
    // Whatever is wrong with the counter, the guest has got what he wanted.
    console.error(error)
  }
}

/** The server puts the counter's number and script into the page when the service has a counter. */
function loadCounter(): number | undefined {
  const { id, script: address } = document.querySelector<HTMLMetaElement>('meta[name="analytics"]')?.dataset ?? {}
  if (!id || !address) return undefined
  const counter = Number(id)

  window.ym ??= commandQueue()
  const script = document.createElement('script')
  script.async = true
  script.src = address
  document.head.append(script)
  window.ym(counter, 'init', { defer: true, clickmap: true, trackLinks: true, accurateTrackBounce: true, webvisor: false })
  return counter
}

function commandQueue(): Counter {
  const queue: Counter = (...command) => queue.a?.push(command)
  queue.a = []
  queue.l = Date.now()
  return queue
}
