import { eq } from 'drizzle-orm'
import { access, mkdir, writeFile } from 'node:fs/promises'
import { beforeEach, describe, expect, test } from 'vitest'
import type { User, UserDetails } from '../../records/admin'
import { UserRole } from '../../records/identity'
import { accessRightOf, Module } from '../../records/modules'
import { db } from '../core/database'
import { storedFilePath } from '../files/uploads'
import { makePosition, makeRole, makeUser, uniqueAddress } from '../sample/builders/admin'
import { users } from '../tables/admin'
import { newId } from '../tables/ids'
import { supportAttachments, supportMessages, supportThreads } from '../tables/support'
import { openShop } from '../testing/openShop'
import { ask, type SignedIn, signIn, useTestServer } from '../testing/testServer'

useTestServer()

const LAST_ADMINISTRATOR = 'Это единственный администратор аккаунта — сначала назначьте администратором другого пользователя'

let accountId: string
let administrator: SignedIn
let operator: SignedIn

beforeEach(async () => {
  ({ accountId, administrator } = await openShop())
  operator = await signIn(await makeUser(db, null))
})

const makeNewUser = (known: object = {}) => ({ FirstName: ' Пётр ', LastName: 'Юдин', Email: uniqueAddress('yudin'), Password: ' secret ', MiddleName: '', Role: UserRole.Employee, ...known })
const administrators = async () => {
  const { content } = await operator.get<User[]>(`users?accountId=${accountId}`)
  return content.filter((user) => user.Role === 'AccountAdmin' && user.IsActive).length
}

test('a colleague signs in at once, and each change of his rights holds from his next click', async () => {
  const request = makeNewUser()
  const { content: added } = await administrator.post<User>(`users?accountId=${accountId}`, request)
  expect(added).toEqual({
    Id: expect.any(String),
    FirstName: 'Пётр',
    LastName: 'Юдин',
    MiddleName: null,
    Email: request.Email,
    Role: 'Employee',
    IsActive: true,
    CreatedAt: expect.any(String),
    LastLoginAt: null,
  })

  const signedIn = await ask<{ AccessToken: string }>('POST', 'auth/login', { Email: request.Email, Password: request.Password })
  const listOrders = async () => {
    const { status } = await ask('GET', `accounts/${accountId}/auto-service-orders`, undefined, { headers: { authorization: `Bearer ${signedIn.content.AccessToken}` } })
    return status
  }
  expect(await listOrders()).toBe(403)

  const roleId = await makeRole(db, accountId, { AccessRights: [accessRightOf(Module.Orders)] })
  await administrator.post(`users/${added.Id}/roles`, { RoleId: roleId })
  expect(await listOrders()).toBe(200)
  await administrator.delete(`users/${added.Id}/roles/${roleId}`)
  expect(await listOrders()).toBe(403)

  await administrator.post(`users/${added.Id}/roles`, { RoleId: roleId })
  await administrator.put(`users/${added.Id}`, { ...added, IsActive: false })
  expect(await listOrders()).toBe(401)
})

test.each([
  ['a super-administrator', { Role: UserRole.SuperAdmin }, 400, 'Некорректный запрос'],
  ['somebody without a name', { FirstName: ' ' }, 400, 'Обязательное поле'],
  ['an address that is none', { Email: 'yudin@' }, 400, 'Укажите email'],
  ['a short password', { Password: '12345' }, 400, 'Пароль должен быть не короче 6 символов'],
])('refuses as a new user %s', async (_title, known, status, text) => {
  expect(await administrator.post(`users?accountId=${accountId}`, makeNewUser(known))).toMatchObject({ status, errors: [text] })
})

test('refuses an address that is taken, however it is written', async () => {
  const { Email } = makeNewUser()
  await makeUser(db, (await openShop()).accountId, { Email })
  const typed = Email.toUpperCase()
  expect(await administrator.post(`users?accountId=${accountId}`, makeNewUser({ Email: ` ${typed}` }))).toMatchObject({ status: 409, errors: [`Email '${typed}' уже используется`] })
})

test("the user editor's steps can all be sent again, and the operator names no account in them", async () => {
  const userId = await makeUser(db, accountId)
  const [kept, dropped] = [await makeRole(db, accountId, { Name: 'Кассир' }), await makeRole(db, accountId, { Name: 'Механик' })]
  const positionId = await makePosition(db, accountId, { Name: 'Старший механик' })
  const deleted = newId()
  for (const sender of [administrator, operator, administrator]) {
    const replies = [
      await sender.put(`users/${userId}`, { FirstName: 'Лев', LastName: 'Яшин', MiddleName: 'Иванович' }),
      await sender.post(`users/${userId}/roles`, { RoleId: kept }),
      await sender.delete(`users/${userId}/roles/${dropped}`),
      await sender.delete(`users/${userId}/roles/${deleted}`),
      await sender.delete(`positions/${deleted}/users/${userId}`),
      await sender.delete(`positions/${positionId}/users/${userId}`),
      await sender.post(`positions/${positionId}/assign`, { UserId: userId, IsHead: false }),
      await sender.post(`positions/${positionId}/assign`, { UserId: userId, IsHead: true }),
    ]
    expect(replies.flatMap((reply) => reply.errors)).toEqual([])
    expect((await sender.get<UserDetails>(`users/${userId}`)).content).toMatchObject({
      LastName: 'Яшин',
      IsActive: true,
      Roles: [{ RoleId: kept, RoleName: 'Кассир' }],
      Positions: [{ PositionId: positionId, PositionName: 'Старший механик', IsHead: true }],
    })
  }
})

