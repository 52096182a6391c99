/*
 * Fills one account with a fixed customer base, written through the `tx` it is given. Each card in
 * the three lists holds a client followed by that client's cars. The main function inserts the
 * client, uses the returned id to insert the cars, and uses each car's id to insert the advice
 * filed under its plate. Small helpers build the client fields, so a card states just what differs
 * from its kind. Dates and sources derive from a card's position, so the order of the lists is
 * itself data.
 */
import { eq } from 'drizzle-orm'
import { ClientType, Gender } from '../../records/clients'
import type { Queries } from '../core/database'
import { clients, clientSources } from '../tables/clients'
import { makeClient, makeRecommendation, makeVehicle } from './builders/clients'
import { daysAgo } from './daysAgo'
import { shopDay } from './shopClock'

/** The sample shop's clients, their vehicles, and what these will need next. */
export async function makeSampleClients(tx: Queries, accountId: string) {
  // The account's sources must be inserted before this runs. With none, the clients are still
  // created, each without a source. The query sets no order, so which source a given client gets
  // may differ between runs.
  const sources = await tx.select({ Id: clientSources.Id }).from(clientSources).where(eq(clientSources.AccountId, accountId))
  // The joined order fixes each card's index: people take 0 to 29, companies 30 to 35, proprietors
  // 36 to 39. Adding or moving a card shifts the dates and sources of others.
  const cards = [...people, ...companies, ...proprietors]
  // The index also sets the creation date. As 17 and the 40 cards share no factor, `(at * 17) %
  // 40` yields each number from 0 to 39 once, so no two clients share a day. Index 0 gives 2 days
  // ago, index 1 gives 17 * 9 + 2 = 155, index 3 gives 51 % 40 = 11 and so 101; the oldest is 39 *
  // 9 + 2 = 353. A card count divisible by 17 would break this: 51 cards would fall on just three
  // dates.
  for (const [at, [client, ...cars]] of cards.entries()) {
    // Spread over the year, in another order than the alphabet's.
    const CreatedAt = daysAgo(((at * 17) % cards.length) * 9 + 2)
    // The extra 1 in the modulus leaves some clients without a source: with four sources, indexes
    // 0 to 3 take one each, index 4 reads past the end and gets undefined, and index 5 starts
    // again. It also avoids a remainder by zero when there are no sources. `CreatedAt` and
    // `SourceId` come after the spread, so a card can't override them.
    const clientId = await makeClient(tx, accountId, { ...client, CreatedAt, SourceId: sources[at % (sources.length + 1)]?.Id })
    // A card may have no cars, as for someone still choosing one; the loop then does nothing.
    for (const [MakeName, ModelName, Year, LicensePlate, VIN, Mileage] of cars) {
      const vehicleId = await makeVehicle(tx, clientId, { MakeName, ModelName, Year, LicensePlate, VIN, Mileage, CreatedAt })
      // The plate must match its key in `recommendations` letter for letter, Cyrillic included. A
      // mismatch compiles and silently adds no advice. `advice` is spread last, so an entry could
      // name another author. Each `DueAtMileage` lies above its car's mileage in the cards, the
      // closest being 165,000 against 164,300, so check both when changing either.
      for (const advice of recommendations[LicensePlate] ?? []) await makeRecommendation(tx, vehicleId, { CreatedByUserName: 'Сергей Дорохов', ...advice })
    }
  }
}

/**
 * `Partial` lets the helpers return incomplete rows, so the compiler won't report a card that
 * lacks a column the table requires.
 */
type ClientFields = Partial<typeof clients.$inferInsert>
/**
 * Make, model, plate and VIN are all strings, and year and mileage both numbers, so swapping two
 * of a kind still compiles. The main function unpacks them in this order.
 */
type Car = [make: string, model: string, year: number, plate: string, vin: string, mileage: number]
type Card = [client: ClientFields, ...cars: Car[]]

/**
 * Sets no `ClientType`, leaving that to the insert, while the two helpers below set theirs. `more`
 * is spread last and wins over the positional values.
 */
const person = (LastName: string, FirstName: string, MiddleName: string, Phone: string, more: ClientFields = {}): ClientFields => ({
  LastName,
  FirstName,
  MiddleName,
  Phone,
  ...more,
})

