import { and, eq } from 'drizzle-orm'
import { imageType } from '../core/imageType'
import { Refusal } from '../core/Refusal'
import type { AccountRequest, ApiRequest } from '../core/requests'
import { sendFile } from '../core/sendFile'
import { discardFiles, type ReceivedFile } from '../core/uploads'
import { lockAccount } from '../operator/accounts'
import { documentSettings } from '../tables/catalogues'
import { isId } from '../tables/ids'
import { findContent, LOGO, storeContent } from './documentSettings'

const LOGO_MEGABYTES = 2
export const LOGO_BYTES = LOGO_MEGABYTES * 1024 * 1024

/** Open to everybody: the page shows it as a plain picture, which sends no token. */
export async function sendLogo({ tx, params, reply }: ApiRequest) {
  const storedName = isId(params.accountId) ? await findContent(tx, params.accountId, LOGO) : undefined
  if (!storedName) throw new Refusal(404, 'Изображение отсутствует')
  return () => sendFile(reply, { storedName, name: 'logo', cacheControl: 'no-cache' })
}

export async function replaceLogo({ tx, accountId, files, afterCommit }: AccountRequest) {
  const storedName = readPicture(files)
  await lockAccount(tx, accountId)
  const former = await findContent(tx, accountId, LOGO)
  await storeContent(tx, accountId, LOGO, storedName)
  if (former) afterCommit(() => discardFiles([{ storedName: former }]))
}

export async function deleteLogo({ tx, accountId, afterCommit }: AccountRequest) {
  const [deleted] = await tx
    .delete(documentSettings)
    .where(and(eq(documentSettings.AccountId, accountId), eq(documentSettings.DocumentType, LOGO)))
    .returning({ storedName: documentSettings.Content })
  if (deleted) afterCommit(() => discardFiles([deleted]))
}

function readPicture([file]: ReceivedFile[]) {
  if (!file?.bytes) throw new Refusal(400, 'Файл не выбран')
  if (file.isTooLarge) throw new Refusal(400, `Файл больше ${LOGO_MEGABYTES} МБ`)
  if (!['image/png', 'image/jpeg', 'image/webp'].includes(imageType(file.head) ?? '')) throw new Refusal(400, 'Поддерживаются PNG, JPEG, WebP')
  return file.storedName
}
