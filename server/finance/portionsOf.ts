const ORDERS_IN_PORTION = 500

/**
 * The orders of a report, a few hundred at a time. A year has tens of thousands of lines: read and reckoned in one go, they
 * would hold up all other requests.
 */
export function* portionsOf(orderIds: string[]) {
  for (let at = 0; at < orderIds.length; at += ORDERS_IN_PORTION) yield orderIds.slice(at, at + ORDERS_IN_PORTION)
}
