import type { FastifyInstance } from 'fastify'
import { createHash } from 'node:crypto'
import { readFileSync } from 'node:fs'
import { settings } from '../../core/settings'
import { isUnchanged } from '../../files/isUnchanged'

/** Serves the script that shops put on their own websites, with the addresses of this deployment. */
export function serveWidget(server: FastifyInstance) {
  const { publicOrigin, mirrorOrigins } = settings
  const addresses = [publicOrigin, [publicOrigin.replace('://', '://www.'), ...mirrorOrigins]].map((each) => JSON.stringify(each))
  const source = readFileSync(new URL('widget.js', import.meta.url), 'utf8')
  // Wrapped into a function, so that it leaves nothing global on the shop's page.
  const script = `(() => {\n${source}bookingWidget(${addresses.join(', ')})\n})()\n`
  const version = createHash('sha256').update(script).digest('base64url')

  server.get('/widget/booking.js', { exposeHeadRoute: true }, (_request, reply) => {
    reply.type('text/javascript; charset=utf-8').header('cache-control', 'no-cache')
    return isUnchanged(reply, version) ? reply.status(304).send() : reply.send(script)
  })
}
