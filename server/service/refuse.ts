import type { FastifyReply, FastifyRequest } from 'fastify'
import { isNumberTooLarge } from '../core/database'
import { logFailure } from '../core/logFailure'
import { malformed, Refusal } from '../core/Refusal'
import { discardRest } from './discardRest'

/** Turns whatever ends a request early into its reply. */
export async function refuse(error: unknown, request: FastifyRequest, reply: FastifyReply) {
  const refusal = asRefusal(error, request, reply)
  await discardRest(request.raw)
  return reply
    .status(refusal.status)
    .header('cache-control', 'no-store')
    // Fastify would close the connection after a body that is too large.
    .removeHeader('connection')
    // Set for a reply that then couldn't be written.
    .removeHeader('content-encoding')
    .type('application/json; charset=utf-8')
    .send({ Status: refusal.status, Errors: refusal.texts, Content: refusal.content, TotalCount: null })
}

/** An error that is no refusal comes from Fastify, for an unreadable or too large request, or is a fault of ours. */
function asRefusal(error: unknown, request: FastifyRequest, reply: FastifyReply): Refusal {
  if (error instanceof Refusal) return error
  const status = (error as { statusCode?: number }).statusCode
  if (status && status >= 400 && status < 500) return malformed(status === 413 ? 413 : 400)
  // The browser has hung up, and so ended the query or broken off the reply: no fault, and nobody reads the refusal.
  const { code: kind } = error as { code?: string }
  if (reply.raw.destroyed && (request.method === 'GET' || kind === 'ERR_STREAM_PREMATURE_CLOSE')) return malformed()
  if (isNumberTooLarge(error)) return malformed()
  logFailure(`${request.method} ${request.routeOptions.url ?? request.url.split('?', 1)[0]} failed`, error)
  return new Refusal(500, 'Ошибка сервера. Попробуйте ещё раз.')
}
