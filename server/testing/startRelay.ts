import { connect, createServer, type AddressInfo } from 'node:net'

/**
 * Stands between a browser and the service as a bad line does. Where `loses` says so of a request ("POST /api/…"), it breaks
 * the connection in place of the reply: the service has done what it was asked, and the browser doesn't know.
 */
export async function startRelay(serviceAddress: string) {
  const service = new URL(serviceAddress)
  const relay = { address: '', loses: (_request: string) => false, stop: () => {} }
  const server = createServer((browser) => {
    const line = connect(Number(service.port), service.hostname)
    let isLost = false
    browser.on('data', (bytes) => {
      // A body may come in pieces of its own.
      const [request] = bytes.toString('latin1').match(/^[A-Z]+ \S+(?= HTTP\/1.1\r\n)/) ?? []
      if (request) isLost = relay.loses(request)
      line.write(bytes)
    })
    line.on('data', (bytes) => (isLost ? browser.destroy() : browser.write(bytes)))
    browser.on('close', () => line.destroy()).on('error', () => {})
    line.on('close', () => browser.end()).on('error', () => {})
  })
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve))
  relay.address = `http://127.0.0.1:${(server.address() as AddressInfo).port}`
  relay.stop = () => void server.close()
  return relay
}
