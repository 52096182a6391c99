/*
 * Holds the plans, the comparison rows and the service lists that PricingPage shows. Name and
 * price of a plan come from tariffTeaser, and this code adds the pitch and the items. Texts are
 * marked for translation here and translated when the page renders. Comparison cells belong to a
 * plan by position alone, so the order of pricingTiers and of the cells must change together.
 */
import { markForTranslation } from '../../i18n/translate'
import { tariffTeaser } from '../tariffTeaser'

interface PricingTier {
  /** The size of shop, counted in posts. */
  for: string
  name: string
  price: string
  pitch: string
  /**
   * Highlights the card and the table header of the tier; left out, it counts as false.
   */
  featured?: boolean
  items: string[]
}

/**
 * The cast promises exactly three plans in this order and nothing checks it at run time.
 * Reordering tariffTeaser would put the pitches and items below on the wrong plans.
 */
const [start, service, chain] = tariffTeaser as [Plan, Plan, Plan]
type Plan = (typeof tariffTeaser)[number]

const inEveryTier = [markForTranslation('Все модули системы'), markForTranslation('Без лимита пользователей')]
const commonSupport = markForTranslation('Поддержка в чате и по почте')
/**
 * Used both as an item of a card and as the label of a comparison row, so the two places can't
 * come to differ in wording.
 */
const help = markForTranslation('Помощь с переносом данных')
const prioritySupport = markForTranslation('Приоритетная поддержка')

/**
 * The spread comes first, so the fields written after it win. The first two tiers take their size
 * from the plan, while the third has a wording of its own that also mentions chains.
 */
export const pricingTiers: PricingTier[] = [
  {
    ...start,
    for: start.size,
    pitch: markForTranslation('Для небольшого сервиса, где владелец сам принимает машины.'),
    items: [...inEveryTier, markForTranslation('Печатные формы на своих реквизитах'), commonSupport],
  },
  {
    ...service,
    for: service.size,
    pitch: markForTranslation('Для СТО с приёмщиком, несколькими мастерами и складом.'),
    featured: true,
    items: [...inEveryTier, help, commonSupport],
  },
  {
    ...chain,
    for: markForTranslation('9+ постов, сеть'),
    pitch: markForTranslation('Для крупного сервиса или сети, где учёт должен быть общим.'),
    items: [...inEveryTier, markForTranslation('Все посты сервиса в одной базе'), prioritySupport],
  },
]

const yes = markForTranslation('да')
const unlimited = markForTranslation('без лимита')
/**
 * One array shared by all the rows without differences between plans. The page maps over it and
 * doesn't change it.
 */
const inAll: Cells = [yes, yes, yes]
/**
 * A tuple and not string[], so that a row with a cell too few or too many fails to compile. A
 * fourth plan needs a fourth place here.
 */
type Cells = [string, string, string]

/** One cell for each tier. */
export const pricingComparisonRows: { label: string; cells: Cells }[] = [
  { label: markForTranslation('Постов в сервисе'), cells: ['1–3', '4–8', '9+'] },
  { label: markForTranslation('Пользователей'), cells: [unlimited, unlimited, unlimited] },
  { label: markForTranslation('Заказ-наряды, клиенты, документы'), cells: inAll },
  { label: markForTranslation('Осмотр с фото, дефектовка, диагностика'), cells: inAll },
  { label: markForTranslation('Онлайн-запись и планирование постов'), cells: inAll },
  { label: markForTranslation('Склад запчастей'), cells: inAll },
  { label: markForTranslation('Касса и смены'), cells: inAll },
  { label: markForTranslation('Зарплата мастеров'), cells: inAll },
  { label: markForTranslation('Отчёт по прибыли'), cells: inAll },
  { label: markForTranslation('Права доступа сотрудников'), cells: inAll },
  { label: markForTranslation('Каталоги поставщиков'), cells: inAll },
  { label: help, cells: ['—', yes, yes] },
  { label: prioritySupport, cells: ['—', '—', yes] },
]

/**
 * The leading dash is part of the text: the page sets these lists without bullets and indents them
 * to fit it. Translations need the dash as well.
 */
export const includedInPrice = [
  markForTranslation('— все модули для любого числа пользователей, ролей и рабочих мест;'),
  markForTranslation('— обновления и новые возможности по мере выхода, без доплат за версии;'),
  markForTranslation('— поддержка в чате программы и по почте;'),
  markForTranslation('— кнопка онлайн-записи для вашего сайта и календарь загрузки постов;'),
  markForTranslation(
    '— каталоги пяти поставщиков запчастей (ProfitLiga, AutoEuro, Armtek, Rossko, AutoSputnik) и печатные формы на ваших реквизитах;',
  ),
  markForTranslation('— консультация при первом подключении и настройка ролей.'),
]

export const pricedSeparately = [
  markForTranslation('— перенос данных нашими силами из таблиц, тетради или другой программы: один раз, по трудоёмкости;'),
  markForTranslation('— обучение мастеров и приёмщиков у вас в сервисе, если оно нужно;'),
  markForTranslation('— особые печатные формы для договоров со страховыми и корпоративными клиентами;'),
  markForTranslation('— связь с другими учётными системами через API, по техническому заданию.'),
]
