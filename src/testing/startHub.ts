import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { vi } from 'vitest'
import { WebSocket, WebSocketServer } from 'ws'

declare const jsdom: { reconfigure: (settings: { url: string }) => void }

const negotiation = { negotiateVersion: 1, connectionToken: 'any', availableTransports: [{ transport: 'WebSockets', transferFormats: ['Text'] }] }
const frame = (message: object) => `${JSON.stringify(message)}\u001E`

/** For tests: a hub on the page's own origin, for the real client. It lets everybody in. */
export async function startHub(port = 0) {
  const tokens: (string | null)[] = []
  const sockets = new Set<WebSocket>()
  const server = createServer((_, reply) => reply.end(JSON.stringify(negotiation)))
  new WebSocketServer({ server }).on('connection', (socket, { url = '' }) => {
    tokens.push(new URL(url, 'http://hub').searchParams.get('access_token'))
    sockets.add(socket)
    socket.on('close', () => sockets.delete(socket)).once('message', () => socket.send(frame({})))
  })
  await new Promise<void>((listening) => server.listen(port, 'localhost', listening))
  const address = server.address() as AddressInfo
  emulateBrowser(`http://localhost:${address.port}`)

  function send(message: object) {
    for (const socket of sockets) socket.send(frame(message))
  }

  return {
    port: address.port,
    /** With which the connections came, in their order. */
    tokens,
    openConnections: sockets,
    send: (target: string, ...args: unknown[]) => send({ type: 1, target, arguments: args }),
    closeForGood: () => send({ type: 7 }),
    stop: () => {
      for (const socket of sockets) socket.terminate()
      return new Promise((closed) => server.close(closed))
    },
  }
}

/** The client mustn't recognise Node.js, or it wants whole addresses; and jsdom's own sockets fail under vitest. */
function emulateBrowser(url: string) {
  Object.defineProperty(process, 'release', { value: {}, configurable: true })
  vi.stubGlobal('WebSocket', WebSocket)
  jsdom.reconfigure({ url })
}
