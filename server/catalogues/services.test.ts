import { beforeEach, expect, test } from 'vitest'
import type { CatalogService, ServiceBundle } from '../../records/catalogues'
import type { WorkOrder } from '../../records/orders'
import { db } from '../core/database'
import { makeBundle, makeService } from '../sample/builders/catalogues'
import { makeOrder } from '../sample/builders/orders'
import { newId } from '../tables/ids'
import { openShop } from '../testing/openShop'
import { type SignedIn, useTestServer } from '../testing/testServer'

useTestServer()

let accountId: string
let path: string
let administrator: SignedIn

beforeEach(async () => {
  ({ accountId, administrator } = await openShop())
  path = `accounts/${accountId}/auto-service-services`
})

const listNames = async (query = '') => {
  const { content, total } = await administrator.get<CatalogService[]>(path + query)
  return { names: content.map((service) => service.Name), total }
}

test('the catalogue stands in Russian order and is found whatever the case and the dots', async () => {
  for (const Name of ['Ремонт', 'елочка', 'Ёмкость бака', 'Жгут', 'Егерь', '100% проверка']) await makeService(db, accountId, { Name })

  const all = ['100% проверка', 'Егерь', 'елочка', 'Ёмкость бака', 'Жгут', 'Ремонт']
  expect(await listNames()).toEqual({ names: all, total: 6 })
  expect(await listNames('?dir=desc&skip=1&take=2')).toEqual({ names: ['Жгут', 'Ёмкость бака'], total: 6 })
  expect(await listNames('?sort=CreatedAt&take=1')).toEqual({ names: ['Ремонт'], total: 6 })
  expect(await listNames(`?search=${encodeURIComponent(' ЁЛ ')}`)).toEqual({ names: ['елочка'], total: 1 })
  expect(await listNames(`?search=${encodeURIComponent('емк')}`)).toEqual({ names: ['Ёмкость бака'], total: 1 })
  expect(await listNames(`?search=${encodeURIComponent('%')}`)).toEqual({ names: ['100% проверка'], total: 1 })
})

test('without a number of rows pickers get the whole catalogue', async () => {
  await Promise.all(Array.from({ length: 210 }, () => makeService(db, accountId)))
  expect((await listNames()).names).toHaveLength(210)
  expect((await listNames('?take=1000')).names).toHaveLength(200)
})

test('a renamed service shows its new name in bundles, a deleted one leaves them', async () => {
  const { content: service } = await administrator.post<CatalogService>(path, { Name: ' Замена масла ' })
  expect(service).toEqual({ Id: expect.any(String), Name: 'Замена масла', CreatedAt: expect.stringMatching(/Z$/) })
  await makeBundle(db, accountId, { items: [{ ServiceId: service.Id }, { PartName: 'Фильтр' }] })
  const listItems = async () => {
    const { content } = await administrator.get<ServiceBundle[]>(`accounts/${accountId}/auto-service-service-bundles`)
    return content[0]!.Items.map((item) => item.ServiceName ?? item.PartName)
  }

  await administrator.put(`${path}/${service.Id}`, { Name: 'Замена масла в двигателе' })
  expect(await listItems()).toEqual(['Замена масла в двигателе', 'Фильтр'])
  expect((await administrator.delete(`${path}/${service.Id}`)).status).toBe(200)
  expect(await listItems()).toEqual(['Фильтр'])
})

test('an order keeps its services, also when they are deleted at the moment in which it takes them', async () => {
  const outcomes = await Promise.all(
    Array.from({ length: 10 }, async () => {
      const ServiceId = await makeService(db, accountId)
      const BundleId = await makeBundle(db, accountId, { items: [{ ServiceId }] })
      const orderPath = `accounts/${accountId}/auto-service-orders/${await makeOrder(db, accountId)}`
      const [taken, deleted] = await Promise.all([
        administrator.post<WorkOrder>(`${orderPath}/apply-bundle`, { BundleId }),
        administrator.delete(`${path}/${ServiceId}`),
      ])
      return { hasLine: taken.status === 200 && taken.content.Services.length === 1, deletion: deleted.status, taking: taken.status }
    }),
  )
  for (const { hasLine, deletion, taking } of outcomes) {
    expect(deletion).toBe(hasLine ? 409 : 200)
    expect([200, 404]).toContain(taking)
  }
})

test('a service needs a name, and one that was deleted has none to change', async () => {
  expect(await administrator.post(path, { Name: '  ' })).toMatchObject({ status: 400, errors: ['Укажите услугу'] })
  const unknown = newId()
  expect(await administrator.put(`${path}/${unknown}`, { Name: '' })).toMatchObject({ status: 404, errors: [`Услуга ${unknown} не найдена`] })
})
