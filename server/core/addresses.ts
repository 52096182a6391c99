/* The addresses of visitors. For somebody who has hung up at once there may be none. */

/** The address by which limits count a visitor. With IPv6 he can use a whole network of them, so the network counts. */
export const networkOf = (ip = '') => (ip.includes(':') && !ip.includes('.') ? `${groupsOf(ip).slice(0, 4).join(':')}::/64` : ip)

/** Hides the last number of an IPv4 address, and all after the third group of an IPv6 one. */
export function maskIp(ip?: string) {
  if (!ip) return null
  return ip.includes('.') ? ip.replace(/\d+$/, '*') : `${groupsOf(ip).slice(0, 3).join(':')}:*`
}

/** The eight numbers of an IPv6 address, those that "::" leaves out included. */
function groupsOf(ip: string) {
  const [start = [], end = []] = ip.split('::').map((part) => part.split(':').filter(Boolean))
  return [...start, ...Array<string>(Math.max(0, 8 - start.length - end.length)).fill('0'), ...end]
}
