/*
 * Lists, adds, deletes and sends the photos of an order. Every handler first finds the order
 * within the account, and a single photo is then looked up within that order, so an id from
 * elsewhere leads to a 404. The upload has already been received when addPhoto runs: it checks
 * what was received and records the stored name in a row. That name later leads sendPhoto to the
 * file and deletePhoto to its removal.
 */
import { and, eq } from 'drizzle-orm'
import { type OrderPhoto, PhotoKind, photoKindNames } from '../../records/orders'
import type { Queries } from '../core/database'
import { readList } from '../core/lists'
import { Refusal } from '../core/Refusal'
import type { AccountRequest, ReceivedFile } from '../core/requests'
import { imageType } from '../files/imageType'
import { sendFile } from '../files/sendFile'
import { discardFiles } from '../files/uploads'
import { isId } from '../tables/ids'
import { photos } from '../tables/orders'
import { findOrder, findOrderForChange, type OrderRow } from './findOrder'

const PHOTO_MEGABYTES = 20
export const PHOTO_BYTES = PHOTO_MEGABYTES * 1024 * 1024

/**
 * What the client gets to see of a photo; the stored name stays on the server.
 */
const photoFields = { Id: photos.Id, OriginalFileName: photos.OriginalFileName }

export async function listPhotos({ tx, accountId, params, query }: AccountRequest): Promise<OrderPhoto[]> {
  const order = await findOrder(tx, accountId, params.orderId)
  const kind = readKind(query.kind)
  // `and` skips an undefined condition, so without a kind the photos of every kind are listed.
  const isWanted = and(eq(photos.OrderId, order.Id), kind === undefined ? undefined : eq(photos.Kind, kind))
  return readList(tx.select(photoFields).from(photos).where(isWanted).orderBy(photos.CreatedAt, photos.Id))
}

export async function addPhoto({ tx, accountId, params, query, files }: AccountRequest) {
  const order = await findOrderForChange(tx, accountId, params.orderId)
  const Kind = readKind(query.kind) ?? PhotoKind.Other
  const picture = readPicture(files)
  // One row is inserted, so one comes back, which is why the result is taken as present below.
  const [photo] = await tx
    .insert(photos)
    .values({ ...picture, OrderId: order.Id, Kind })
    .returning(photoFields)
  return photo!
}

export async function deletePhoto({ tx, accountId, params, afterCommit }: AccountRequest) {
  const order = await findOrderForChange(tx, accountId, params.orderId)
  const photo = await findPhoto(tx, order, params.photoId)
  await tx.delete(photos).where(eq(photos.Id, photo.Id))
  // Waits for the commit: if the transaction were rolled back after the file had gone, the row
  // would remain and point to nothing.
  afterCommit(() => discardFiles([{ storedName: photo.StoredName }]))
}

/** As it was taken: screens scale it down themselves. */
export async function sendPhoto({ tx, accountId, params, reply }: AccountRequest) {
  const order = await findOrder(tx, accountId, params.orderId)
  const photo = await findPhoto(tx, order, params.photoId)
  return () => sendFile(reply, { storedName: photo.StoredName, name: photo.OriginalFileName })
}

function readKind(name: string | undefined) {
  if (name === undefined) return undefined
  // The match is exact, so `Defect` is refused where `defect` is known.
  const kind = Object.values(PhotoKind).find((each) => photoKindNames[each] === name)
  if (kind === undefined) throw new Refusal(400, 'Неизвестный kind')
  return kind
}

const photoTypes = ['image/jpeg', 'image/png', 'image/webp', 'image/heic', 'image/heif']

/**
 * Looks at the first file and refuses at the first rule it breaks. Emptiness is checked before the
 * type, so an empty file gets its own message.
 */
function readPicture([file]: ReceivedFile[]) {
  if (!file) throw new Refusal(400, 'Файл обязателен')
  if (!file.bytes) throw new Refusal(400, 'Пустой файл')
  if (file.isTooLarge) throw new Refusal(400, `Файл превышает ${PHOTO_MEGABYTES} МБ`)
  // The type is judged by the first bytes, not by the name or the type the client declares. An
  // unrecognised head becomes an empty string, which is not in the list.
  if (!photoTypes.includes(imageType(file.head) ?? '')) throw new Refusal(400, 'Поддерживаются только JPEG, PNG, WebP и HEIC')
  return { OriginalFileName: file.name, StoredName: file.storedName }
}

async function findPhoto(tx: Queries, order: OrderRow, photoId: string | undefined) {
  // A malformed id skips the query and ends in the same 404 as an unknown one.
  const [photo] = isId(photoId) ? await tx.select().from(photos).where(and(eq(photos.Id, photoId), eq(photos.OrderId, order.Id))) : []
  if (!photo) throw new Refusal(404, 'Фото не найдено')
  return photo
}
