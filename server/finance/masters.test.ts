import { expect, test } from 'vitest'
import type { Master } from '../../records/finance'
import { accessRightOf, Module, type ModuleId } from '../../records/modules'
import { db } from '../core/database'
import { makeAccount, makeMaster, makeUser } from '../sample/builders'
import { signIn, useTestServer } from '../testing/testServer'

useTestServer()

test('whoever chooses a master sees his name, and his passport only who keeps the masters', async () => {
  const { accountId, administratorId } = await makeAccount(db)
  const path = `accounts/${accountId}/auto-service-masters`
  const signInWith = async (module: ModuleId) => signIn(await makeUser(db, accountId, { rights: [accessRightOf(module)] }))
  const receptionist = await signInWith(Module.Orders)
  await makeMaster(db, accountId, { FullName: 'Жуков Пётр', DeletedAt: new Date().toISOString() })
  await makeMaster(db, accountId, { FullName: 'Яшин Лев' })

  const master = { FullName: 'Ёлкин Олег', Phone: '+7 (900) 555-01-09', PassportData: '45 08 000001', Notes: null }
  const { content: added } = await receptionist.post<Master>(path, { ...master, FullName: ' Ёлкин Олег ', Notes: ' ' })
  expect(added).toEqual({ Id: expect.any(String), ...master })
  expect(await receptionist.post(path, { ...master, Phone: ' ' })).toMatchObject({ status: 400, errors: ['Обязательное поле'] })

  for (const [who, passport] of [
    [await signIn(administratorId), master.PassportData],
    [await signInWith(Module.Masters), master.PassportData],
    [receptionist, null],
    [await signInWith(Module.Profit), null],
  ] as const) {
    const { content } = await who.get<Master[]>(path)
    expect(content.map((each) => [each.FullName, each.PassportData])).toEqual([['Ёлкин Олег', passport], ['Яшин Лев', null]])
  }
})
