import { and, between, eq, sql } from 'drizzle-orm'
import { db } from '../core/database'
import { renewClientSearch } from '../search/clientSearch'
import { renewSearch } from '../search/orderSearch'
import { renewVehicleSearch } from '../search/vehicleSearch'
import { clients, vehicles } from '../tables/clients'
import { orders } from '../tables/orders'

/**
 * One of a list's values for the row with a `number`: the fractions of an irrational number's multiples spread evenly, and
 * in every run alike. With a power above 1 the first values are the commonest.
 */
const pick = (list: string, irrational: number, power = 1) =>
  sql.raw(`(${list})[1 + floor(cardinality(${list}) * power(number * ${irrational}::numeric % 1, ${power}::numeric))::int]`)
const pickWord = (words: string, irrational: number, power?: number) => pick(`'{${words.replaceAll(' ', ',')}}'::text[]`, irrational, power)

/** The first surnames are the commonest, as they are among people. */
const surname = pickWord(
  'Иванов Смирнов Кузнецов Попов Васильев Петров Соколов Михайлов Новиков Фёдоров Морозов Волков Алексеев Лебедев Семёнов Егоров Павлов Козлов Степанов Николаев Орлов Андреев Макаров Никитин Захаров Зайцев Соловьёв Борисов Яковлев Григорьев Романов Воробьёв Сергеев Кузьмин Фролов Александров Дмитриев Королёв Гусев Киселёв Ильин Максимов Поляков Сорокин Виноградов Ковалёв Белов Медведев Антонов Тарасов Жуков Баранов Филиппов Комаров Давыдов Беляев Герасимов Богданов Осипов Сидоров Матвеев Титов Марков Миронов Крылов Куликов Карпов Власов Мельников Денисов Гаврилов Тихонов Казаков Афанасьев Данилов Савельев Тимофеев Фомин Чернов Абрамов',
  Math.SQRT2,
  1.5,
)
const man = pickWord('Александр Сергей Дмитрий Андрей Алексей Максим Евгений Иван Михаил Артём Николай Владимир Пётр Олег Юрий Роман Игорь Павел Виктор Константин', Math.E)
const woman = pickWord('Елена Ольга Наталья Татьяна Ирина Анна Светлана Мария Марина Юлия Екатерина Людмила Галина Вера Надежда', Math.E)
const patronymic = pickWord('Александрович Сергеевич Дмитриевич Андреевич Алексеевич Евгеньевич Иванович Михайлович Николаевич Владимирович Петрович Олегович Юрьевич', Math.PI)

/** Clients of the last years: every fourth a woman, every twentieth a company. */
export async function addClients(accountId: string, count: number, years = 1) {
  await db.execute(sql`
    insert into "AutoServiceClient" ("Id", "AccountId", "ClientType", "LastName", "FirstName", "MiddleName", "OrganizationShortName", "INN", "Phone", "CreatedAt")
    select gen_random_uuid(), ${accountId}, case when number % 20 = 0 then 1 else 0 end,
      case when number % 4 = 1 then ${surname} || 'а' else ${surname} end, case when number % 4 = 1 then ${woman} else ${man} end,
      case when number % 4 = 1 then regexp_replace(${patronymic}, 'ич$', 'на') else ${patronymic} end,
      case when number % 20 = 0 then 'ООО «' || ${surname} || ' и партнёры»' end,
      case when number % 20 = 0 then (7700000000 + number * 13)::text end,
      '+7 (9' || to_char(number * 7919 % 100, 'FM00') || ') ' || to_char(number * 6007 % 1000, 'FM000') || to_char(number * 31 % 10000, 'FM"-"00"-"00'),
      now() - number * ${years}::int * interval '1 year' / ${count}::int
    from generate_series(1, ${count}::bigint) as number`)
  await renewClientSearch(db, eq(clients.AccountId, accountId))
}

