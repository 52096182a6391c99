import type { IncomingMessage, Server, ServerResponse } from 'node:http'
import type { Socket } from 'node:net'

/** Browsers and proxies send a request once they have read the reply to the one before. */
const MOST_REQUESTS = 10
/** So long the requests that are under way have when the service stops. */
const STOPPING_MS = 5000

/** Closes connections on which thousands of requests come while nobody reads the answers: they would fill the memory. */
export function watchConnections(server: Server) {
  const repliesOn = new WeakMap<Socket, Set<ServerResponse>>()

  server.on('connection', (socket) => {
    const replies = new Set<ServerResponse>()
    repliesOn.set(socket, replies)
    socket.once('close', () => {
      // Node.js tells it only the reply that is being sent, and not those that wait behind it.
      for (const reply of replies) if (!reply.socket) reply.destroy().emit('close')
    })
  })

  server.prependListener('request', ({ socket }: IncomingMessage, reply: ServerResponse) => {
    const replies = repliesOn.get(socket)!
    replies.add(reply)
    reply.once('close', () => replies.delete(reply))
    if (replies.size > MOST_REQUESTS) socket.destroy()
  })
}

/** Lets the requests that are under way be answered, and then closes their connections. */
export function endConnections(server: Server) {
  server.keepAliveTimeout = 1
  setTimeout(() => server.closeAllConnections(), STOPPING_MS).unref()
}
