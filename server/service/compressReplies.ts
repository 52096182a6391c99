import type { FastifyInstance } from 'fastify'
import type { IncomingHttpHeaders } from 'node:http'
import { promisify } from 'node:util'
import { gzip } from 'node:zlib'

/** A shorter reply travels in one packet as it is. */
const COMPRESSED_FROM = 1400

/**
 * Texts are compressed as they leave. Streams and bytes pass untouched: long records and the client's files are compressed
 * already, and documents and pictures are so by themselves.
 */
export function compressReplies(server: FastifyInstance) {
  server.addHook('onSend', async ({ headers }, reply, body) => {
    if (typeof body !== 'string' || body.length < COMPRESSED_FROM) return body
    reply.header('vary', 'accept-encoding')
    if (!takesGzip(headers)) return body
    reply.header('content-encoding', 'gzip')
    return promisify(gzip)(body)
  })
}

export const takesGzip = (headers: IncomingHttpHeaders) => /\bgzip\b(?!;q=0(\.0*)?(,|$))/.test(headers['accept-encoding'] ?? '')
