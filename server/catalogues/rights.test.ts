import { expect, test } from 'vitest'
import { Module, type ModuleId, moduleIds } from '../../records/modules'
import { newId } from '../tables/ids'
import { openShop } from '../testing/openShop'
import { useTestServer } from '../testing/testServer'

useTestServer()

type Method = 'get' | 'post' | 'put' | 'delete'

/** Each employee holds the right of one sub-module. Whoever may ask gets past the rights, to the missing body or record. */
const cases: [method: Method, path: string, openTo: ModuleId[]][] = [
  ['get', 'auto-service-services', [Module.Orders, Module.Profit]],
  ['post', 'auto-service-services', [Module.Orders]],
  ['delete', `auto-service-services/${newId()}`, [Module.Orders]],
  ['get', 'auto-service-service-bundles', [Module.Bundles]],
  ['post', 'auto-service-service-bundles', []],
  ['get', 'auto-service-diagnostic-nodes', [Module.Diagnostics]],
  ['put', 'auto-service-diagnostic-nodes', []],
  ['get', 'auto-service-posts', [Module.Planning]],
  ['post', 'auto-service-posts', []],
  ['get', 'booking-requests', [Module.Booking]],
  ['put', `booking-requests/${newId()}`, [Module.Booking]],
  ['post', `booking-requests/${newId()}/convert-to-order`, [Module.Booking]],
  ['get', 'auto-service-supplier-keys', [Module.Suppliers]],
  ['put', 'auto-service-supplier-keys', [Module.Suppliers]],
  ['get', 'auto-service-supplier-search/autoeuro/deliveries', [Module.Suppliers]],
  ['post', 'auto-service-supplier-search', [Module.Suppliers, Module.Orders]],
  ['post', 'auto-service-supplier-search/rossko', [Module.Suppliers, Module.Orders]],
  ['get', 'auto-service-document-settings/0', [Module.Documents]],
  ['put', 'auto-service-document-settings', [Module.Documents]],
  ['delete', 'auto-service-document-settings/logo', [Module.Documents]],
  ['post', 'auto-service-masters', [Module.Masters, Module.Orders]],
  ['get', 'warehouse-parts', [Module.Warehouse, Module.Orders]],
]

test('each catalogue opens to the employees who work with it', async () => {
  const { path: shop, signInEmployee } = await openShop()
  const employees = await Promise.all(moduleIds.map(async (module) => ({ module, user: await signInEmployee(module) })))
  for (const [method, path, openTo] of cases) {
    const replies = await Promise.all(employees.map(async ({ module, user }) => ({ module, reply: await user[method](`${shop}/${path}`) })))
    const admitted = replies.filter(({ reply }) => reply.status !== 403).map(({ module }) => module)
    expect(admitted, `${method} ${path}`).toEqual(openTo.toSorted())
  }
})
