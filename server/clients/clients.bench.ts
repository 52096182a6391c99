import { eq, sql } from 'drizzle-orm'
import { beforeAll, expect, test } from 'vitest'
import type { AutoServiceClient } from '../../records/clients'
import { db } from '../core/database'
import { renewClientSearch } from '../search/clientSearch'
import { clients } from '../tables/clients'
import { measureRequest } from '../testing/measure'
import { openShop } from '../testing/openShop'
import { useTestServer } from '../testing/testServer'
import { findClientByPhone } from './findClientByPhone'

useTestServer()

const CLIENTS = 100_000

let accountId: string
let list: (query: string) => Promise<{ content: AutoServiceClient[] }>

beforeAll(async () => {
  const shop = await openShop()
  accountId = shop.accountId
  list = (query) => shop.administrator.get<AutoServiceClient[]>(`accounts/${accountId}/auto-service-clients?${query}`)
  await fillShop(accountId)
})

const surnames =
  'Иванов Смирнов Кузнецов Попов Васильев Петров Соколов Михайлов Новиков Фёдоров Морозов Волков Алексеев Лебедев Семёнов Егоров Павлов Козлов Степанов Николаев Орлов Андреев Макаров Никитин Захаров Зайцев Соловьёв Борисов Яковлев Григорьев Романов Воробьёв Сергеев Кузьмин Фролов Александров Дмитриев Королёв Гусев Киселёв Ильин Максимов Поляков Сорокин Виноградов Ковалёв Белов Медведев Антонов Тарасов Жуков Баранов Филиппов Комаров Давыдов Беляев Герасимов Богданов Осипов Сидоров Матвеев Титов Марков Миронов Крылов Куликов Карпов Власов Мельников Денисов Гаврилов Тихонов Казаков Афанасьев Данилов Савельев Тимофеев Фомин Чернов Абрамов'
const firstNames = 'Александр Сергей Дмитрий Андрей Алексей Максим Евгений Иван Михаил Артём Николай Владимир Пётр Олег Юрий Роман Игорь Павел Виктор Константин'
const patronymics = 'Александрович Сергеевич Дмитриевич Андреевич Алексеевич Евгеньевич Иванович Михайлович Николаевич Владимирович Петрович Олегович Юрьевич'

/** Clients, every twentieth a company. The first surnames are the commonest, as they are among people. */
async function fillShop(accountId: string) {
  // The fractions of an irrational number's multiples spread evenly, and in every run alike.
  const pick = (names: string, irrational: number, power = 1) =>
    sql`(string_to_array(${names}, ' '))[1 + floor(${names.split(' ').length}::int * power(number * ${irrational}::numeric % 1, ${power}::numeric))::int]`
  await db.execute(sql`
    insert into "AutoServiceClient" ("Id", "AccountId", "ClientType", "LastName", "FirstName", "MiddleName", "OrganizationShortName", "INN", "Phone", "CreatedAt")
    select gen_random_uuid(), ${accountId}, case when number % 20 = 0 then 1 else 0 end,
      ${pick(surnames, Math.SQRT2, 1.5)}, ${pick(firstNames, Math.E)}, ${pick(patronymics, Math.PI)},
      case when number % 20 = 0 then 'ООО «' || ${pick(surnames, Math.LN2)} || ' и партнёры»' end,
      case when number % 20 = 0 then (7700000000 + number * 13)::text end,
      '+7 (9' || to_char(number * 7919 % 100, 'FM00') || ') ' || to_char(number * 6007 % 1000, 'FM000') || to_char(number * 31 % 10000, 'FM"-"00"-"00'),
      now() - number * interval '5 minutes'
    from generate_series(1, ${CLIENTS}::bigint) as number`)
  await renewClientSearch(db, eq(clients.AccountId, accountId))
  // "full" removes the old versions that the renewal has left. Only the plain one writes the visibility map, which index scans need.
  await db.execute(sql`vacuum full "AutoServiceClient"`)
  await db.execute(sql`vacuum analyze "AutoServiceClient"`)
}

test.each([
  ['by name', ''],
  ['by name, companies alone', 'type=1'],
  ['by phone, backwards', 'sort=Phone&dir=desc'],
  ['the newest', 'sort=CreatedAt&dir=desc'],
])('a page of the clients: %s', async (order, query) => {
  await measureRequest(`Page of ${CLIENTS} clients, ${order}`, () => list(query), 20)
})

test.each([
  ['фро', 20],
  ['тарасов', 20],
  ['912-34', 20],
  ['+7 917 1', 20],
  ['иванов', 40],
  ['александр', 40],
  ['и партнёры', 40],
])('a search for "%s"', async (typed, mostMs) => {
  const search = () => list(`search=${encodeURIComponent(typed)}`)
  expect((await search()).content).not.toEqual([])
  await measureRequest(`Search for "${typed}" among them`, search, mostMs)
})

/** Numbers as visitors of the shop's website type them into a booking. */
test.each([
  ['known', '8 919 007 00 31'],
  ['new', '8 999 999 99 99'],
])('the client of a phone number that is %s', async (_, phone) => {
  await measureRequest(`Client of ${phone} among them`, () => findClientByPhone(db, accountId, phone), 5)
})
