import type { FastifyReply } from 'fastify'

/** Marks a reply with the version of its content, and tells whether the browser has just this one: then a 304 will do. */
export function isUnchanged(reply: FastifyReply, version: string) {
  const tag = `W/"${version}"`
  reply.header('etag', tag)
  const known = reply.request.headers['if-none-match']?.split(',').map((each) => each.trim()) ?? []
  return known.includes(tag)
}
