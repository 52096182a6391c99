import { randomBytes } from 'node:crypto'
import { Refusal } from '../core/Refusal'
import type { AccountRequest } from '../core/requests'
import { type DocumentFormat, makeFile } from './makeFile'
import type { PrintedDocument } from './printedDocument'

const contentTypes: Record<DocumentFormat, string> = {
  pdf: 'application/pdf',
  docx: 'application/vnd.openxmlformats-officedocument.wordprocessingml.document',
}

/** Answers requests with a document, in the given format. */
export const sendDocument = (format: DocumentFormat, describe: (request: AccountRequest) => Promise<PrintedDocument>) => async (request: AccountRequest) => {
  try {
    const file = await makeFile(format, await describe(request))
    return request.reply.headers({ 'content-type': contentTypes[format], 'cache-control': 'private' }).send(file)
  } catch (error) {
    if (error instanceof Refusal) throw error
    const code = randomBytes(4).toString('hex')
    console.error(`A document failed (${code}):`, error)
    throw new Refusal(500, `Ошибка при формировании документа. Код для поддержки: ${code}`)
  }
}
