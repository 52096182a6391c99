import type { FastifyRequest } from 'fastify'
import { mkdir, open, opendir, rename, rm, stat } from 'node:fs/promises'
import path from 'node:path'
import { malformed, Refusal } from '../core/Refusal'
import type { ReceivedFile } from '../core/requests'
import { settings } from '../core/settings'
import { newId } from '../tables/ids'

const HEAD_BYTES = 64
const NAME_LENGTH = 500
/** Ends the name of a file that is still arriving. */
const PART = '.part'
/** An unfinished file of this age was left by a process that was killed. */
const PART_MS = 3_600_000

export function storedFilePath(storedName: string) {
  if (!settings.dataFolder) throw new Error('The data folder is not set')
  return path.join(settings.dataFolder, 'files', storedName)
}

/** Reads a form. Files are written as they arrive; of one above the limit the rest is read and thrown away. */
export async function receiveForm(request: FastifyRequest, fileBytes: number, mostFiles = 1) {
  if (!request.isMultipart()) throw malformed()
  const body: Record<string, string> = {}
  const files: ReceivedFile[] = []
  try {
    // Texts stay in the memory: more than the longest that a form brings, and of hundreds at once they would fill it.
    const limits = { fileSize: fileBytes, fieldSize: 100_000, fields: 4, files: mostFiles }
    // A backslash belongs to the name, which is no path here: files are kept under names of our own.
    for await (const part of request.parts({ preservePath: true, limits })) {
      if (part.type === 'field') body[part.fieldname] = String(part.value).replaceAll('\r\n', '\n')
      else files.push(await store(part))
    }
  } catch (error) {
    await discardFiles(files)
    if (mostFiles > 1 && (error as { code?: string }).code === 'FST_FILES_LIMIT') throw new Refusal(400, `Не больше ${mostFiles} файлов в одном сообщении`)
    // A failure of the disk names its system call; anything else is a broken form or a lost connection.
    throw (error as NodeJS.ErrnoException).syscall ? error : malformed()
  }
  return { body, files }
}

async function store(part: { file: NodeJS.ReadableStream & { truncated: boolean }; fieldname: string; filename: string }): Promise<ReceivedFile> {
  // Quotes are all that browsers encode in a file name.
  const name = part.filename.replaceAll('%22', '"')
  if (name.length > NAME_LENGTH || name.includes('\0')) throw malformed()
  const storedName = newId()
  const target = storedFilePath(storedName)
  await mkdir(path.dirname(target), { recursive: true })
  // Waits until the file is there: otherwise a failure could remove it before it is made, and it would stay for ever.
  const kept = await open(target + PART, 'wx', 0o600)
  let bytes = 0
  let head = Buffer.alloc(0)
  try {
    for await (const chunk of part.file) {
      bytes += chunk.length
      if (head.length < HEAD_BYTES) head = Buffer.concat([head, chunk as Buffer]).subarray(0, HEAD_BYTES)
      await kept.writeFile(chunk)
    }
    await rename(target + PART, target)
    // Its bytes and its name are on the disk before a record tells of them.
    await kept.sync()
  } catch (error) {
    await Promise.all([rm(target + PART, { force: true }), rm(target, { force: true })])
    throw error
  } finally {
    await kept.close()
  }
  return { field: part.fieldname, name, storedName, bytes, isTooLarge: part.file.truncated, head }
}

export async function discardFiles(files: Pick<ReceivedFile, 'storedName'>[]) {
  await Promise.all(files.map((file) => rm(storedFilePath(file.storedName), { force: true })))
}

/** Removes what a process that was killed has left of its uploads. */
export async function discardOldParts() {
  for await (const { name } of await opendir(storedFilePath(''))) {
    if (!name.endsWith(PART)) continue
    const part = storedFilePath(name)
    const writtenAt = await stat(part).then(
      ({ mtimeMs }) => mtimeMs,
      () => Infinity, // Renamed meanwhile, as it has arrived whole.
    )
    if (writtenAt < Date.now() - PART_MS) await rm(part, { force: true })
  }
}
