import { createHmac, randomBytes } from 'node:crypto'

/* Codes of authenticator apps: six digits from HMAC-SHA-1, a new one every 30 seconds (RFC 6238). */

const STEP_MS = 30_000
const ALPHABET = 'ABCDEFGHIJKLMNOPQRSTUVWXYZ234567'

/** 20 random bytes in Base32: what people type into the app. */
export const makeTotpKey = () => writeBase32(randomBytes(20))

/** The step to which a code belongs, now or one either way: phones' clocks differ. */
export function findTotpStep(key: string, code: string, now = Date.now()): number | undefined {
  const current = Math.floor(now / STEP_MS)
  return [current, current - 1, current + 1].find((step) => totpCodeOf(key, step) === code)
}

export function totpCodeOf(key: string, step: number): string {
  const counter = Buffer.alloc(8)
  counter.writeBigUInt64BE(BigInt(step))
  const hash = createHmac('sha1', readBase32(key)).update(counter).digest()
  const offset = hash.at(-1)! & 0xf
  const number = (hash.readUInt32BE(offset) & 0x7fffffff) % 1_000_000
  return String(number).padStart(6, '0')
}

function writeBase32(bytes: Buffer) {
  const bits = Array.from(bytes, (byte) => byte.toString(2).padStart(8, '0')).join('')
  return bits.replace(/.{5}/g, (five) => ALPHABET[parseInt(five, 2)]!)
}

function readBase32(text: string) {
  const bits = Array.from(text, (sign) => {
    const value = ALPHABET.indexOf(sign)
    if (value < 0) throw new Error('Недопустимый символ Base32')
    return value.toString(2).padStart(5, '0')
  }).join('')
  return Buffer.from(bits.match(/.{8}/g)?.map((byte) => parseInt(byte, 2)) ?? [])
}
