import type { FastifyRequest } from 'fastify'
import { mkdir, open, rm } from 'node:fs/promises'
import path from 'node:path'
import { Transform } from 'node:stream'
import { pipeline } from 'node:stream/promises'
import { newId } from '../tables/ids'
import { malformed } from './Refusal'
import { settings } from './settings'

/** A file of a form. Only its first bytes say what it is: names and declared types are the sender's word. */
export interface ReceivedFile {
  field: string
  /** As the user's device named it. */
  name: string
  /** The name under which it is kept. */
  storedName: string
  bytes: number
  isTooLarge: boolean
  head: Buffer
}

const HEAD_BYTES = 64
const NAME_LENGTH = 500

export function storedFilePath(storedName: string) {
  if (!settings.dataFolder) throw new Error('The data folder is not set')
  return path.join(settings.dataFolder, 'files', storedName)
}

/** Reads a form. Files are written as they arrive; of one above the limit the rest is read and thrown away. */
export async function receiveForm(request: FastifyRequest, fileBytes: number) {
  if (!request.isMultipart()) throw malformed()
  const body: Record<string, string> = {}
  const files: ReceivedFile[] = []
  try {
    for await (const part of request.parts({ limits: { fileSize: fileBytes, fieldSize: 1_000_000, fields: 20, files: 50 } })) {
      if (part.type === 'field') body[part.fieldname] = String(part.value).replaceAll('\r\n', '\n')
      else files.push(await store(part))
    }
  } catch (error) {
    await discardFiles(files)
    // A failure of the disk names its system call; anything else is a broken form or a lost connection.
    throw (error as NodeJS.ErrnoException).syscall ? error : malformed()
  }
  return { body, files }
}

async function store(part: { file: NodeJS.ReadableStream & { truncated: boolean }; fieldname: string; filename: string }): Promise<ReceivedFile> {
  if (part.filename.length > NAME_LENGTH || part.filename.includes('\0')) throw malformed()
  const storedName = newId()
  const target = storedFilePath(storedName)
  await mkdir(path.dirname(target), { recursive: true })
  // Opened first: a file that is still being made would outlive its removal.
  const kept = await open(target, 'wx', 0o600)
  let bytes = 0
  let head = Buffer.alloc(0)
  const measure = new Transform({
    transform(chunk: Buffer, _encoding, done) {
      bytes += chunk.length
      if (head.length < HEAD_BYTES) head = Buffer.concat([head, chunk]).subarray(0, HEAD_BYTES)
      done(null, chunk)
    },
  })
  try {
    await pipeline(part.file, measure, kept.createWriteStream())
  } catch (error) {
    await rm(target, { force: true })
    throw error
  }
  return { field: part.fieldname, name: part.filename, storedName, bytes, isTooLarge: part.file.truncated, head }
}

export async function discardFiles(files: Pick<ReceivedFile, 'storedName'>[]) {
  await Promise.all(files.map((file) => rm(storedFilePath(file.storedName), { force: true })))
}
