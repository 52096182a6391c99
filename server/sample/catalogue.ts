/*
 * Fills an account with the sample shop's services, bundles, diagnostic nodes, posts, masters and
 * warehouse, from the lists further down. The services go in first, because the bundles name them
 * in words and need their ids. Dates are counted back from now, mostly by a row's place in its
 * list, so moving a row also changes its age. What is returned lets the caller build on these rows
 * without reading them again.
 */
import type { Queries } from '../core/database'
import { diagnosticNodes, posts, services } from '../tables/catalogues'
import { masters, warehouseParts } from '../tables/finance'
import { newId } from '../tables/ids'
import { makeBundle } from './builders/catalogues'
import { daysAgo } from './daysAgo'

/** What the sample shop offers, who works there and what lies in its stock. */
export async function makeSampleCatalogue(tx: Queries, accountId: string) {
  // Ids are made here and not left to the table, since the bundles need them next. The first
  // service is 360 days old, the second 359, and so on, so the list runs from oldest to newest.
  // The price stays on these objects for whoever uses the returned services.
  const ownServices = serviceNames.map(([Name, price], at) => ({ Id: newId(), AccountId: accountId, Name, price, CreatedAt: daysAgo(360 - at) }))
  // Must come before the bundles, whose items hold the ids of these rows.
  await tx.insert(services).values(ownServices)
  // The map leads from a service's name to its id. Names therefore have to be unique in the list:
  // of two equal ones the map would keep only the later id.
  await makeBundles(tx, accountId, new Map(ownServices.map(({ Id, Name }) => [Name, Id])))
  // Numbered from 1, unlike the items of a bundle, which makeBundle numbers from 0.
  await tx.insert(diagnosticNodes).values(nodeNames.map((Name, at) => ({ AccountId: accountId, Name, SortOrder: at + 1 })))

  // No ids are set for these rows, so returning() is what brings them back to the caller, together
  // with any other values the database has filled in.
  const ownPosts = await tx.insert(posts).values(postNames.map((Name, at) => ({ AccountId: accountId, Name, SortOrder: at + 1 }))).returning()
  // The cards are tuples, taken apart here by position. The rows come back with their ids, as with
  // the posts.
  const ownMasters = await tx
    .insert(masters)
    .values(masterCards.map(([FullName, Phone, Notes]) => ({ AccountId: accountId, FullName, Phone, Notes })))
    .returning()
  // The index goes to deliver, which works out the dates and quantities from it.
  const ownParts = await tx.insert(warehouseParts).values(stock.map((part, at) => ({ AccountId: accountId, ...deliver(part, at) }))).returning()
  // The age is taken out of the part and becomes OrderedAt. The article also serves as OfferKey,
  // which the stock above does not set. Quantities that an entry leaves out are left to the table.
  // These rows are not returned, so the caller sees only the parts from the stock list.
  await tx.insert(warehouseParts).values(onOrder.map(({ age, ...part }) => ({ AccountId: accountId, OfferKey: part.Article, OrderedAt: daysAgo(age), ...part })))
  // The services are the objects built above, with their prices; the other three are rows as the
  // database has returned them.
  return { services: ownServices, posts: ownPosts, masters: ownMasters, parts: ownParts }
}

/**
 * Turns the bundle cards into rows through makeBundle, which gives each bundle its id and writes
 * its items one after another.
 */
async function makeBundles(tx: Queries, accountId: string, serviceIds: Map<string, string>) {
  // A card may have no parts, hence the empty default. What remains in card after works and parts
  // are taken out goes to the bundle's row as it is.
  for (const [at, { works, parts = [], ...card }] of bundleCards.entries()) {
    // The first card is 200 days old and the next 201, so the list runs from newest to oldest, the
    // other way round from the services. Works come before parts and share one numbering: the
    // three works of ТО-1 get SortOrder 0 to 2, its three parts 3 to 5. A quantity left out
    // becomes 1, while a price of null stays null, as a default replaces only undefined.
    await makeBundle(tx, accountId, {
      ...card,
      CreatedAt: daysAgo(200 + at),
      items: [
        ...works.map(([service, DefaultPrice, DefaultQuantity = 1]) => ({ ServiceId: serviceIds.get(service), DefaultPrice, DefaultQuantity })),
        ...parts.map(([PartName, PartArticle, DefaultPrice, DefaultQuantity = 1]) => ({ PartName, PartArticle, DefaultPrice, DefaultQuantity })),
      ],
    })
  }
}

