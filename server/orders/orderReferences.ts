import { eq } from 'drizzle-orm'
import type { Queries } from '../core/database'
import { findAllOwn, findOwn } from '../core/ownRecords'
import { Refusal } from '../core/Refusal'
import { posts } from '../tables/catalogues'
import { clients, vehicles } from '../tables/clients'
import { masters } from '../tables/finance'
import { isId } from '../tables/ids'

/* The records that an order's body names. Nobody can delete them until the change is stored. */

interface ClientAndVehicle {
  ClientId: string | null
  VehicleId: string | null
}

/** The ids of the client and of his vehicle, each if there is one. `before` are those that a stored order has had. */
export async function findClientAndVehicle(tx: Queries, accountId: string, named: ClientAndVehicle, before = named) {
  // Whoever renames a client puts the new name into all his orders. He doesn't see yet that this one is to become one of them,
  // so it waits for him. If it is one already, he waits for it.
  const lockOf = (field: keyof ClientAndVehicle) => (named[field] === before[field] ? 'key share' : 'share')
  const client = named.ClientId
    ? await findOwn(tx, clients, accountId, named.ClientId, {
        unknown: 'Клиент не найден',
        foreign: 'Клиент не принадлежит этому аккаунту',
        lock: lockOf('ClientId'),
      })
    : null
  const vehicle = named.VehicleId
    ? await findOwn(tx, vehicles, accountId, named.VehicleId, {
        unknown: `Автомобиль ${named.VehicleId} не найден`,
        foreign: 'Автомобиль не принадлежит этому аккаунту',
        lock: lockOf('VehicleId'),
      })
    : null
  if (vehicle && vehicle.ClientId !== client?.Id) throw new Refusal(403, 'Автомобиль не принадлежит указанному клиенту')
  return { ClientId: client?.Id ?? null, VehicleId: vehicle?.Id ?? null }
}

/** The masters. One who was deleted can only stay where he is named already. */
export async function findMasters(tx: Queries, accountId: string, ids: string[], namedAlready: (string | null)[]) {
  const unknown = 'Мастер не найден'
  const found = await findAllOwn(tx, masters, accountId, ids, { unknown: () => unknown, foreign: 'Мастер не принадлежит этому аккаунту' })
  if (found.some((master) => master.DeletedAt && !namedAlready.includes(master.Id))) throw new Refusal(404, unknown)
  return found
}

/**
 * A post that was deleted while the editor was open counts as none: not every user could choose another. So does one that is
 * just being deleted. Its deletion waits for this order, and this one must not wait for it.
 */
export async function findPostId(tx: Queries, accountId: string, postId: string | null) {
  if (!isId(postId)) return null
  const [post] = await tx.select().from(posts).where(eq(posts.Id, postId)).for('key share', { skipLocked: true })
  if (post && post.AccountId !== accountId) throw new Refusal(403, 'Пост не принадлежит этому аккаунту')
  return post?.Id ?? null
}
