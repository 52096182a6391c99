import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { text } from 'node:stream/consumers'
import { afterAll, beforeAll, beforeEach } from 'vitest'

interface Question {
  method: string
  /** With the query string. */
  path: string
  authorization: string | undefined
  body: string
}

/** Objects are sent as JSON, texts as they are. */
interface Answer {
  status?: number
  body?: unknown
}

/** Stands in for an outside service while the tests of a file run: it answers as told and notes what it was asked. */
export function useStandIn() {
  const standIn = {
    address: '',
    questions: [] as Question[],
    /** Gives back undefined to stay silent. */
    answer: (_question: Question): Answer | undefined => ({}),
  }
  const server = createServer(async (request, response) => {
    const { method = '', url: path = '', headers } = request
    const question = { method, path, authorization: headers.authorization, body: await text(request) }
    standIn.questions.push(question)
    const answer = standIn.answer(question)
    if (!answer) return
    const { status = 200, body = {} } = answer
    response.writeHead(status).end(typeof body === 'string' ? body : JSON.stringify(body))
  })
  beforeAll(async () => {
    await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve))
    standIn.address = `http://127.0.0.1:${(server.address() as AddressInfo).port}`
  })
  beforeEach(() => {
    standIn.questions = []
    standIn.answer = () => ({})
  })
  afterAll(() => {
    server.close()
    server.closeAllConnections()
  })
  return standIn
}
