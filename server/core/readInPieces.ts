import type { Readable } from 'node:stream'

/**
 * Lets everybody else have a turn after each piece of what arrives, or after each long one. Node.js by itself stays with one
 * connection as long as more comes: others would wait for megabytes.
 */
export const readInPieces = (arriving: Readable, longFromBytes = 0) =>
  arriving.on('data', ({ length }: Buffer) => {
    if (length < longFromBytes) return
    arriving.pause()
    setImmediate(() => arriving.resume())
  })
