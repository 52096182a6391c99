import type { Queries } from '../core/database'
import { findOwn } from '../core/ownRecords'
import { clients } from '../tables/clients'

export const findClient = (tx: Queries, accountId: string, clientId: string | undefined, lock?: 'update' | 'no key update' | 'key share') =>
  findOwn(tx, clients, accountId, clientId, { unknown: `Клиент ${clientId} не найден`, foreign: 'Нет доступа к этому клиенту', lock })
