import { expect, test } from 'vitest'
import { maskIp, networkOf } from './addresses'

test.each([
  ['203.0.113.27', '203.0.113.*', '203.0.113.27'],
  ['2001:db8:1:2:3:4:5:6', '2001:db8:1:*', '2001:db8:1:2::/64'],
  ['2001:db8::5', '2001:db8:0:*', '2001:db8:0:0::/64'],
  ['2001::5:6:7:8', '2001:0:0:*', '2001:0:0:0::/64'],
  ['::1', '0:0:0:*', '0:0:0:0::/64'],
  ['::ffff:203.0.113.27', '::ffff:203.0.113.*', '::ffff:203.0.113.27'],
  [undefined, null, ''],
])('the address %s is kept as %s and counted as %s', (ip, masked, network) => {
  expect([maskIp(ip), networkOf(ip)]).toEqual([masked, network])
})
