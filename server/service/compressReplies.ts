import type { FastifyInstance } from 'fastify'
import type { IncomingHttpHeaders } from 'node:http'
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
    if (!takesGzip(headers)) return body
    reply.header('content-encoding', 'gzip')
    return body instanceof JsonText ? compress(body) : promisify(gzip)(body)
  })
}

export const takesGzip = (headers: IncomingHttpHeaders) => /\bgzip\b(?!;q=0(\.0*)?(,|$))/.test(headers['accept-encoding'] ?? '')

/** The failure of one ends the other, and shows where it is read. */
export const compress = (text: JsonText) => pipeline(text, createGzip(), () => {})
