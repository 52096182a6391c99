import { connect } from 'node:net'
import { parentPort, workerData } from 'node:worker_threads'

/*
 * Sends one request again and again, over several connections, from a thread of its own. It speaks to the bare
 * socket: an HTTP client needs as much time as the server that is measured.
 */

/** @type {{ port: number, request: string, connections: number, isRefused?: boolean, isLong?: boolean }} */
const { port, request, connections, isRefused, isLong } = workerData
const sockets = Array.from({ length: connections }, () => connect(port, '127.0.0.1'))
let unanswered = 0

for (const socket of sockets) {
  // Most replies are so small that each arrives in one piece. Of a long one the end of its connection tells.
  socket.once('data', (reply) => {
    if (reply.includes(' 200 OK') === Boolean(isRefused)) throw new Error(reply.toString())
  })
  // Some are cut off, and close next.
  socket.on('error', () => {})
  socket.on(isLong ? 'close' : 'data', () => {
    unanswered--
    if (unanswered >= connections) socket.write(request)
    if (unanswered === 0) parentPort?.postMessage('done')
  })
}

parentPort?.on('message', (/** @type {number} */ requests) => {
  unanswered = requests
  for (const socket of sockets) socket.write(request)
})