/** Spread over the clients without one; the last 400 are the fleet of one company. */
export async function addVehicles(accountId: string, count: number) {
  const letter = (step: number) => pickWord('А В Е К М Н О Р С Т У Х', step)
  await db.execute(sql`
    with owner as (select array_agg("Id" order by "ClientType", "Id") ids from "AutoServiceClient"
        where "AccountId" = ${accountId} and not exists (select from "Vehicle" where "ClientId" = "AutoServiceClient"."Id")),
      model as (select array_agg("Id") ids, array_agg("MakeId") makes from "VehicleModel" where "AccountId" is null)
    insert into "Vehicle" ("Id", "AccountId", "ClientId", "MakeId", "ModelId", "LicensePlate", "Year", "VIN", "Mileage", "CreatedAt")
    select gen_random_uuid(), ${accountId}, owner.ids[case when number > ${count - 400}::int then cardinality(owner.ids) else 1 + number % cardinality(owner.ids) end],
      ${pick('model.makes', Math.LN2)}, ${pick('model.ids', Math.LN2)},
      ${letter(Math.E)} || to_char(number * 617 % 1000, 'FM000') || ${letter(Math.PI)} || ${letter(Math.SQRT2)} || (array[77, 97, 150, 177, 197, 199, 750, 777, 799])[1 + number % 9],
      extract(year from now()) - number % 18, 'XW8' || upper(left(md5(number::text), 8)) || to_char(number, 'FM000000'), 8000 + number * 7919 % 240000,
      now() - number * interval '10 years' / ${count}::int
    from owner, model, generate_series(1, ${count}::int) number`)
  await renewVehicleSearch(db, eq(vehicles.AccountId, accountId))
  await renewClientSearch(db, eq(clients.AccountId, accountId))
}

/**
 * Orders with these numbers, as a shop has them after years, each with one to four works and as many parts; what is common in
 * the sample shop is common here. The last one, numbered `latest`, came yesterday, and the 60 before it are still open.
 */
export async function addOrders(accountId: string, first: number, last: number, { latest = last, years = 5 } = {}) {
  await db.execute(sql`
    with car as (select array_agg("Id") ids, array_agg("ClientId") owners from "Vehicle" where "AccountId" = ${accountId}),
      post as (select array_agg("Id") ids from "ServicePost" where "AccountId" = ${accountId})
    insert into "WorkOrder" ("Id", "AccountId", "OrderNumber", "Status", "ClientId", "VehicleId", "AssignedPostId", "PlannedStartAt", "PlannedDurationMinutes",
      "CreatedAt", "UpdatedAt", "StatusChangedAt", "FinishedAt", "SalaryAt", "ClosedAt")
    select gen_random_uuid(), ${accountId}, number, status, ${pick('owners', Math.SQRT2)}, ${pick('car.ids', Math.SQRT2)}, ${pick('post.ids', Math.E)},
      moment, 30 * (1 + number % 8), moment - interval '1 hour', ended, ended, case when status in (4, 7) then ended end,
      case when status = 7 then ended end, case when status = 7 then ended end
    from car, post, generate_series(${first}::int, ${last}::int) number,
      lateral (select now() - interval '1 day' - (${latest}::int - number) * ${years}::int * interval '1 year' / ${latest}::int as spread) evenly,
      lateral (select case when number % 40 = 0 then 6 when number % 25 = 0 then 5 when number > ${last - 60}::int then number % 5 else 7 end as status,
        -- Within the hours of work.
        date_trunc('day', spread, 'Europe/Moscow') + interval '8 hours' + 0.45 * (spread - date_trunc('day', spread, 'Europe/Moscow')) as moment) made,
      lateral (select moment + interval '4 hours' as ended) work`)
  const lines = sql`"WorkOrder" o join generate_series(1, 4) place on place <= 1 + "OrderNumber" % 4, lateral (select "OrderNumber" * 5::bigint + place as number) line
    where o."AccountId" = ${accountId} and "OrderNumber" between ${first} and ${last}`
  await db.execute(sql`
    with service as (select array_agg("Id") ids, array_agg("Name") names from "CatalogService" where "AccountId" = ${accountId}),
      master as (select array_agg("Id") ids from "Master" where "AccountId" = ${accountId})
    insert into "WorkOrderServiceLine" ("Id", "OrderId", "SortOrder", "ServiceId", "ServiceName", "ClientPricingMode", "ClientPrice", "ClientQuantity",
      "MasterId", "MasterPricingMode", "MasterPercent", "MasterPay", "SalaryAt")
    select gen_random_uuid(), o."Id", place, ${pick('service.ids', Math.E)}, ${pick('service.names', Math.E)}, 0, 500 * (1 + number % 9), 1,
      ${pick('master.ids', Math.PI)}, 2, 40, 200 * (1 + number % 9), o."SalaryAt"
    from service, master, ${lines}`)
  await db.execute(sql`
    with part as (select array_agg("Name") names, array_agg("Article") articles from (select * from "WarehousePart" where "AccountId" = ${accountId} limit 500) known)
    insert into "WorkOrderPartLine" ("Id", "OrderId", "SortOrder", "Article", "Brand", "Name", "SupplierCode", "PurchasePrice", "SalePrice", "Quantity", "MarkupPercent")
    select gen_random_uuid(), o."Id", place, ${pick('articles', Math.PI)}, '', ${pick('names', Math.PI)}, 'manual', 500.5, 650.65, place, 30 from part, ${lines}`)
  await renewSearch(db, accountId, and(between(orders.OrderNumber, first, last))!)
}

