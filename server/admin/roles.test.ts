import { beforeEach, expect, test } from 'vitest'
import type { AccountRole } from '../../records/admin'
import { openShop } from '../testing/openShop'
import { type SignedIn, useTestServer } from '../testing/testServer'

useTestServer()

let path: string
let administrator: SignedIn

beforeEach(async () => {
  const shop = await openShop()
  path = `${shop.path}/roles`
  administrator = shop.administrator
})

test('a role keeps its rights in their order, also those that nothing offers now', async () => {
  const { content: role } = await administrator.post<AccountRole>(path, { Name: ' Кассир ', AccessRights: [30201, 99901, 30201, 1] })
  expect(role).toEqual({ Id: expect.any(String), Name: 'Кассир', AccessRights: [30201, 99901, 1], CreatedAt: expect.any(String) })
  await administrator.post(path, { Name: 'Бухгалтер', AccessRights: [] })
  await administrator.put(`${path}/${role.Id}`, { Name: 'Ёлочный кассир', AccessRights: [1] })
  const { content: roles } = await administrator.get<AccountRole[]>(path)
  expect(roles).toMatchObject([{ Name: 'Бухгалтер' }, { Name: 'Ёлочный кассир', AccessRights: [1] }])
  await administrator.delete(`${path}/${role.Id}`)
  expect(await administrator.get(`${path}/${role.Id}`)).toMatchObject({ status: 404, errors: [`Роль ${role.Id} не найдена`] })
})

test('two roles never share a name, in whatever letters it is written and however fast it is pressed', async () => {
  const replies = await Promise.all(['Приёмщик', 'ПРИЁМЩИК '].map((Name) => administrator.post(path, { Name, AccessRights: [] })))
  expect(replies.map((reply) => reply.status).toSorted()).toEqual([200, 409])
  const { content: other } = await administrator.post<AccountRole>(path, { Name: 'Механик', AccessRights: [] })
  expect(await administrator.put(`${path}/${other.Id}`, { Name: ' приёмщик', AccessRights: [] })).toMatchObject({
    status: 409,
    errors: ['Роль с названием «приёмщик» уже существует'],
  })
  expect(await administrator.put(`${path}/${other.Id}`, { Name: ' ', AccessRights: [] })).toMatchObject({ status: 400, errors: ['Обязательное поле'] })
})
