import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { text } from 'node:stream/consumers'

export interface Question {
  method: string
  /** With the query string. */
  path: string
  authorization: string | undefined
  body: string
}

/** Objects are sent as JSON, texts as they are. */
export interface Answer {
  status?: number
  /** Where a redirect leads. */
  location?: string
  body?: unknown
}

/** Starts something that stands in for an outside service. Where `answer` gives back undefined, it stays silent. */
export async function startStandIn(answer: (question: Question) => Answer | undefined | Promise<Answer | undefined>) {
  const server = createServer(async (request, response) => {
    const { method = '', url: path = '', headers } = request
    const given = await answer({ method, path, authorization: headers.authorization, body: await text(request) })
    if (!given) return
    const { status = 200, location, body = {} } = given
    response.writeHead(status, location ? { location } : {}).end(typeof body === 'string' ? body : JSON.stringify(body))
  })
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve))
  return {
    address: `http://127.0.0.1:${(server.address() as AddressInfo).port}`,
    stop() {
      server.close()
      server.closeAllConnections()
    },
  }
}
