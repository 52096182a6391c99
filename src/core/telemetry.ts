import { useEffect } from 'react'
import { telemetryIdPattern, type UsageEvent, type UsageEventType, usageEventTypes } from '../../records/identity'
import { isDocsPath, sitePagePaths, splitLanguagePrefix, withoutTrailingSlashes } from '../i18n/languages'
import { getAccessToken, getCurrentUser, isImpersonating, onSessionChange } from './session'

const FLUSH_SIZE = 25
const BATCH_SIZE = 100
const QUEUE_SIZE = 500
const FLUSH_INTERVAL_MS = 15_000
const REPEAT_WINDOW_MS = 1000

let queue: UsageEvent[] = []
/** Whose events are queued: they are never sent under another name. */
let queueOwner: string | undefined
let lastAccepted = { key: '', time: 0 }
let flushTimer: number | undefined
let isSending = false
let isInstalled = false

/** From now on elements with `data-telemetry-id` report their clicks; `data-telemetry-type` and `data-telemetry-label` refine them. */
export function installTelemetry() {
  if (isInstalled) return
  isInstalled = true
  // Before the page's own handlers, which may change the address or remove the element.
  document.addEventListener('click', trackClick, { capture: true })
  document.addEventListener('visibilitychange', () => {
    if (document.visibilityState === 'hidden') void flushTelemetry()
  })
  window.addEventListener('pagehide', () => void flushTelemetry())
  onSessionChange(dropForeignEvents)
}

function trackClick({ target }: MouseEvent) {
  const marked = target instanceof Element ? target.closest<HTMLElement>('[data-telemetry-id]') : null
  const { telemetryId, telemetryType, telemetryLabel } = marked?.dataset ?? {}
  if (!telemetryId) return
  const type = usageEventTypes.find((known) => known === telemetryType) ?? 'click'
  trackEvent(type, location.pathname, { component: telemetryId, label: telemetryLabel })
}

/** Reports that a dialog or an editor was opened. */
export function useTrackOpen(type: 'form_open' | 'editor_open', component: string, enabled = true) {
  useEffect(() => {
    if (enabled) trackEvent(type, location.pathname, { component })
  }, [type, component, enabled])
}

/** Queues what a shop's user did; whatever guests and the service's operators do is left out. */
export function trackEvent(type: UsageEventType, path: string, { component = '', label = '' } = {}) {
  const user = telemetryUserId()
  if (!user || !isTracked(path)) return

  const event = {
    EventType: type,
    Path: normalizeTelemetryPath(path),
    Component: telemetryIdPattern.test(component) ? component : undefined,
  }
  if (isRepeated(`${event.EventType}|${event.Path}|${event.Component ?? ''}`)) return

  dropForeignEvents()
  queueOwner = user
  queue.push({ ...event, Label: label.trim().slice(0, 200) || undefined, OccurredAt: new Date().toISOString() })
  if (queue.length > QUEUE_SIZE) queue.shift()

  flushTimer ??= window.setInterval(() => void flushTelemetry(), FLUSH_INTERVAL_MS)
  if (queue.length >= FLUSH_SIZE) void flushTelemetry()
}

/** Sends the next batch, once: what doesn't arrive is lost, and nobody waits for it. */
export async function flushTelemetry() {
  dropForeignEvents()
  const token = getAccessToken()
  if (queue.length === 0 || isSending || !token) return

  const body = JSON.stringify({ Events: queue.splice(0, BATCH_SIZE) })
  isSending = true
  try {
    await fetch('/api/usage-events/batch', {
      method: 'POST',
      headers: { 'Content-Type': 'application/json', Authorization: `Bearer ${token}` },
      body,
      keepalive: true,
    })
  } catch {
    // Usage figures may have gaps; the user has no part in them.
  }
  isSending = false
  if (queue.length >= FLUSH_SIZE) void flushTelemetry()
}

function dropForeignEvents() {
  if (telemetryUserId() === queueOwner) return
  queue = []
  queueOwner = undefined
}

function telemetryUserId(): string | undefined {
  const user = getCurrentUser()
  const isShopUser = user?.AccountId && user.Role !== 'SuperAdmin' && !isImpersonating()
  return isShopUser ? user.UserId : undefined
}

/** Double clicks, and effects that run twice. */
function isRepeated(key: string): boolean {
  const time = performance.now()
  if (key === lastAccepted.key && time - lastAccepted.time < REPEAT_WINDOW_MS) return true
  lastAccepted = { key, time }
  return false
}

const signInPaths = ['/login', '/register', '/confirm-email', '/forgot-password', '/reset-password']

/** "/" is the landing page for guests only: here it is the home page. */
function isTracked(path: string): boolean {
  const isSignInPath = signInPaths.some((signInPath) => path === signInPath || path.startsWith(`${signInPath}/`))
  return path !== '' && !isSignInPath && (path === '/' || !isPublicSitePath(path))
}

/** The pages that everybody may open, in any language. */
export function isPublicSitePath(path: string): boolean {
  const page = splitLanguagePrefix(withoutTrailingSlashes(path)).path
  return sitePagePaths.includes(page) || page === '/landing' || page === '/register' || isDocsPath(page)
}

/** One path for all records of a screen: /accounts/{id}/orders/{id}/edit. */
export function normalizeTelemetryPath(path: string): string {
  const [address] = path.split(/[?#]/, 1)
  const isId = /^(?:\d+|[\da-f]{8}-[\da-f]{4}-[\da-f]{4}-[\da-f]{4}-[\da-f]{12})$/i
  const segments = (address || '/').split('/').map((segment) => (isId.test(segment) ? '{id}' : segment))
  return segments.join('/').slice(0, 512)
}
