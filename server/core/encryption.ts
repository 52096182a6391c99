import { createCipheriv, createDecipheriv, randomBytes, scryptSync } from 'node:crypto'
import { Refusal } from './Refusal'
import { settings } from './settings'

/*
 * Secrets that have to be read again (keys of outside services, letters with links) are stored encrypted
 * with the installation's key, so that a copy of the database alone gives none away.
 */

const CIPHER = 'aes-256-gcm'
const NONCE_BYTES = 12
const TAG_BYTES = 16

export function encrypt(text: string): string {
  const nonce = randomBytes(NONCE_BYTES)
  const cipher = createCipheriv(CIPHER, key(), nonce)
  const encrypted = Buffer.concat([cipher.update(text, 'utf8'), cipher.final()])
  return Buffer.concat([nonce, cipher.getAuthTag(), encrypted]).toString('base64')
}

export function decrypt(stored: string): string {
  const bytes = Buffer.from(stored, 'base64')
  const decipher = createDecipheriv(CIPHER, key(), bytes.subarray(0, NONCE_BYTES), { authTagLength: TAG_BYTES })
  decipher.setAuthTag(bytes.subarray(NONCE_BYTES, NONCE_BYTES + TAG_BYTES))
  try {
    return decipher.update(bytes.subarray(NONCE_BYTES + TAG_BYTES), undefined, 'utf8') + decipher.final('utf8')
  } catch {
    throw new Refusal(500, 'Ключ шифрования DATA_KEY потерян или заменён. Верните прежний из резервной копии')
  }
}

let derived: Buffer | undefined

/** DATA_KEY may be a phrase that somebody made up, so it is stretched, once. */
function key() {
  if (!settings.dataKey) throw new Error('The key that encrypts stored secrets is not set')
  return (derived ??= scryptSync(settings.dataKey, 'stored secrets', 32))
}