/** The shop orders every other day, and a part arrives a day later. */
function deliver([Name, Brand, Article, PurchasePrice, ordered, left = ordered]: StockPart, at: number) {
  // The latest row is 0.3 days old, the next 2.3, then 4.3.
  const age = 2 * at + 0.3
  // Only the first row fails this, at 0.3 days. Its arrival would lie 0.7 days ahead, so it is
  // still awaited.
  const hasArrived = age > 1
  // The first row, two brake pads, gets 2 ordered, 0 received, 0 in stock and no arrival date. The
  // second, motor oil, gets 12 ordered, 12 received and 9 in stock, ordered 2.3 days ago and
  // received 1.3 days ago. While a part is awaited, what the list says is left does not count.
  return {
    Name,
    Brand,
    Article,
    PurchasePrice,
    SupplierCode: 'manual',
    OrderedQuantity: ordered,
    ReceivedQuantity: hasArrived ? ordered : 0,
    CurrentQuantity: hasArrived ? left : 0,
    OrderedAt: daysAgo(age),
    ReceivedAt: hasArrived ? daysAgo(age - 1) : null,
  }
}

/** With the usual price, for some of an hour. */
const serviceNames: [name: string, price: number][] = [
  ['Замена масла и масляного фильтра', 900],
  ['Замена воздушного фильтра', 300],
  ['Замена салонного фильтра', 400],
  ['Замена топливного фильтра', 800],
  ['Замена свечей зажигания', 1200],
  ['Замена ремня ГРМ с роликами', 7500],
  ['Замена цепи ГРМ', 18000],
  ['Замена помпы', 4500],
  ['Замена ремня навесного оборудования', 1500],
  ['Замена прокладки клапанной крышки', 2500],
  ['Замена опоры двигателя', 2200],
  ['Съём и установка двигателя', 25000],
  ['Чистка дроссельной заслонки с адаптацией', 1800],
  ['Промывка форсунок на стенде', 3500],
  ['Замер компрессии', 1500],
  ['Замена термостата', 2500],
  ['Замена радиатора охлаждения', 4500],
  ['Замена охлаждающей жидкости', 1800],
  ['Замена передних тормозных колодок', 1500],
  ['Замена задних тормозных колодок', 1600],
  ['Замена передних тормозных дисков и колодок', 3000],
  ['Замена задних тормозных дисков и колодок', 3200],
  ['Замена тормозной жидкости', 1500],
  ['Ремонт тормозного суппорта', 2800],
  ['Регулировка стояночного тормоза', 900],
  ['Замена переднего амортизатора', 2500],
  ['Замена заднего амортизатора', 1500],
  ['Замена пружины подвески', 2400],
  ['Замена шаровой опоры', 1400],
  ['Замена стойки стабилизатора', 800],
  ['Замена втулок стабилизатора', 1000],
  ['Замена сайлентблоков переднего рычага', 2600],
  ['Замена переднего рычага в сборе', 1800],
  ['Замена ступичного подшипника', 3200],
  ['Замена рулевого наконечника', 900],
  ['Замена рулевой тяги', 1600],
  ['Замена рулевой рейки', 7000],
  ['Развал-схождение', 2500],
  ['Замена сцепления', 9500],
  ['Замена масла в МКПП', 1300],
  ['Частичная замена масла в АКПП', 3000],
  ['Аппаратная замена масла в АКПП', 6500],
  ['Замена пыльника ШРУСа', 2400],
  ['Замена ШРУСа', 2800],
  ['Компьютерная диагностика', 1500],
  ['Диагностика ходовой части', 1000],
  ['Диагностика электрооборудования', 2000],
  ['Осмотр автомобиля перед покупкой', 3500],
  ['Замена аккумулятора', 600],
  ['Замена стартера', 2800],
  ['Ремонт генератора', 4500],
  ['Замена лампы ближнего света', 500],
  ['Регулировка света фар', 900],
  ['Заправка кондиционера', 2900],
  ['Антибактериальная обработка кондиционера', 1500],
  ['Шиномонтаж и балансировка R15, комплект', 2400],
  ['Шиномонтаж и балансировка R16, комплект', 2800],
  ['Шиномонтаж и балансировка R17, комплект', 3200],
  ['Ремонт прокола шины', 500],
  ['Замена глушителя', 2200],
  ['Сварочные работы', 2500],
  ['Слесарные работы', 2000],
]