test('to an administrator and to the operator super-administrators are unknown', async () => {
  const refusal = { status: 404, errors: [`Пользователь ${operator.userId} не найден`] }
  expect(await administrator.put(`users/${operator.userId}`, { FirstName: 'А', LastName: 'Б', IsActive: false })).toMatchObject(refusal)
  expect(await operator.get(`users/${operator.userId}`)).toMatchObject(refusal)
  expect(await operator.put(`users/${operator.userId}/role`, { Role: UserRole.Employee })).toMatchObject(refusal)
  const positionId = await makePosition(db, accountId)
  expect(await administrator.post(`positions/${positionId}/assign`, { UserId: operator.userId, IsHead: true })).toMatchObject(refusal)
})

test('a name is never blanked, and somebody without one can still be switched off', async () => {
  const named = await makeUser(db, accountId)
  expect(await administrator.put(`users/${named}`, { FirstName: '', LastName: 'Дорохов', IsActive: false })).toMatchObject({ status: 400, errors: ['Обязательное поле'] })
  const nameless = await makeUser(db, accountId, { FirstName: '', LastName: '' })
  expect(await administrator.put(`users/${nameless}`, { FirstName: '', LastName: '', IsActive: false })).toMatchObject({ status: 200, content: { IsActive: false } })
})

describe('an account keeps an administrator', () => {
  const names = { FirstName: 'Ольга', LastName: 'Климова' }

  test('whoever is the only one can neither switch himself off, be demoted nor delete himself', async () => {
    await makeUser(db, accountId, { Role: 'AccountAdmin', IsActive: false })
    const { userId } = administrator
    expect(await administrator.put(`users/${userId}`, { ...names, IsActive: false })).toMatchObject({ status: 409, errors: ['Нельзя деактивировать собственную учётную запись'] })
    expect(await operator.put(`users/${userId}/role`, { Role: UserRole.Employee })).toMatchObject({ status: 409, errors: [LAST_ADMINISTRATOR] })
    expect(await administrator.delete('auth/me')).toMatchObject({ status: 409, errors: [LAST_ADMINISTRATOR] })
    expect(await administrators()).toBe(1)
    // A stolen password: the operator lets him in again later.
    expect(await operator.put(`users/${userId}`, { ...names, IsActive: false })).toMatchObject({ status: 200 })
  })

  test('also when two of them part at the same instant', async () => {
    const ways = [
      (one: SignedIn, other: SignedIn) => one.put(`users/${other.userId}`, { ...names, IsActive: false }),
      (one: SignedIn) => one.delete('auth/me'),
      (one: SignedIn) => operator.put(`users/${one.userId}/role`, { Role: UserRole.Employee }),
    ]
    let refused = 0
    for (let round = 0; round < 45; round++) {
      ({ accountId, administrator } = await openShop())
      const other = await signIn(await makeUser(db, accountId, { Role: 'AccountAdmin' }))
      const replies = await Promise.all([ways[round % 3]!(administrator, other), ways[Math.floor(round / 3) % 3]!(other, administrator)])
      expect(replies.map((reply) => reply.status).filter((status) => status >= 500)).toEqual([])
      refused += replies.filter((reply) => reply.errors.includes(LAST_ADMINISTRATOR)).length
      expect(await administrators(), `round ${round}`).toBe(1)
    }
    expect(refused).toBeGreaterThan(0)
  })
})

describe('a user who deletes himself', () => {
  test('is gone with his chat and its files, and his address is free again', async () => {
    const Email = uniqueAddress('leaver')
    const leaver = await signIn(await makeUser(db, accountId, { Email, rights: [accessRightOf(Module.Orders)] }))
    await makePosition(db, accountId, { holders: [leaver.userId] })
    const file = newId()
    const [threadId, messageId] = [newId(), newId()]
    await db.insert(supportThreads).values({ Id: threadId, UserId: leaver.userId })
    await db.insert(supportMessages).values({ Id: messageId, ThreadId: threadId, AuthorId: leaver.userId, AuthorName: 'Лев Яшин', AuthorIsAdmin: false, Body: '-' })
    await db.insert(supportAttachments).values({ MessageId: messageId, FileName: 'паспорт.pdf', StoredName: file, SizeBytes: 1, IsImage: false })
    await mkdir(storedFilePath(''), { recursive: true })
    await writeFile(storedFilePath(file), '-')

    const { status, reply } = await leaver.delete('auth/me', undefined, { cookies: { refresh_token: leaver.cookie } })
    expect(status).toBe(200)
    expect(reply.cookies).toMatchObject([{ name: 'refresh_token', value: '' }])
    await expect(access(storedFilePath(file))).rejects.toThrow()
    expect(await db.$count(supportThreads, eq(supportThreads.Id, threadId))).toBe(0)
    expect(await leaver.get('support/unread-count')).toMatchObject({ status: 401, errors: ['Пользователь деактивирован'] })
    expect(await ask('POST', 'auth/logout', {}, { cookies: { refresh_token: leaver.cookie } })).toMatchObject({ status: 200 })
    expect(await administrator.post(`users?accountId=${accountId}`, makeNewUser({ Email }))).toMatchObject({ status: 200 })
  })

  test('is nobody as whom the operator works, and no super-administrator', async () => {
    const userId = await makeUser(db, accountId)
    const impersonated = await signIn(operator.userId, { as: userId })
    expect(await impersonated.delete('auth/me')).toMatchObject({ status: 403, errors: ['Недоступно при входе под пользователем'] })
    expect(await operator.delete('auth/me')).toMatchObject({ status: 409, errors: ['Нельзя удалить собственную учётную запись'] })
    expect(await db.$count(users, eq(users.Id, userId))).toBe(1)
  })
})
