import { mkdir, writeFile } from 'node:fs/promises'
import path from 'node:path'
import { storedFilePath } from '../../files/uploads'
import { newId } from '../../tables/ids'

/** Puts a file among the uploads, and returns the name that it has there. */
export async function storeFile(content: Buffer) {
  const storedName = newId()
  await mkdir(path.dirname(storedFilePath(storedName)), { recursive: true })
  await writeFile(storedFilePath(storedName), content, { mode: 0o600 })
  return storedName
}
