import { createServer, IncomingMessage, type RequestListener, type Server, type ServerResponse } from 'node:http'
import type { Socket } from 'node:net'

/** A phone that loses its network midway would otherwise hold its half of a file for ever. */
const SILENCE_MS = 120_000
/** A connection that asks for nothing is closed after so long: thousands of them would let nobody else in. */
const SILENT_START_MS = 10_000
/** Longer than proxies keep a connection for the next request. */
const IDLE_MS = 72_000
/** Browsers and proxies send a request once they have read the reply to the one before. */
const MOST_REQUESTS = 10
/** So long the requests that are under way have when the service stops. */
const STOPPING_MS = 5000

/**
 * Bodies come in pieces of some kilobytes. Each takes its time, so one that comes letter by letter would keep everybody waiting:
 * its connection is closed.
 */
class Message extends IncomingMessage {
  private pieces = 0
  private bytes = 0

  override push(piece: Buffer | null) {
    this.pieces++
    this.bytes += piece?.length ?? 0
    if (this.pieces <= 100 || this.bytes > this.pieces * 100) return super.push(piece)
    this.socket.destroy()
    return true
  }
}

/** Sees to it that no connection takes up room or memory without being used. */
export function makeHttpServer(answer: RequestListener) {
  const repliesOn = new WeakMap<Socket, Set<ServerResponse>>()
  const options = { IncomingMessage: Message, headersTimeout: SILENT_START_MS, connectionsCheckingInterval: SILENT_START_MS / 2, requestTimeout: 0, keepAliveTimeout: IDLE_MS }

  const server = createServer(options, (request, reply) => {
    const replies = repliesOn.get(request.socket)!
    // Thousands of requests would fill the memory while nobody reads the answers.
    if (replies.size === MOST_REQUESTS) return request.socket.destroy()
    replies.add(reply)
    reply.once('close', () => replies.delete(reply))
    answer(request, reply)
  })
  server.setTimeout(SILENCE_MS)
  server.on('connection', (socket) => {
    const replies = new Set<ServerResponse>()
    repliesOn.set(socket, replies)
    // Node.js tells it only the reply that is being sent, and not those that wait behind it.
    socket.once('close', () => {
      for (const reply of replies) if (!reply.socket) reply.destroy().emit('close')
    })
  })
  return server
}

/** Lets the requests that are under way be answered, and then closes their connections. */
export function endConnections(server: Server) {
  server.keepAliveTimeout = 1
  setTimeout(() => server.closeAllConnections(), STOPPING_MS).unref()
}
