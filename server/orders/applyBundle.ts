import { eq } from 'drizzle-orm'
import { bundleChoice, type CatalogService, type ServiceBundleItem } from '../../records/catalogues'
import { amountOf } from '../../records/money'
import { ClientPricingMode } from '../../records/orders'
import { findBundles } from '../catalogues/bundles'
import { findServices } from '../catalogues/services'
import { findOwn } from '../core/ownRecords'
import { readBody } from '../core/readBody'
import { Refusal } from '../core/Refusal'
import type { AccountRequest } from '../core/requests'
import { bundles } from '../tables/catalogues'
import { findOrderForChange, findWorkOrder, withLines } from './findOrder'
import { newPartLine, newServiceLine } from './orderLines'
import { appendLines } from './storeOrder'

/** Adds a line to the order for each item of a bundle. */
export async function applyBundle(request: AccountRequest) {
  const { tx, accountId, params, body } = request
  const order = await withLines(tx, await findOrderForChange(tx, accountId, params.orderId))
  const items = await findItems(request, readBody(bundleChoice, body).BundleId)
  // Locks the services: nobody may delete them before the lines refer to them.
  await findServices(tx, accountId, items.flatMap(({ ServiceId }) => ServiceId ?? []))

  await appendLines(request, order, {
    Services: items.flatMap((item) => (item.ServiceId && item.ServiceName ? serviceLineOf({ Id: item.ServiceId, Name: item.ServiceName }, item) : [])),
    Parts: items.flatMap((item) => (item.PartName ? partLineOf(item.PartName, item) : [])),
  })
  return findWorkOrder(tx, order.Id)
}

async function findItems({ tx, accountId }: AccountRequest, bundleId: string) {
  const { Id, IsActive } = await findOwn(tx, bundles, accountId, bundleId, {
    unknown: 'Комплекс не найден',
    foreign: 'Комплекс не принадлежит аккаунту заказа',
  })
  if (!IsActive) throw new Refusal(409, 'Комплекс отключён')
  const [bundle] = await findBundles(tx, eq(bundles.Id, Id))
  return bundle?.Items ?? []
}

/*
 * The order costs what the bundle costs. Its lines count whole pieces, though, so a fraction goes another way:
 * for work as hours, for a part as one piece of that size.
 */

function serviceLineOf(service: Pick<CatalogService, 'Id' | 'Name'>, { DefaultQuantity, DefaultPrice }: ServiceBundleItem) {
  const price = DefaultPrice ?? 0
  return newServiceLine(
    service,
    Number.isInteger(DefaultQuantity)
      ? { ClientPricingMode: ClientPricingMode.Price, ClientPrice: price, ClientQuantity: DefaultQuantity }
      : { ClientPricingMode: ClientPricingMode.HourlyRate, ClientHourlyRate: price, ClientHours: DefaultQuantity },
  )
}

function partLineOf(name: string, { PartArticle, DefaultQuantity, DefaultPrice }: ServiceBundleItem) {
  const Article = PartArticle ?? ''
  const price = DefaultPrice ?? 0
  if (Number.isInteger(DefaultQuantity)) return newPartLine({ Name: name, Article, SalePrice: price, Quantity: DefaultQuantity })
  return newPartLine({
    Name: `${name} (${String(DefaultQuantity).replace('.', ',')})`,
    Article,
    SalePrice: amountOf(DefaultQuantity, price),
    Quantity: 1,
  })
}
