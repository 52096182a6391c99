import type { HubConnection } from '@microsoft/signalr'
import { apiBaseUrl } from '../../core/requests'
import { getAccessToken } from '../../core/session'

/** Seconds before each attempt to come back after a drop. The last one repeats. */
const hubReconnectDelays = [0, 1, 2, 5, 10, 15, 30]
/** Seconds before each further attempt while the first connection fails. The last one repeats. */
const hubStartRetryDelays = [2, 5, 10, 30, 60]

const delayMs = (seconds: number[], attempt: number) => 1000 * (seconds[attempt] ?? seconds.at(-1) ?? 0)

interface HubListener {
  /** What to do on each event that the server sends, by the event's name. */
  handlers: Record<string, (...args: never[]) => void>
  /** `afterBreak`: the connection was out of reach before, and events may have been missed. */
  onStateChange: (connected: boolean, afterBreak: boolean) => void
}

/** Keeps the signed-in user connected to the hub until the returned function is called. */
export function keepHubConnection({ handlers, onStateChange }: HubListener): () => void {
  let connection: HubConnection | undefined
  let retryTimer: ReturnType<typeof setTimeout> | undefined
  let ended = false
  /** The server has closed the connection for good. */
  let isClosed = false

  function report(connected: boolean, afterBreak = false) {
    if (!ended) onStateChange(connected, afterBreak)
  }

  async function build() {
    const built = await buildConnection()
    for (const [event, handler] of Object.entries(handlers)) built.on(event, handler)
    built.onreconnecting(() => report(false))
    built.onreconnected(() => report(true, true))
    built.onclose(() => {
      isClosed = true
      report(false)
    })
    return built
  }

  async function start(failures: number) {
    try {
      connection ??= await build()
      if (ended) return
      await connection.start()
      report(true, failures > 0)
    } catch (error) {
      if (ended) return
      if (failures === 0) console.warn('SignalR connect failed:', error)
      retryTimer = setTimeout(() => void start(failures + 1), delayMs(hubStartRetryDelays, failures))
    }
  }

  /** Of a user with many tabs the server leaves the latest connected: one to which he returns is the latest again. */
  function comeBack() {
    if (!isClosed || document.hidden) return
    isClosed = false
    void start(1)
  }

  void start(0)
  document.addEventListener('visibilitychange', comeBack)
  return () => {
    ended = true
    document.removeEventListener('visibilitychange', comeBack)
    clearTimeout(retryTimer)
    void connection?.stop()
  }
}

/** The hub's client is loaded only here: the pages in front of the sign-in do without it. */
async function buildConnection(): Promise<HubConnection> {
  const { HubConnectionBuilder, LogLevel } = await import('@microsoft/signalr')
  return new HubConnectionBuilder()
    .withUrl(`${apiBaseUrl}/hub`, { accessTokenFactory: () => getAccessToken() ?? '' })
    .withAutomaticReconnect({
      nextRetryDelayInMilliseconds: ({ previousRetryCount }) => delayMs(hubReconnectDelays, previousRetryCount),
    })
    .configureLogging(LogLevel.Warning)
    .build()
}
