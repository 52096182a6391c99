import { randomBytes } from 'node:crypto'
import { Refusal } from '../core/Refusal'
import type { AccountRequest } from '../core/requests'
import { type DocumentFormat, makeFile } from './makeFile'
import type { PrintedDocument } from './printedDocument'

const contentTypes: Record<DocumentFormat, string> = {
  pdf: 'application/pdf',
  docx: 'application/vnd.openxmlformats-officedocument.wordprocessingml.document',
}

/** A document that holds pictures comes as a function: they are prepared once everything is read. */
type Description = PrintedDocument | (() => Promise<PrintedDocument>)

/** Answers requests with a document, in the given format. */
export const sendDocument = (format: DocumentFormat, describe: (request: AccountRequest) => Promise<Description>) => async (request: AccountRequest) => {
  const description = await describe(request).catch(refuseFailed)
  return async () => {
    const file = await write(format, description).catch(refuseFailed)
    return request.reply.headers({ 'content-type': contentTypes[format], 'cache-control': 'private' }).send(file)
  }
}

const write = async (format: DocumentFormat, description: Description) => makeFile(format, typeof description === 'function' ? await description() : description)

function refuseFailed(error: unknown): never {
  if (error instanceof Refusal) throw error
  const code = randomBytes(4).toString('hex')
  console.error(`A document failed (${code}):`, error)
  throw new Refusal(500, `Ошибка при формировании документа. Код для поддержки: ${code}`)
}
