import { expect, test } from 'vitest'
import type { Master } from '../../records/finance'
import { Module } from '../../records/modules'
import { OrderStatus } from '../../records/orders'
import { db } from '../core/database'
import { makeMaster } from '../sample/builders/finance'
import { makeOrder } from '../sample/builders/orders'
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

test('a master is changed, and deleted only while no service line names him', async () => {
  const { accountId, path: shop, administrator: user, signInEmployee } = await openShop()
  const [gusev, melnik] = [await makeMaster(db, accountId), await makeMaster(db, accountId, { FullName: 'Мельник Илья' })]
  const pathOf = (master: string) => `${shop}/auto-service-masters/${master}`
  const orderId = await makeOrder(db, accountId, { Status: OrderStatus.Deleted, ReceptionManagerId: melnik, Services: [{ MasterId: gusev }] })

  const changed = { FullName: 'Гусев Павел', Phone: '8 900 555-01-17', PassportData: null, Notes: 'Уволился' }
  expect((await user.put(pathOf(gusev), { ...changed, PassportData: ' ' })).content).toEqual({ Id: gusev, ...changed })
  expect((await user.get(pathOf(gusev))).content).toEqual({ Id: gusev, ...changed })
  expect(await (await signInEmployee(Module.Orders)).get(pathOf(gusev))).toMatchObject({ status: 403 })
  expect(await user.delete(pathOf(gusev))).toMatchObject({ status: 409, errors: [expect.stringMatching(/^Нельзя удалить мастера: /)] })

  expect((await user.delete(pathOf(melnik))).status).toBe(200)
  const gone = { status: 404, errors: [`Мастер ${melnik} не найден`] }
  for (const reply of [user.get(pathOf(melnik)), user.put(pathOf(melnik), changed), user.delete(pathOf(melnik))]) expect(await reply).toMatchObject(gone)
  expect((await user.get<Master[]>(`${shop}/auto-service-masters`)).content.map(({ Id }) => Id)).toEqual([gusev])
  // The order still says who has received the car.
  expect((await user.get(`${shop}/auto-service-orders/${orderId}`)).content).toMatchObject({ ReceptionManagerName: 'Мельник Илья' })
})