/**
 * A company has no surname, so its short name fills `LastName` as well as `OrganizationShortName`,
 * and a dash stands in for `FirstName`. All the companies share one `KPP` and `ActsOnBasis` unless
 * `more` replaces them. The phone also has to come through `more`, as it isn't a parameter here.
 */
const company = (OrganizationShortName: string, OrganizationFullName: string, more: ClientFields): ClientFields => ({
  ClientType: ClientType.LegalEntity,
  LastName: OrganizationShortName,
  FirstName: '—',
  OrganizationShortName,
  OrganizationFullName,
  KPP: '779901001',
  ActsOnBasis: 'устава',
  ...more,
})

/**
 * Builds on a `person` result, keeping the real name and phone. `client` must be spread first, so
 * that the type set here wins over any it carries.
 */
const proprietor = (client: ClientFields, more: ClientFields): ClientFields => ({
  ...client,
  ClientType: ClientType.IndividualEntrepreneur,
  ActsOnBasis: 'свидетельства о государственной регистрации',
  ...more,
})

/**
 * Each bank is spread into cards whole, which keeps its three fields consistent: the correspondent
 * account ends in the last three digits of the BIK. A card's `AccountNumber` depends on the bank
 * too, because its ninth digit is a check digit computed with those three BIK digits. Moving a
 * card to the other bank therefore calls for a new account number.
 */
const northernCredit = { BankName: 'ПАО «Северный кредит»', BIK: '044525093', CorrespondentAccount: '30101810700000000093' }
const riverBank = { BankName: 'АО Банк «Заречье»', BIK: '044525091', CorrespondentAccount: '30101810100000000091' }

/**
 * Passport series, numbers and division codes are strings, which would keep leading zeros, and the
 * issue date is a plain ISO day. Where a card has two cars, both get the client's creation date.
 */
