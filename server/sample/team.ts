import { eq } from 'drizzle-orm'
import { accessRightOf, Module, type ModuleId } from '../../records/modules'
import type { Queries } from '../core/database'
import { users } from '../tables/admin'
import { makePosition, makeRole, makeUser } from './builders/admin'
import { daysAgo } from './daysAgo'

/** Who works in the sample shop, what each may do, and who answers to whom. */
export async function makeSampleTeam(tx: Queries, accountId: string, administratorId: string, passwordHash: string) {
  await tx.update(users).set({ MiddleName: 'Сергеевна', CreatedAt: daysAgo(400), LastLoginAt: daysAgo(0.2) }).where(eq(users.Id, administratorId))
  const people = new Map([['Климова', administratorId]])
  for (const { role, modules, holders } of roles) {
    const roleId = await makeRole(tx, accountId, { Name: role, AccessRights: modules.map(accessRightOf), CreatedAt: daysAgo(390) })
    for (const [name, Email, joined, lastSeen] of holders) {
      const [LastName = '', FirstName, MiddleName] = name.split(' ')
      const card = { LastName, FirstName, MiddleName, Email, IsActive: !leavers.includes(LastName), CreatedAt: daysAgo(joined), LastLoginAt: lastSeen === null ? null : daysAgo(lastSeen) }
      people.set(LastName, await makeUser(tx, accountId, { ...card, PasswordHash: passwordHash, roleId }))
    }
  }

  const made = new Map<string, string>()
  const idsOf = (names: string[] = []) => names.map((name) => people.get(name)!)
  for (const { position, above, heads, holders, about } of structure) {
    const card = { Name: position, Description: about, ParentId: above && made.get(above) }
    made.set(position, await makePosition(tx, accountId, { ...card, heads: idsOf(heads), holders: idsOf(holders) }))
  }
}

export const SAMPLE_ADMINISTRATOR = 'klimova@garage-lesnaya.example'
export const SAMPLE_EMPLOYEE = 'dorohov@garage-lesnaya.example'
/* These have the employee's password, as all others do. */
export const SAMPLE_CASHIER = 'aliev@garage-lesnaya.example'
export const SAMPLE_ACCOUNTANT = 'belova@garage-lesnaya.example'
export const SAMPLE_PLANNER = 'lapina@garage-lesnaya.example'

interface TeamRole {
  role: string
  modules: ModuleId[]
  /** When they joined and when they were last seen, in days ago. */
  holders: [name: string, email: string, joined: number, lastSeen: number | null][]
}

const roles: TeamRole[] = [
  {
    role: 'Приёмщик',
    modules: [Module.Clients, Module.Orders, Module.Inspection, Module.Photos, Module.Defects, Module.Recommendations, Module.Diagnostics],
    holders: [
      ['Дорохов Сергей Петрович', SAMPLE_EMPLOYEE, 388, 0.3],
      ['Кравцов Максим Юрьевич', 'kravtsov@garage-lesnaya.example', 370, 94],
    ],
  },
  { role: 'Кассир', modules: [Module.CashDesk], holders: [['Алиев Тимур Маратович', SAMPLE_CASHIER, 240, 1.1]] },
  { role: 'Бухгалтер', modules: [Module.Salary], holders: [['Белова Нина Аркадьевна', SAMPLE_ACCOUNTANT, 388, 3.4]] },
  { role: 'Диспетчер', modules: [Module.Planning], holders: [['Лапина Вероника Павловна', SAMPLE_PLANNER, 150, 0.2]] },
  {
    role: 'Механик',
    modules: [Module.Orders, Module.Photos, Module.Defects, Module.Diagnostics],
    holders: [
      ['Абрамов Денис Олегович', 'abramov@garage-lesnaya.example', 380, 0.4],
      ['Гусев Павел Андреевич', 'gusev@garage-lesnaya.example', 380, 1.3],
      ['Ерёмин Артём Викторович', 'eremin@garage-lesnaya.example', 310, 0.5],
      ['Мельник Руслан Игоревич', 'melnik@garage-lesnaya.example', 120, 6.2],
      ['Хасанов Тимур Рашидович', 'hasanov@garage-lesnaya.example', 12, null],
    ],
  },
]

/** They can no longer sign in. */
const leavers = ['Кравцов']

interface TeamPosition {
  position: string
  /** It comes earlier in the list. */
  above?: string
  heads?: string[]
  holders?: string[]
  about?: string
}

const structure: TeamPosition[] = [
  { position: 'Директор', heads: ['Климова'] },
  { position: 'Приёмка', above: 'Директор', about: 'Звонки, запись и встреча клиентов' },
  { position: 'Мастер-приёмщик', above: 'Приёмка', holders: ['Дорохов'], about: 'Принимает автомобиль и ведёт заказ до выдачи' },
  { position: 'Диспетчер постов', above: 'Приёмка', holders: ['Лапина'] },
  { position: 'Старший механик', above: 'Директор', heads: ['Абрамов'], about: 'Распределяет работы и принимает их' },
  { position: 'Автомеханик', above: 'Старший механик', holders: ['Гусев', 'Хасанов'] },
  { position: 'Автоэлектрик', above: 'Старший механик', holders: ['Ерёмин'] },
  { position: 'Мастер шиномонтажа', above: 'Старший механик', holders: ['Мельник'] },
  { position: 'Главный бухгалтер', above: 'Директор', heads: ['Белова'] },
  { position: 'Кассир', above: 'Главный бухгалтер', holders: ['Алиев'] },
]
