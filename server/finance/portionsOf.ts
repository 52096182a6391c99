const ORDERS_IN_PORTION = 500

/**
 * The orders of a report, a few hundred at a time. A year has tens of thousands of lines: read and reckoned in one go, they
 * would hold up all other requests.
 */
export function* portionsOf<Order>(orders: Order[]) {
  for (let at = 0; at < orders.length; at += ORDERS_IN_PORTION) yield orders.slice(at, at + ORDERS_IN_PORTION)
}