const people: Card[] = [
  [person('Абросимов', 'Игорь', 'Леонидович', '+7 (900) 555-02-24', { Notes: 'Просит звонить после шести вечера' }), ['Skoda', 'Octavia', 2018, 'К059ВМ77', 'XW8AD2NE7JH104729', 96400]],
  [person('Алёшина', 'Наталья', 'Викторовна', '+7 (900) 555-02-61'), ['Kia', 'Rio', 2019, 'У196ОК777', 'Z94C241BBKR169526', 61200]],
  [person('Беляев', 'Константин', 'Юрьевич', '+7 (900) 555-02-98', { PassportSeries: '4509', PassportNumber: '217340', PassportIssuedBy: 'Отделом внутренних дел района Заречный', PassportIssuedAt: '2008-06-19', PassportDivisionCode: '990-041' }), ['Toyota', 'Camry', 2017, 'Н333ХЕ750', 'XW7BF4FK60S234323', 148900], ['LADA', '4x4', 2014, 'А470МВ197', 'XTA212140E0299120', 87300]],
  [person('Васильева', 'Ирина', 'Павловна', '+7 (900) 555-02-45'), ['Hyundai', 'Creta', 2021, 'Р607ТА150', 'Z94G2811DMR363917', 38700]],
  [person('Гаврилов', 'Антон', 'Сергеевич', '+7 (900) 555-02-82'), ['Volkswagen', 'Polo', 2016, 'Е744ЕХ99', 'XW8ZZZ61ZGG428714', 121500]],
  [person('Голубева', 'Екатерина', 'Дмитриевна', '+7 (900) 555-02-29'), ['Nissan', 'Qashqai', 2017, 'Т881РУ799', 'SJNFAAJ115U493511', 84100]],
  [person('Давыдов', 'Руслан', 'Маратович', '+7 (900) 555-02-66', { AdditionalPhone: '+7 (900) 555-07-11', Notes: 'Только оригинальные запчасти' }), ['BMW', 'X5', 2019, 'М019АТ790', 'X4XKS494000558308', 102300]],
  [person('Ежова', 'Марина', 'Алексеевна', '+7 (900) 555-02-13', { PassportSeries: '4615', PassportNumber: '804127', PassportIssuedBy: 'Отделением миграционной службы по Лесному району', PassportIssuedAt: '2015-03-04', PassportDivisionCode: '990-017' }), ['Renault', 'Logan', 2015, 'Х156НС199', 'X7L4SREA485623105', 133800]],
  [person('Емельянов', 'Пётр', 'Кириллович', '+7 (900) 555-02-50'), ['LADA', 'Granta', 2020, 'О293УР190', 'XTA219010L0687902', 52900]],
  [person('Жданов', 'Вадим', 'Олегович', '+7 (900) 555-03-87'), ['Ford', 'Focus', 2013, 'В430КО177', 'Z6F4XXEEC64752699', 187200]],
  [person('Зимина', 'Анна', 'Романовна', '+7 (900) 555-03-34'), ['Chery', 'Tiggo 7 Pro', 2022, 'С567СН50', 'LVVDB21B7ND817496', 29600]],
  [person('Игнатьев', 'Семён', 'Борисович', '+7 (900) 555-03-71'), ['LADA', 'Vesta', 2018, 'К704ВМ77', 'XTAGFL110JY882293', 94800]],
  [person('Калинина', 'Светлана', 'Игоревна', '+7 (900) 555-03-18'), ['Mazda', 'CX-5', 2016, 'У841ОК777', 'RUMKE897890947090', 109700]],
  [person('Карпов', 'Денис', 'Валерьевич', '+7 (900) 555-03-55'), ['Mitsubishi', 'Outlander', 2014, 'Н978ХЕ750', 'JMBXTGF3WEZ131887', 164300]],
  [person('Колесников', 'Артур', 'Геннадьевич', '+7 (900) 555-03-92'), ['Mercedes-Benz', 'E-Class', 2015, 'А116МВ197', 'WDD2120361A196684', 139500]],
  [person('Королёва', 'Юлия', 'Андреевна', '+7 (900) 555-03-39'), ['Kia', 'Sportage', 2018, 'Р253ТА150', 'XWEPH81ABJ0261481', 77900]],
  [person('Ларин', 'Михаил', 'Степанович', '+7 (900) 555-03-76'), ['УАЗ', 'Patriot', 2016, 'Е390ЕХ99', 'XTT316300G1326278', 98600]],
  [person('Лукьянова', 'Вера', 'Николаевна', '+7 (900) 555-03-23', { Notes: 'Выбирает машину, просит осмотреть перед покупкой' })],
  [person('Медведев', 'Григорий', 'Ильич', '+7 (900) 555-04-60', { Notes: 'Сын ездит на Niva, забирает её сам' }), ['Chevrolet', 'Cruze', 2012, 'Т527РУ799', 'XUFJF695JC3391075', 176400], ['Chevrolet', 'Niva', 2011, 'М664АТ790', 'X9L212300B0455872', 142100]],
  [person('Назарова', 'Ольга', 'Тимофеевна', '+7 (900) 555-04-97'), ['Hyundai', 'Solaris', 2019, 'Х801НС199', 'Z94K241CBKR520669', 68800]],
  [person('Орехов', 'Станислав', 'Вячеславович', '+7 (900) 555-04-44'), ['Audi', 'A4', 2011, 'О938УР190', 'WAUZZZ8K9BA585466', 203600]],
  [person('Панфилов', 'Алексей', 'Фёдорович', '+7 (900) 555-04-81'), ['Renault', 'Duster', 2017, 'В076КО177', 'X7LHSRGAN55650263', 112900]],
  [person('Рогова', 'Людмила', 'Аркадьевна', '+7 (900) 555-04-28'), ['LADA', 'Kalina', 2013, 'С213СН50', 'XTA219210D0715060', 81500]],
  [person('Савельев', 'Егор', 'Максимович', '+7 (900) 555-04-65'), ['Geely', 'Coolray', 2021, 'К350ВМ77', 'L6T7822Z5MA779857', 47300]],
  [person('Сафронов', 'Никита', 'Евгеньевич', '+7 (900) 555-04-12'), ['Haval', 'Jolion', 2022, 'У487ОК777', 'XZGFF04A2NA844654', 35100]],
  [person('Тихонова', 'Дарья', 'Владимировна', '+7 (900) 555-04-49', { AdditionalPhone: '+7 (900) 555-07-26' }), ['Honda', 'CR-V', 2008, 'Н624ХЕ750', 'SHSRE58708U909451', 218700]],
  [person('Ушаков', 'Виталий', 'Анатольевич', '+7 (900) 555-04-86', { PassportSeries: '4511', PassportNumber: '390652', PassportIssuedBy: 'Отделом внутренних дел района Заречный', PassportIssuedAt: '2010-11-23', PassportDivisionCode: '990-041' }), ['Toyota', 'Land Cruiser Prado', 2014, 'А761МВ197', 'JTEBX3FJ80K974248', 171200]],
  [person('Фомина', 'Елена', 'Святославовна', '+7 (900) 555-05-33'), ['Skoda', 'Rapid', 2016, 'Р898ТА150', 'XW8AC2NH2GK159045', 104600]],
  [person('Щербаков', 'Роман', 'Петрович', '+7 (900) 555-05-70'), ['Subaru', 'Forester', 2014, 'Е036ЕХ99', 'JF1SJ9LC5EG223842', 156800]],
  [person('Яшина', 'Полина', 'Глебовна', '+7 (900) 555-05-17'), ['Opel', 'Astra', 2010, 'Т173РУ799', 'W0LPE6DC9A1288639', 169900]],
]

