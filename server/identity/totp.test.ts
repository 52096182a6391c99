import { expect, test } from 'vitest'
import { findTotpStep, makeTotpKey, totpCodeOf } from './totp'

test('codes are those of every authenticator app', () => {
  // The key and the codes of RFC 6238, in six digits.
  const key = 'GEZDGNBVGY3TQOJQGEZDGNBVGY3TQOJQ'
  const codes = { 59: '287082', 1111111109: '081804', 1234567890: '005924', 20000000000: '353130' }
  for (const [seconds, code] of Object.entries(codes)) expect(totpCodeOf(key, Math.floor(Number(seconds) / 30))).toBe(code)
})

test('a code is good for its step and one either way', () => {
  const key = makeTotpKey()
  expect(key).toMatch(/^[A-Z2-7]{32}$/)
  const code = totpCodeOf(key, 1000)
  const accepted = [998, 999, 1000, 1001, 1002].filter((step) => findTotpStep(key, code, step * 30_000) === 1000)
  expect(accepted).toEqual([999, 1000, 1001])
})
