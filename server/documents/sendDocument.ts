import { randomBytes } from 'node:crypto'
import { Refusal } from '../core/Refusal'
import type { AccountRequest } from '../core/requests'
import { type FileContents, type FileFormat, makeFile } from './makeFile'

const contentTypes: Record<FileFormat, string> = {
  pdf: 'application/pdf',
  docx: 'application/vnd.openxmlformats-officedocument.wordprocessingml.document',
  xlsx: 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet',
}

/** A document that holds pictures comes as a function: they are prepared once everything is read. */
type Description<Content> = Content | (() => Promise<Content>)

/** Answers requests with a document, in the given format. */
export const sendDocument =
  <Format extends FileFormat>(format: Format, describe: (request: AccountRequest) => Promise<Description<FileContents[Format]>>) =>
  async (request: AccountRequest) => {
    const description = await describe(request).catch(refuseFailed)
    return async () => {
      const file = await write(request.accountId, format, description).catch(refuseFailed)
      return request.reply.headers({ 'content-type': contentTypes[format], 'cache-control': 'private' }).send(file)
    }
  }

const write = async <Format extends FileFormat>(shop: string, format: Format, description: Description<FileContents[Format]>) =>
  makeFile(shop, format, typeof description === 'function' ? await description() : description)

function refuseFailed(error: unknown): never {
  if (error instanceof Refusal) throw error
  const code = randomBytes(4).toString('hex')
  console.error(`A document failed (${code}):`, error)
  throw new Refusal(500, `Ошибка при формировании документа. Код для поддержки: ${code}`)
}
