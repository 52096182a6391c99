import { expect, it } from 'vitest'
import type { WarehousePart } from '../../../records/finance'
import { makeStockPart } from '../../testing/makePart'
import { findParts, type PartView } from './findParts'

const find = (parts: Partial<WarehousePart>[], view: Partial<PartView>) =>
  findParts(parts.map((part, at) => makeStockPart({ Id: String(at), ...part })), { search: '', status: 'all', sort: 'OrderedAt', dir: 'desc', ...view }).map(({ Id }) => Number(Id))

it.each<[string, Partial<WarehousePart>[], Partial<PartView>, number[]]>([
  ['prices as numbers', [{ PurchasePrice: 1200.5 }, { PurchasePrice: 1200.25 }, { PurchasePrice: 900 }], { sort: 'PurchasePrice', dir: 'asc' }, [2, 1, 0]],
  ['articles by the value of their digits', [{ Article: 'A10' }, { Article: 'A9' }, { Article: '' }], { sort: 'Article', dir: 'asc' }, [2, 1, 0]],
  ['and backwards, equal ones as they came', [{ Brand: 'ABRO' }, { Brand: 'abro' }, { Brand: 'Bosch' }, { Brand: 'ABRO' }], { sort: 'Brand', dir: 'desc' }, [2, 0, 3, 1]],
])('sorts %s', (_, parts, view, found) => {
  expect(find(parts, view)).toEqual(found)
})

it('searches article, name, brand and supplier, and counts what was sold as ordered', () => {
  const parts = [
    { Name: 'Щётка', Brand: 'BOSCH', SupplierCode: '', CurrentQuantity: 0, StatusName: 'Списано в заказ' },
    { Name: 'Насос ГУР', Article: 'X-1', SupplierCode: 'rossko' },
    { Name: 'Насос', Article: 'X 1', SupplierCode: 'manual' },
  ].map((part) => ({ OrderedAt: '2026-05-04', ...part }) as Partial<WarehousePart>)
  for (const [view, found] of [
    [{ search: 'bosch' }, [0]],
    [{ search: 'щетка' }, [0]],
    [{ search: 'ROSS' }, [1]],
    [{ search: 'насос ' }, [1]],
    [{ search: '  ' }, [0, 1, 2]],
    [{ status: 'ordered' }, [0]],
    [{ status: 'instock', search: 'x' }, [1, 2]],
  ] as [Partial<PartView>, number[]][]) {
    expect(find(parts, view), JSON.stringify(view)).toEqual(found)
  }
})