/**
 * The registration numbers carry correct check digits, so new ones should be computed, not typed
 * at random. For INN 7799012346, the first nine digits times the weights 2, 4, 10, 3, 5, 9, 4, 6,
 * 8 add up to 226, and 226 % 11 = 6, the last digit. No code here declines names: a changed
 * director needs both the nominative and the genitive edited, and `DirectorGender` kept in step.
 */
const companies: Card[] = [
  [
    company('ООО «Лесная пекарня»', 'Общество с ограниченной ответственностью «Лесная пекарня»', {
      INN: '7799012346',
      OGRN: '1127799104575',
      DirectorFullName: 'Соболева Инна Георгиевна',
      DirectorFullNameGenitive: 'Соболевой Инны Георгиевны',
      DirectorPosition: 'Генеральный директор',
      DirectorPositionGenitive: 'Генерального директора',
      DirectorGender: Gender.Female,
      LegalAddress: 'Московская область, г. Заречный, ул. Мельничная, д. 4',
      ...riverBank,
      AccountNumber: '40702810900000010345',
      Phone: '+7 (900) 555-05-54',
      Notes: 'Машины нужны к пяти утра: отдаём с вечера',
    }),
    ['ГАЗ', 'ГАЗель NEXT', 2018, 'М310АТ790', 'X96A21R22J2353436', 214500],
    ['ГАЗ', 'ГАЗель NEXT', 2020, 'Х447НС199', 'X96A21R22L2418233', 138200],
    ['LADA', 'Largus', 2019, 'О584УР190', 'XTARS045LK1483030', 121700],
  ],
  [
    company('ООО «Такси Маяк»', 'Общество с ограниченной ответственностью «Такси Маяк»', {
      INN: '7799017513',
      OGRN: '1137799143680',
      DirectorFullName: 'Гришин Олег Матвеевич',
      DirectorFullNameGenitive: 'Гришина Олега Матвеевича',
      DirectorPosition: 'Генеральный директор',
      DirectorPositionGenitive: 'Генерального директора',
      DirectorGender: Gender.Male,
      LegalAddress: 'Московская область, г. Заречный, Вокзальная пл., д. 2, оф. 11',
      ...northernCredit,
      AccountNumber: '40702810200000011116',
      Phone: '+7 (900) 555-05-91',
      AdditionalPhone: '+7 (900) 555-07-38',
      Notes: 'Оплата раз в месяц по счёту',
    }),
    ['Hyundai', 'Solaris', 2021, 'В721КО177', 'Z94K241CBMR547827', 142600],
    ['Hyundai', 'Solaris', 2021, 'С858СН50', 'Z94K241CBMR612624', 151900],
    ['Kia', 'Rio', 2020, 'К995ВМ77', 'Z94C241BBLR677421', 188300],
    ['Skoda', 'Octavia', 2019, 'У133ОК777', 'XW8AD2NE7KH742218', 231400],
  ],
  [
    company('ООО «СтройДвор»', 'Общество с ограниченной ответственностью «СтройДвор»', {
      INN: '7799022680',
      OGRN: '1147799182794',
      DirectorFullName: 'Латыпов Ренат Фаритович',
      DirectorFullNameGenitive: 'Латыпова Рената Фаритовича',
      DirectorPosition: 'Директор',
      DirectorPositionGenitive: 'Директора',
      DirectorGender: Gender.Male,
      LegalAddress: 'Московская область, г. Заречный, Промышленный пр-д, д. 17, стр. 3',
      ...riverBank,
      AccountNumber: '40702810700000011887',
      Phone: '+7 (900) 555-05-38',
    }),
    ['Ford', 'Transit', 2017, 'Н270ХЕ750', 'Z6FXXXESF5X807015', 196800],
  ],
  [
    company('МУП «Зареченский водоканал»', 'Муниципальное унитарное предприятие «Зареченский водоканал»', {
      INN: '7799027857',
      OGRN: '1157799221909',
      DirectorFullName: 'Черных Валентин Егорович',
      DirectorFullNameGenitive: 'Черных Валентина Егоровича',
      DirectorPosition: 'Директор',
      DirectorPositionGenitive: 'Директора',
      DirectorGender: Gender.Male,
      LegalAddress: 'Московская область, г. Заречный, ул. Набережная, д. 31',
      ...northernCredit,
      AccountNumber: '40702810000000012658',
      Phone: '+7 (900) 555-05-75',
    }),
    ['УАЗ', 'Patriot', 2019, 'А407МВ197', 'XTT316300K1871812', 73400],
    ['LADA', '4x4', 2017, 'Р544ТА150', 'XTA212140H0936609', 92200],
  ],
  [
    company('ГБУЗ «Лесная поликлиника»', 'Государственное бюджетное учреждение здравоохранения «Лесная поликлиника»', {
      INN: '7799033025',
      OGRN: '1167799261013',
      DirectorFullName: 'Мартынова Алла Денисовна',
      DirectorFullNameGenitive: 'Мартыновой Аллы Денисовны',
      DirectorPosition: 'Главный врач',
      DirectorPositionGenitive: 'Главного врача',
      DirectorGender: Gender.Female,
      LegalAddress: 'Московская область, г. Заречный, ул. Лесная, д. 50',
      ...riverBank,
      AccountNumber: '40702810700000013429',
      Phone: '+7 (900) 555-05-22',
      IsBudgetOrganization: true,
    }),
    ['Volkswagen', 'Tiguan', 2018, 'Е681ЕХ99', 'XW8ZZZ5NZJG121406', 117300],
  ],
  [
    company('АО «Приборсервис»', 'Акционерное общество «Приборсервис»', {
      INN: '7799038190',
      OGRN: '1177799300128',
      DirectorFullName: 'Дьяконов Леонид Эдуардович',
      DirectorFullNameGenitive: 'Дьяконова Леонида Эдуардовича',
      DirectorPosition: 'Генеральный директор',
      DirectorPositionGenitive: 'Генерального директора',
      DirectorGender: Gender.Male,
      LegalAddress: 'Московская область, г. Заречный, ул. Заводская, д. 8, корп. 2',
      ...northernCredit,
      AccountNumber: '40702810100000014200',
      Phone: '+7 (900) 555-05-59',
    }),
    ['Toyota', 'Camry', 2020, 'Т818РУ799', 'XW7BF4FK60S186203', 89500],
  ],
]