/**
 * Apart from works and parts, the keys are spread into the bundle's row, so they have to carry the
 * names of its columns.
 */
interface BundleCard {
  Name: string
  Description?: string
  /**
   * Left out, it becomes true in makeBundle. The spring offer sets it to false, to have one bundle
   * that is out of use.
   */
  IsActive?: boolean
  /**
   * The service must be spelled exactly as in serviceNames. A name not found there gives no
   * ServiceId, and makeBundle would then write the item as a part, an oil filter. The price is the
   * bundle's own and may differ from the usual one: the pump costs 4,500 alone and 1,500 within
   * the timing belt bundle, and the suspension check is 0 in ТО-1. A quantity may be a fraction,
   * as the 0.5 for the electrical check.
   */
  works: [service: string, price: number, quantity?: number][]
  /**
   * A null article leaves open which part it will be, and a null price goes with parts whose cost
   * depends on the car, such as brake discs. Only the brake fluid names its article, the same as
   * in the stock list. Oil is sold by the litre, so 4.5 at 950 comes to 4,275.
   */
  parts?: [name: string, article: string | null, price: number | null, quantity?: number][]
}

/** Latest first. */
const bundleCards: BundleCard[] = [
  {
    Name: 'ТО-1',
    Description: 'Каждые 10 000 км',
    works: [['Замена масла и масляного фильтра', 900], ['Замена салонного фильтра', 400], ['Диагностика ходовой части', 0]],
    parts: [['Масло моторное 5W-40, розлив, л', null, 950, 4.5], ['Фильтр масляный', null, 690], ['Фильтр салонный', null, 890]],
  },
  {
    Name: 'ТО-2',
    Description: 'Каждые 30 000 км',
    works: [
      ['Замена масла и масляного фильтра', 900],
      ['Замена воздушного фильтра', 300],
      ['Замена салонного фильтра', 400],
      ['Замена свечей зажигания', 1200],
      ['Замена тормозной жидкости', 1500],
      ['Диагностика ходовой части', 0],
    ],
    parts: [
      ['Масло моторное 5W-40, розлив, л', null, 950, 4.5],
      ['Фильтр масляный', null, 690],
      ['Фильтр воздушный', null, 980],
      ['Фильтр салонный', null, 890],
      ['Свеча зажигания', null, 420, 4],
      ['Жидкость тормозная DOT 4, 1 л', '03.9901-5802.2', 1150],
    ],
  },
  {
    Name: 'Замена масла',
    works: [['Замена масла и масляного фильтра', 900]],
    parts: [['Масло моторное 5W-40, розлив, л', null, 950, 4.5], ['Фильтр масляный', null, 690]],
  },
  {
    Name: 'ГРМ под ключ',
    Description: 'Ремень, ролики, помпа и новый антифриз',
    works: [['Замена ремня ГРМ с роликами', 7500], ['Замена помпы', 1500], ['Замена охлаждающей жидкости', 900]],
    parts: [['Комплект ремня ГРМ с помпой', null, null], ['Антифриз G12+, 5 кг', null, 1490]],
  },
  {
    Name: 'Передние тормоза',
    Description: 'Диски, колодки и обслуживание суппортов',
    works: [['Замена передних тормозных дисков и колодок', 3000]],
    parts: [['Диск тормозной передний', null, null, 2], ['Колодки тормозные передние', null, null], ['Смазка для суппортов', null, 180]],
  },
  {
    Name: 'Задние тормоза',
    works: [['Замена задних тормозных дисков и колодок', 3200]],
    parts: [['Диск тормозной задний', null, null, 2], ['Колодки тормозные задние', null, null]],
  },
  {
    Name: 'Передние стойки в сборе',
    works: [['Замена переднего амортизатора', 2500, 2], ['Развал-схождение', 2500]],
    parts: [['Амортизатор передний', null, null, 2], ['Опора стойки', null, null, 2]],
  },
  {
    Name: 'Сцепление под ключ',
    works: [['Замена сцепления', 9500], ['Замена масла в МКПП', 0]],
    parts: [['Комплект сцепления', null, null], ['Масло трансмиссионное 75W-90, розлив, л', null, 1100, 2.2]],
  },
  {
    Name: 'Подготовка к зиме',
    Description: 'Проверка аккумулятора, антифриза и света',
    works: [['Диагностика электрооборудования', 2000, 0.5], ['Регулировка света фар', 900]],
    parts: [['Жидкость стеклоомывателя −30 °C, 5 л', null, 390]],
  },
  {
    Name: 'Кондиционер к сезону',
    works: [['Заправка кондиционера', 2900], ['Антибактериальная обработка кондиционера', 1200], ['Замена салонного фильтра', 400]],
    parts: [['Фильтр салонный', null, 890]],
  },
  { Name: 'Сезонная смена шин R16', works: [['Шиномонтаж и балансировка R16, комплект', 2800]] },
  {
    Name: 'Весенняя акция: масло и диагностика',
    Description: 'До 31 мая',
    IsActive: false,
    works: [['Замена масла и масляного фильтра', 0], ['Компьютерная диагностика', 750]],
  },
]

