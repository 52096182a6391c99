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
  }
}

/**
 * Starts the visitor counter, whose number and script the server puts into the page when the service has one.
 * With `defer` it counts no page by itself.
 */
export function loadCounter(options: { defer?: true } = {}): number | undefined {
  const { id, script: address } = document.querySelector<HTMLMetaElement>('meta[name="analytics"]')?.dataset ?? {}
  if (!id || !address) return undefined
  const counter = Number(id)

  window.ym ??= commandQueue()
  if (![...document.scripts].some((script) => script.getAttribute('src') === address)) {
    const script = document.createElement('script')
    script.async = true
    script.src = address
    document.head.prepend(script)
  }
  window.ym(counter, 'init', { ...options, clickmap: true, trackLinks: true, accurateTrackBounce: true, webvisor: false })
  return counter
}

function commandQueue(): Counter {
  const queue: Counter = (...command) => queue.a?.push(command)
  queue.a = []
  queue.l = Date.now()
  return queue
}
