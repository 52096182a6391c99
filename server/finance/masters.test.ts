import { expect, test } from 'vitest'
import type { Master } from '../../records/finance'
import { Module } from '../../records/modules'
import { db } from '../core/database'
import { makeMaster } from '../sample/builders/finance'
import { openShop } from '../testing/openShop'
import { useTestServer } from '../testing/testServer'

useTestServer()

test('whoever chooses a master sees his name, and his passport only who keeps the masters', async () => {
  const { accountId, path: shop, administrator, signInEmployee } = await openShop()
  const path = `${shop}/auto-service-masters`
  const receptionist = await signInEmployee(Module.Orders)
  await makeMaster(db, accountId, { FullName: 'Жуков Пётр', DeletedAt: new Date().toISOString() })
  await makeMaster(db, accountId, { FullName: 'Яшин Лев' })

  const master = { FullName: 'Ёлкин Олег', Phone: '+7 (900) 555-01-09', PassportData: '45 08 000001', Notes: null }
  const { content: added } = await receptionist.post<Master>(path, { ...master, FullName: ' Ёлкин Олег ', Notes: ' ' })
  expect(added).toEqual({ Id: expect.any(String), ...master })
  expect(await receptionist.post(path, { ...master, Phone: ' ' })).toMatchObject({ status: 400, errors: ['Обязательное поле'] })

  for (const [who, passport] of [
    [administrator, master.PassportData],
    [await signInEmployee(Module.Masters), master.PassportData],
    [receptionist, null],
    [await signInEmployee(Module.Profit), null],
  ] as const) {
    const { content } = await who.get<Master[]>(path)
    expect(content.map((each) => [each.FullName, each.PassportData])).toEqual([['Ёлкин Олег', passport], ['Яшин Лев', null]])
  }
})