/**
 * The order here is the order stored: the engine gets SortOrder 1, tyres and wheels 15. A new node
 * put in the middle moves all that follow.
 */
const nodeNames = [
  'Двигатель',
  'Система охлаждения',
  'Ремни и ролики',
  'Свечи и катушки зажигания',
  'Аккумулятор и генератор',
  'Коробка передач и сцепление',
  'Приводы и ШРУСы',
  'Передняя подвеска',
  'Задняя подвеска',
  'Рулевое управление',
  'Передние тормоза',
  'Задние тормоза',
  'Выхлопная система',
  'Освещение',
  'Шины и диски',
]

/**
 * Exported, so that other code can refer to the posts by these names. The place in the list
 * becomes SortOrder, from 1.
 */
export const postNames = ['Подъёмник 1', 'Подъёмник 2', 'Подъёмник 3', 'Развал-схождение', 'Шиномонтаж']

/**
 * Name, phone and notes, in the order in which the insert takes them apart. Notes may be null,
 * which one card shows.
 */
const masterCards: [name: string, phone: string, notes: string | null][] = [
  ['Абрамов Денис Олегович', '+7 (900) 555-01-12', 'Моторист'],
  ['Гусев Павел Андреевич', '+7 (900) 555-01-17', 'Ходовая часть, тормоза'],
  ['Ерёмин Артём Викторович', '+7 (900) 555-01-23', 'Автоэлектрик, диагност'],
  ['Климова Ольга Сергеевна', '+7 (900) 555-01-08', 'Приёмка'],
  ['Мельник Руслан Игоревич', '+7 (900) 555-01-31', 'Развал-схождение, шиномонтаж'],
  ['Семёнов Илья Николаевич', '+7 (900) 555-01-36', null],
  ['Хасанов Тимур Рашидович', '+7 (900) 555-01-44', 'Коробки передач. По субботам не работает'],
]

/**
 * Read by position in deliver, so the order of the members matters. Without the last number
 * nothing has been used and all that was ordered is left; 0 is a real value and means used up. The
 * cabin filter CU 1829 has 4 and 0: four were received and none is in stock. The last number
 * should not exceed the one before it, as nothing checks this.
 */
type StockPart = [name: string, brand: string, article: string, purchasePrice: number, ordered: number, left?: number]