/**
 * A proprietor's INN has twelve digits, the last two being check digits, and an `OGRNIP` takes the
 * place of a company's `OGRN`. `FullNameGenitive` must follow the name passed to `person`.
 */
const proprietors: Card[] = [
  [
    proprietor(person('Арутюнян', 'Карен', 'Суренович', '+7 (900) 555-06-96'), {
      FullNameGenitive: 'Арутюняна Карена Суреновича',
      INN: '779900145739',
      OGRNIP: '315779900020456',
      LegalAddress: 'Московская область, г. Заречный, ул. Садовая, д. 12, кв. 7',
      ...northernCredit,
      AccountNumber: '40802810500000020671',
    }),
    ['ГАЗ', 'ГАЗель Business', 2015, 'М955АТ790', 'X96330200F2251000', 247100],
  ],
  [
    proprietor(person('Борисенко', 'Татьяна', 'Львовна', '+7 (900) 555-06-43'), {
      FullNameGenitive: 'Борисенко Татьяны Львовны',
      INN: '779900207079',
      OGRNIP: '316779900029160',
      LegalAddress: 'Московская область, г. Заречный, ул. Полевая, д. 3',
      ...riverBank,
      AccountNumber: '40802810800000021224',
    }),
    ['LADA', 'Largus', 2017, 'Х093НС199', 'XTARS045LH1315797', 163900],
  ],
  [
    proprietor(person('Кудряшов', 'Филипп', 'Антонович', '+7 (900) 555-06-80'), {
      FullNameGenitive: 'Кудряшова Филиппа Антоновича',
      INN: '779900268360',
      OGRNIP: '317779900037871',
      LegalAddress: 'Московская область, г. Заречный, ул. Лесная, д. 18, кв. 44',
      ...northernCredit,
      AccountNumber: '40802810500000021777',
    }),
    ['Renault', 'Duster', 2019, 'О230УР190', 'X7LHSRGAN25380594', 84700],
  ],
  [
    proprietor(person('Трофимов', 'Аркадий', 'Семёнович', '+7 (900) 555-06-27'), {
      FullNameGenitive: 'Трофимова Аркадия Семёновича',
      INN: '779900329670',
      OGRNIP: '318779900046585',
      LegalAddress: 'Московская область, г. Заречный, пер. Кузнечный, д. 9',
      ...riverBank,
      AccountNumber: '40802810900000022330',
    }),
    ['Nissan', 'X-Trail', 2013, 'В367КО177', 'Z8NTBNT316S445391', 181600],
  ],
]