/** What a shop has ordered in ten years. Two of five kinds are still in stock. */
export async function addParts(accountId: string, count: number) {
  await db.execute(sql`
    with part as (select array_agg("Name") names, array_agg("Brand") brands from "WarehousePart" where "AccountId" = ${accountId}),
      model as (select array_agg(make."Name" || ' ' || model."Name") names from "VehicleModel" model join "VehicleMake" make on make."Id" = "MakeId" where model."AccountId" is null)
    insert into "WarehousePart" ("Id", "AccountId", "Article", "Brand", "Name", "SupplierCode", "PurchasePrice", "OrderedQuantity", "ReceivedQuantity", "CurrentQuantity",
      "OrderedAt", "ReceivedAt")
    select gen_random_uuid(), ${accountId}, upper(left(md5(number::text), 3)) || ' ' || 1000 + number, ${pick('part.brands', Math.E)},
      ${pick('part.names', Math.E)} || ' ' || ${pick('model.names', Math.LN2)}, 'manual', 100 * (1 + number % 97), 12, 12, case when number % 5 < 2 then 1 + number % 12 else 0 end,
      moment - interval '1 day', moment
    from part, model, generate_series(1, ${count}::int) number, lateral (select now() - number * interval '10 years' / ${count}::int as moment) made`)
}

/** Closed shifts of 20 operations each, from before the sample shop's own. The last operation takes the surplus to the bank. */
export async function addCashShifts(accountId: string, count: number) {
  await db.execute(sql`
    insert into "CashShift" ("Id", "AccountId", "OpenedAt", "OpenedByName", "ClosedAt", "OpeningBalance", "ClosingBalance", "Discrepancy")
    select gen_random_uuid(), ${accountId}, opened, 'Ольга Климова', opened + interval '11 hours', 15000, 15000, 0
    from generate_series(1, ${count}::int) number,
      lateral (select date_trunc('day', now() - interval '32 days' - number * interval '10 years' / ${count}::int, 'Europe/Moscow') + interval '9 hours' as opened) day`)
  await db.execute(sql`
    with operation as (
      select "Id" shift, "OpenedAt" + place * interval '30 minutes' as moment, place, case when place % 7 = 3 then 1 else 0 end as type,
        100 * (5 + extract(day from "OpenedAt")::int * place % 40) as amount
      from "CashShift", generate_series(1, 19) place where "AccountId" = ${accountId} and "ClosedAt" < now() - interval '32 days'
    )
    insert into "CashOperation" ("Id", "AccountId", "ShiftId", "Type", "Amount", "Description", "PerformedByName", "CreatedAt")
    select gen_random_uuid(), ${accountId}::uuid, shift, type, amount, case type when 1 then 'Ветошь, перчатки, очиститель' else 'Оплата наличными' end, 'Ольга Климова', moment from operation
    union all
    select gen_random_uuid(), ${accountId}::uuid, shift, 2, sum(case type when 1 then -amount else amount end), 'Инкассация в банк', 'Ольга Климова', max(moment) + interval '30 minutes'
    from operation group by shift`)
}

/** What clients have asked for on the shop's website; the latest forty wait for an answer, and every third of the others has become an order. */
export async function addBookings(accountId: string, count: number) {
  await db.execute(sql`
    with client as (select array_agg("FirstName") names, array_agg("Phone") phones from "AutoServiceClient" where "AccountId" = ${accountId} and "ClientType" = 0 and "Phone" is not null),
      service as (select array_agg("Name") names from "CatalogService" where "AccountId" = ${accountId}),
      visit as (select array_agg("Id") ids from "WorkOrder" where "AccountId" = ${accountId} and "OrderNumber" <= 1000)
    insert into "BookingRequest" ("Id", "AccountId", "Status", "ConvertedToOrderId", "DesiredAt", "ClientName", "ClientPhone", "ServiceName", "CreatedAt")
    select gen_random_uuid(), ${accountId}, case when number <= 40 then 0 else 1 + number % 3 end, case when number > 40 and number % 3 = 1 then ${pick('visit.ids', Math.PI)} end,
      moment + interval '2 days', ${pick('client.names', Math.SQRT2)}, ${pick('client.phones', Math.SQRT2)}, ${pick('service.names', Math.E)}, moment
    from client, service, visit, generate_series(1, ${count}::int) number, lateral (select now() - number * interval '10 years' / ${count}::int as moment) made`)
}
