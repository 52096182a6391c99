import type { FastifyInstance } from 'fastify'
import { pipeline } from 'node:stream'
import { promisify } from 'node:util'
import { createGzip, gzip } from 'node:zlib'
import { JsonText } from './JsonText'

/** A shorter reply travels in one packet as it is. */
const COMPRESSED_FROM = 1400

/**
 * Texts are compressed as they leave. Other streams and bytes pass untouched: the client's files were compressed when it was
 * built, and documents and pictures are so by themselves.
 */
export function compressReplies(server: FastifyInstance) {
  server.addHook('onSend', async ({ headers }, reply, body) => {
    const isLongText = body instanceof JsonText || (typeof body === 'string' && body.length >= COMPRESSED_FROM)
    if (!isLongText) return body
    reply.header('vary', 'accept-encoding')
    if (!/\bgzip\b(?!;q=0(\.0*)?(,|$))/.test(headers['accept-encoding'] ?? '')) return body
    reply.header('content-encoding', 'gzip')
    // The failure of one ends the other, and shows in the reply.
    return body instanceof JsonText ? pipeline(body, createGzip(), () => {}) : promisify(gzip)(body)
  })
}
