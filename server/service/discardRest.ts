import type { IncomingMessage } from 'node:http'
import { finished } from 'node:stream/promises'

/**
 * Reads what is still arriving, and throws it away: browsers read no reply before they have sent everything, and proxies
 * make a 502 of it. A piece at a time, because Node.js by itself stays with one body as long as more of it comes, and
 * hundreds of large ones would hold up everybody.
 */
export async function discardRest(body: IncomingMessage) {
  if (body.complete) return
  body.on('data', () => {
    body.pause()
    setImmediate(() => body.resume())
  })
  // It fails when the sender breaks off.
  await finished(body).catch(() => {})
}
