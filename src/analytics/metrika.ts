import { getPlatformInfo } from '../core/platform'
import { isPublicSitePath } from '../core/telemetry'
import { loadCounter } from './loadCounter'

declare global {
  interface Window {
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
  counterId ??= loadCounter({ defer: true })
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
