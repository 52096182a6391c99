import { eq } from 'drizzle-orm'
import { beforeAll, describe, expect, test, vi } from 'vitest'
import { moduleIds } from '../../records/modules'
import type { Account, AccountListItem } from '../../records/operator'
import { OrderStatus } from '../../records/orders'
import { db } from '../core/database'
import { makeUser } from '../sample/builders/admin'
import { makeAccount } from '../sample/builders/operator'
import { users } from '../tables/admin'
import { newId } from '../tables/ids'
import { accounts, activityLogEntries } from '../tables/operator'
import { orders } from '../tables/orders'
import { openShop } from '../testing/openShop'
import { type SignedIn, signIn, useTestServer } from '../testing/testServer'

useTestServer()

let operator: SignedIn
beforeAll(async () => {
  operator = await signIn(await makeUser(db, null))
  await makeAccount(db, { email: 'taken@example.com', administrator: { email: 'chief@example.com' } })
})

const readAccount = async (accountId: string) => (await operator.get<Account>(`accounts/${accountId}`)).content

describe('a new account', () => {
  const request = {
    Name: ' Гараж ',
    Email: 'garage@example.com',
    Phone: '',
    AdminFirstName: 'Ольга',
    AdminLastName: 'Климова',
    AdminEmail: 'klimova@example.com',
    AdminPassword: ' 12345',
  }

  test('is open at once, with everything switched on', async () => {
    const { content } = await operator.post<AccountListItem>('accounts', request)
    expect(content).toMatchObject({ Name: 'Гараж', Phone: null, IsActive: true, UserCount: 1, Modules: moduleIds, IsAdminEmailConfirmed: true })
    const administrator = await signIn(content.AdminUserId!)
    expect((await administrator.get(`accounts/${content.Id}/modules`)).content).toEqual(moduleIds)
    expect((await operator.get<AccountListItem[]>('accounts')).content[0]).toEqual(content)
  })

  test.each([
    [{ Name: ' ', Email: '' }, 400, 'Укажите название автосервиса'],
    [{ Email: 'garage', AdminFirstName: '' }, 400, 'Укажите email'],
    [{ AdminEmail: '', AdminFirstName: '' }, 400, 'Укажите email'],
    [{ AdminLastName: ' ', AdminPassword: '' }, 400, 'Обязательное поле'],
    [{ AdminPassword: '12345' }, 400, 'Пароль должен быть не короче 6 символов'],
    [{ Email: 'Taken@example.com', AdminEmail: 'chief@example.com' }, 409, "Email 'Taken@example.com' уже используется"],
    [{ Email: 'free@example.com', AdminEmail: 'Chief@example.com' }, 409, "Email администратора 'Chief@example.com' уже используется"],
  ])('is refused with %o', async (fields, status, text) => {
    const accountsBefore = await db.$count(accounts)
    expect(await operator.post('accounts', { ...request, ...fields })).toMatchObject({ status, errors: [text] })
    expect(await db.$count(accounts)).toBe(accountsBefore)
  })
})

test('an account shows its people, orders and last activity, without what the operator did there', async () => {
  const { accountId, administratorId } = await makeAccount(db)
  const deputyId = await makeUser(db, accountId, { Role: 'AccountAdmin' })
  await db.update(users).set({ IsActive: false }).where(eq(users.Id, administratorId))
  await db.insert(orders).values([OrderStatus.New, OrderStatus.Deleted].map((Status, index) => ({ Id: newId(), AccountId: accountId, OrderNumber: index + 1, Status })))
  expect(await readAccount(accountId)).toMatchObject({ UserCount: 2, OrderCount: 1, AdminUserId: deputyId, LastActivityAt: null })

  const change = (who: typeof operator) => who.put(`accounts/${accountId}/module-settings/302`, { Enabled: false, Cascade: false })
  await change(operator)
  await change(await signIn(operator.userId, { as: deputyId }))
  await vi.waitFor(async () => expect(await db.$count(activityLogEntries, eq(activityLogEntries.AccountId, accountId))).toBe(2))
  expect(await readAccount(accountId)).toMatchObject({ DisabledModules: [302], LastActivityAt: null })

  await change(await signIn(deputyId))
  await vi.waitFor(async () => expect((await readAccount(accountId)).LastActivityAt).toMatch(/^\d{4}-.+Z$/))
})

test('a saved account confirms its administrator, and never takes that back', async () => {
  const { accountId } = await makeAccount(db, { administrator: { isEmailConfirmed: false } })
  const save = (fields: object) =>
    operator.put<Account>(`accounts/${accountId}`, { Name: 'Гараж', Email: `${accountId}@example.com`, Phone: '', IsActive: false, ...fields })

  expect((await save({ IsAdminEmailConfirmed: false })).content).toMatchObject({ IsActive: false, IsAdminEmailConfirmed: false })
  // An editor that was opened before the shop was closed.
  expect((await save({ IsActive: undefined, IsAdminEmailConfirmed: true })).content).toMatchObject({ IsActive: false, IsAdminEmailConfirmed: true })
  expect((await save({ IsAdminEmailConfirmed: false })).content.IsAdminEmailConfirmed).toBe(true)

  const refused = await save({ Email: 'taken@example.com', IsAdminEmailConfirmed: false })
  expect(refused).toMatchObject({ status: 409, errors: ["Email 'taken@example.com' уже используется"] })
})

test('an archived account keeps its state and lets nobody in', async () => {
  const { accountId, administrator } = await openShop()
  const modules = `accounts/${accountId}/modules`
  for (let times = 0; times < 2; times++) {
    expect((await operator.post(`accounts/${accountId}/archive`)).content).toMatchObject({ IsArchived: true, IsActive: true })
  }
  expect((await administrator.get(modules)).status).toBe(401)
  await operator.post(`accounts/${accountId}/unarchive`)
  expect((await administrator.get(modules)).status).toBe(200)
})

test('the operator hears of new orders where he wants to', async () => {
  const path = `accounts/${(await makeAccount(db)).accountId}/superadmin-notifications`
  expect((await operator.get(path)).content).toEqual({ NotifyNewOrders: false })
  await operator.put(path, { NotifyNewOrders: true })
  expect((await operator.get(path)).content).toEqual({ NotifyNewOrders: true })
})

test('an unknown account is named', async () => {
  expect(await operator.get('accounts/17')).toMatchObject({ status: 404, errors: ['Аккаунт 17 не найден'] })
})