/** Latest first. */
const stock: StockPart[] = [
  ['Колодки тормозные передние', 'Brembo', 'P 85 075', 3400, 2],
  ['Масло моторное Genesis Armortech 5W-40, 4 л', 'Лукойл', '3148675', 2350, 12, 9],
  ['Фильтр масляный', 'MANN-FILTER', 'W 811/80', 520, 10, 7],
  ['Фильтр масляный', 'MANN-FILTER', 'W 712/95', 780, 6, 4],
  ['Фильтр масляный', 'MANN-FILTER', 'W 75/3', 420, 8, 5],
  ['Фильтр масляный', 'MANN-FILTER', 'W 914/2', 330, 8, 8],
  ['Фильтр масляный', 'Toyota', '90915-YZZE1', 640, 4, 1],
  ['Фильтр воздушный', 'Hyundai/Kia', '28113-1R100', 690, 5, 3],
  ['Фильтр воздушный', 'MANN-FILTER', 'C 15 008', 780, 3, 2],
  ['Фильтр салонный угольный', 'MANN-FILTER', 'CUK 26 009', 1250, 4, 3],
  ['Фильтр салонный', 'Hyundai/Kia', '97133-4L000', 720, 6, 2],
  ['Фильтр салонный', 'MANN-FILTER', 'CU 1829', 560, 4, 0],
  ['Фильтр топливный', 'MANN-FILTER', 'WK 612/5', 480, 3, 3],
  ['Свеча зажигания', 'NGK', 'LZKR6B-10E', 310, 24, 16],
  ['Свеча зажигания иридиевая', 'Denso', 'SK20R11', 980, 8, 4],
  ['Свеча зажигания', 'Bosch', '0 242 235 666', 240, 16, 12],
  ['Катушка зажигания', 'Hyundai/Kia', '27301-2B010', 2450, 2, 1],
  ['Масло моторное Helix Ultra 5W-40, 4 л', 'Shell', '550052679', 3450, 8, 5],
  ['Масло моторное 8100 X-clean+ 5W-30, 5 л', 'Motul', '106377', 6100, 3, 2],
  ['Масло трансмиссионное 75W-90, 1 л', 'ZIC', '132629', 870, 6, 4],
  ['Жидкость для АКПП SP-III, 1 л', 'Hyundai/Kia', '04500-00100', 790, 12, 5],
  ['Антифриз G12+ красный, 5 кг', 'Felix', '430206032', 1150, 6, 4],
  ['Жидкость тормозная DOT 4, 1 л', 'ATE', '03.9901-5802.2', 850, 6, 3],
  ['Колодки тормозные передние', 'TRW', 'GDB3548', 2150, 4, 2],
  ['Колодки тормозные задние', 'TRW', 'GDB3550', 1980, 3, 2],
  ['Диск тормозной передний', 'Brembo', '09.9145.11', 3900, 4, 2],
  ['Диск тормозной передний', 'TRW', 'DF4823S', 2750, 2, 0],
  ['Диск тормозной задний', 'Zimmermann', '600.3234.20', 4100, 2],
  ['Барабан тормозной', 'Renault', '7701205758', 3100, 2],
  ['Шланг тормозной передний', 'TRW', 'PHD1031', 890, 2, 1],
  ['Смазка для суппортов, 5 г', 'TRW', 'PFG110', 95, 20, 11],
  ['Амортизатор передний левый', 'KYB', '333517', 4300, 1],
  ['Амортизатор передний правый', 'KYB', '333516', 4300, 1],
  ['Амортизатор задний', 'KYB', '349035', 2900, 2, 0],
  ['Опора стойки передней', 'SNR', 'KB655.15', 1450, 4, 2],
  ['Стойка стабилизатора передняя', 'CTR', 'CLKH-38', 690, 6, 4],
  ['Втулка стабилизатора', 'Febest', 'HYSB-SOLF', 180, 8, 6],
  ['Шаровая опора', 'CTR', 'CBKH-44', 920, 4, 3],
  ['Сайлентблок переднего рычага', 'Lemförder', '25910 01', 980, 4],
  ['Рычаг передний левый', 'Lemförder', '33395 01', 5200, 1],
  ['Подшипник ступицы передний', 'SKF', 'VKBA 3643', 3650, 2, 1],
  ['Подшипник ступицы задний', 'SNR', 'R155.75', 2900, 1],
  ['Наконечник рулевой левый', 'CTR', 'CEKH-45L', 780, 2, 1],
  ['Наконечник рулевой правый', 'CTR', 'CEKH-45R', 780, 2],
  ['Тяга рулевая', 'TRW', 'JAR1051', 1350, 2],
  ['Пыльник ШРУСа наружный', 'Spidan', '22917', 1100, 3, 2],
  ['Комплект сцепления', 'LuK', '620 3091 00', 7800, 1],
  ['Комплект ремня ГРМ с помпой', 'Gates', 'KP25578XS', 7900, 1],
  ['Ремень поликлиновой', 'Gates', '6PK1193', 940, 3, 2],
  ['Термостат', 'Gates', 'TH30482G1', 1250, 1, 0],
  ['Аккумулятор Blue Dynamic 60 А·ч', 'Varta', '560 408 054', 8200, 2, 1],
  ['Аккумулятор Blue Dynamic 74 А·ч', 'Varta', '574 012 068', 9900, 1],
  ['Лампа H7 12 В 55 Вт', 'Osram', '64210', 290, 20, 13],
  ['Лампа H4 12 В 60/55 Вт', 'Osram', '64193', 270, 10, 8],
  ['Лампа W5W', 'Philips', '12961', 45, 40, 27],
  ['Щётки стеклоочистителя, комплект', 'Bosch', '3 397 007 116', 1900, 3, 2],
  ['Кольцо сливной пробки', 'Elring', '249.100', 35, 50, 31],
  ['Герметик прокладок чёрный, 85 г', 'ABRO', '12-AB', 320, 4, 2],
  ['Очиститель тормозов, 500 мл', 'Liqui Moly', '7521', 610, 6, 3],
  ['Хладагент R134a, 1 кг', 'Chemours', 'R134A-1', 1650, 5, 2],
]

