import { createHash } from 'node:crypto'

/** Under which a token is stored and found: whoever reads the database can't use it. */
export const hashToken = (token: string) => createHash('sha256').update(token).digest('base64url')