/**
 * Flips the sign so that entries can state days ahead: `inDays(45)` calls `shopDay(-45)`. It must
 * stay above the table, which calls it while the module loads. Advice with its own `CreatedAt` has
 * to be younger than its car: Х801НС199 sits at index 19, so it was added 3 * 9 + 2 = 29 days ago,
 * and its advice 12 days ago. Reordering the cards can upset that.
 */
const inDays = (days: number) => shopDay(-days)

/** By the vehicle's plate. */
const recommendations: Record<string, Parameters<typeof makeRecommendation>[2][]> = {
  К059ВМ77: [{ Text: 'Заменить масло в DSG', DueAtMileage: 100_000 }, { Text: 'Проверить передние тормозные диски: осталось около миллиметра', DueAt: inDays(45) }],
  У196ОК777: [{ Text: 'Заменить тормозную жидкость', DueAt: inDays(20) }],
  Н333ХЕ750: [{ Text: 'Заменить ремень навесного оборудования', DueAtMileage: 155_000, DueAt: inDays(60) }],
  Е744ЕХ99: [{ Text: 'Заменить помпу вместе с ремнём ГРМ', DueAtMileage: 125_000 }],
  М019АТ790: [{ Text: 'Течь сальника переднего редуктора, пока терпимо: осмотреть' }],
  В430КО177: [
    { Text: 'Задние амортизаторы потеют, заменить парой', DueAtMileage: 190_000 },
    { Text: 'Заменить свечи зажигания', CreatedAt: daysAgo(150), CompletedAt: daysAgo(31) },
  ],
  К704ВМ77: [{ Text: 'Заменить ремень ГРМ и ролики', DueAtMileage: 100_000 }],
  Н978ХЕ750: [{ Text: 'Заменить масло в вариаторе', DueAtMileage: 165_000, DueAt: inDays(14) }],
  Х801НС199: [{ Text: 'Износ передних колодок 70 %', DueAt: inDays(30), CreatedAt: daysAgo(12) }],
  О938УР190: [{ Text: 'Цепь ГРМ шумит на холодную: проверить натяжитель', DueAtMileage: 205_000 }],
  М310АТ790: [{ Text: 'Подтянуть рулевые тяги, проверить развал', DueAt: inDays(7) }, { Text: 'Заменить сцепление', CreatedAt: daysAgo(90), CompletedAt: daysAgo(40) }],
  В721КО177: [{ Text: 'Заменить шаровые опоры', DueAtMileage: 145_000 }],
}