/** On its way from the suppliers; of the ball joints half have come. */
const onOrder: (Omit<typeof warehouseParts.$inferInsert, 'AccountId'> & { age: number })[] = [
  { Name: 'Насос ГУР', Brand: 'ZF', Article: '7696955126', SupplierCode: 'rossko', PurchasePrice: 14_350, OrderedQuantity: 1, age: 0.1 },
  { Name: 'Радиатор охлаждения', Brand: 'Nissens', Article: '66673', SupplierCode: 'autoeuro', PurchasePrice: 8_920.5, OrderedQuantity: 1, age: 0.2 },
  { Name: 'Комплект цепи ГРМ', Brand: 'INA', Article: '559 0173 30', SupplierCode: 'rossko', PurchasePrice: 17_640, OrderedQuantity: 1, age: 1.1 },
  { Name: 'Суппорт тормозной задний левый', Brand: 'Brembo', Article: 'F 85 219', SupplierCode: 'armtek', PurchasePrice: 9_870, OrderedQuantity: 1, age: 1.3 },
  { Name: 'Сайлентблок задней балки', Brand: 'Lemförder', Article: '34732 01', SupplierCode: 'profitliga', PurchasePrice: 1_245.4, OrderedQuantity: 4, age: 2.2 },
  { Name: 'Датчик ABS передний', Brand: 'Bosch', Article: '0 265 007 928', SupplierCode: 'autosputnik', PurchasePrice: 2_310, OrderedQuantity: 2, age: 3.1 },
  {
    Name: 'Шаровая опора',
    Brand: 'TRW',
    Article: 'JBJ1045',
    SupplierCode: 'armtek',
    PurchasePrice: 1_180,
    OrderedQuantity: 4,
    ReceivedQuantity: 2,
    CurrentQuantity: 2,
    ReceivedAt: daysAgo(0.3),
    age: 4.2,
  },
]
