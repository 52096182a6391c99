import type { IncomingMessage } from 'node:http'
import { finished } from 'node:stream/promises'
import { readInPieces } from '../core/readInPieces'

/**
 * Reads what is still arriving, and throws it away: browsers read no reply before they have sent everything, and proxies
 * make a 502 of it.
 */
export async function discardRest(body: IncomingMessage) {
  if (body.complete) return
  // Whoever read it so far, such as a form's reader, gets no more. It fails when the sender breaks off.
  await finished(readInPieces(body.unpipe()).resume()).catch(() => {})
}
