/*
 * Holds the texts that present a car-service program: the tabs of an order, printed documents,
 * modules, statuses, ways of pricing, roles, limits, and questions with answers. There are no
 * functions and no changing state here, just constants built once when the module is first
 * imported. The texts are therefore marked with markForTranslation and not passed to translate,
 * whose result at that moment would stay fixed for as long as the module lives. The lists don't
 * refer to one another, yet several state the same fact, so a change in one has to be carried into
 * the others by hand.
 */
import { markForTranslation } from '../../i18n/translate'

/**
 * Three descriptions promise a printed form that has its own row in printedDocuments: "Осмотр"
 * gives "Акт приёмки", "Дефектовка" gives "Акт дефектовки" and "Диагностика" gives
 * "Диагностический лист". Renaming a form means changing both places. "Запчасти" and "Документы"
 * are also names in moduleList, with other descriptions, so a name is unique within its list but
 * not across the lists.
 */
export const orderCardTabs = [
  {
    name: markForTranslation('Клиент'),
    desc: markForTranslation('Клиент, его автомобиль и мастер-приёмщик. Здесь же назначаются время и пост.'),
  },
  {
    name: markForTranslation('Осмотр'),
    desc: markForTranslation('Топливо, комплектность, повреждения, фото и подпись клиента на экране. Печатается актом приёмки.'),
  },
  {
    name: markForTranslation('Дефектовка'),
    desc: markForTranslation('Найденные дефекты с фото: каждый в одно нажатие становится работой или запчастью. Печатается актом дефектовки.'),
  },
  {
    name: markForTranslation('Диагностика'),
    desc: markForTranslation('Состояние узлов автомобиля по вашему справочнику. Печатается диагностическим листом.'),
  },
  {
    name: markForTranslation('Услуги'),
    desc: markForTranslation('Работы: цена для клиента, мастер и его оплата — в одной строке.'),
  },
  {
    name: markForTranslation('Запчасти'),
    desc: markForTranslation('Детали со склада, из каталогов поставщиков или введённые вручную. У каждой — закупка, наценка и цена продажи.'),
  },
  {
    name: markForTranslation('Задатки'),
    desc: markForTranslation('Предоплаты с датой и суммой. Они вычитаются из суммы к оплате.'),
  },
  {
    name: markForTranslation('Документы'),
    desc: markForTranslation('Заказ-наряд, акты, счёт и договор. Скачиваются файлом или сразу идут на печать.'),
  },
  {
    name: markForTranslation('История'),
    desc: markForTranslation('Кто и когда изменил заказ, что было и что стало.'),
  },
]

/** The formats read the same in every language. */
export const printedDocuments = [
  { name: markForTranslation('Заказ-наряд'), fmt: 'PDF · DOCX' },
  { name: markForTranslation('Акт приёмки'), fmt: 'PDF · DOCX' },
  { name: markForTranslation('Счёт на оплату'), fmt: 'PDF' },
  { name: markForTranslation('Договор'), fmt: 'DOCX' },
  { name: markForTranslation('Акт выполненных работ'), fmt: 'PDF · DOCX' },
  { name: markForTranslation('Акт дефектовки'), fmt: 'PDF' },
  { name: markForTranslation('Диагностический лист'), fmt: 'PDF' },
  { name: markForTranslation('Отчёт по кассе'), fmt: 'PDF · XLSX' },
]

/**
 * Names of firms read the same in every language, so they aren't marked. The answer in featuresFaq
 * about searching for parts gives the number five and the same names in the same order, but as a
 * literal of its own: a sixth name added here leaves that answer at five until it is edited too.
 */
export const supplierNames = ['ProfitLiga', 'AutoEuro', 'Armtek', 'Rossko', 'AutoSputnik']

/**
 * The twelve rows of moduleList that carry this group share one constant, so their values are
 * equal strings. A literal spelled a little differently in one row would be another group to code
 * that compares them, and one more text to translate.
 */
const autoService = markForTranslation('Автосервис')
/**
 * Just one row of moduleList belongs here, "Запчасти", which tells of the stock itself. The tab of
 * the same name in orderCardTabs tells of the parts within one order.
 */
const warehouse = markForTranslation('Склад')
/**
 * Covers the last three rows of moduleList: cash desk, pay and profit. It means the shop's own
 * money records, since notInProgram says that bookkeeping and tax reports are left to an
 * accountant.
 */
const accounting = markForTranslation('Бухгалтерия')

/**
 * A flat list in which each row repeats its group instead of lying nested below it. Rows of one
 * group stand together: twelve, then one, then three. Put a new row beside its group, because code
 * that begins a heading wherever the group changes would otherwise show the same heading twice.
 * 'VIN' is unmarked as it reads the same everywhere. The row on pay speaks of closed orders, and
 * so do the status "Закрыт" in orderStatusNotes and an answer in featuresFaq; the three have to
 * agree.
 */
export const moduleList = [
  {
    group: autoService,
    name: markForTranslation('Заказ-наряды'),
    desc: markForTranslation('Работы, запчасти, задатки и статус каждого ремонта. Заказ находится по номеру, клиенту или госномеру.'),
  },
  {
    group: autoService,
    name: markForTranslation('Клиенты'),
    desc: markForTranslation('Частные лица, ИП и компании с реквизитами, и все их автомобили.'),
  },
  {
    group: autoService,
    name: markForTranslation('Осмотр и фото'),
    desc: markForTranslation('Состояние машины при приёмке, с фото и подписью клиента. Спорить о царапинах при выдаче не придётся.'),
  },
  {
    group: autoService,
    name: markForTranslation('Дефектовка и диагностика'),
    desc: markForTranslation('Список дефектов с фото и проверка автомобиля по узлам. Оба документа печатаются в PDF.'),
  },
  {
    group: autoService,
    name: 'VIN',
    desc: markForTranslation('Данные автомобиля подставляются по VIN. VIN и госномер можно снять камерой телефона.'),
  },
  {
    group: autoService,
    name: markForTranslation('Онлайн-запись'),
    desc: markForTranslation('Кнопка записи для вашего сайта. Заявка приходит в программу и в одно нажатие становится заказ-нарядом.'),
  },
  {
    group: autoService,
    name: markForTranslation('Планирование постов'),
    desc: markForTranslation('Календарь, в котором видно, какой пост занят и до какого часа.'),
  },
  {
    group: autoService,
    name: markForTranslation('Рекомендации'),
    desc: markForTranslation('Работы, отложенные до следующего визита, с пробегом или датой. Приёмщик увидит их в новом заказе на эту машину.'),
  },
  {
    group: autoService,
    name: markForTranslation('Комплексы работ'),
    desc: markForTranslation('Готовые наборы работ и запчастей с ценами. Весь набор добавляется в заказ сразу.'),
  },
  {
    group: autoService,
    name: markForTranslation('Мастера'),
    desc: markForTranslation('Справочник мастеров. Мастер выбирается в строке работы, и по этой строке считается его зарплата.'),
  },
  {
    group: autoService,
    name: markForTranslation('Документы'),
    desc: markForTranslation('Ваши реквизиты, логотип и тексты печатных форм. Задаются один раз для всех заказов.'),
  },
  {
    group: autoService,
    name: markForTranslation('Поставщики'),
    desc: markForTranslation('Подключение каталогов поставщиков вашими ключами доступа. После этого запчасти ищутся прямо из заказ-наряда.'),
  },
  {
    group: warehouse,
    name: markForTranslation('Запчасти'),
    desc: markForTranslation('Остатки, приход и списание. Деталь, добавленная в заказ, сама уходит со склада.'),
  },
  {
    group: accounting,
    name: markForTranslation('Касса'),
    desc: markForTranslation('Смены, приход, расход и расхождение при закрытии. Отчёт за период — в PDF и XLSX.'),
  },
  {
    group: accounting,
    name: markForTranslation('Зарплата'),
    desc: markForTranslation('Начисления по закрытым заказам, выплаты и остаток по каждому мастеру.'),
  },
  {
    group: accounting,
    name: markForTranslation('Отчёт по прибыли'),
    desc: markForTranslation('Наценка на запчасти, выручка за работы и затраты на мастеров за любой период.'),
  },
]

/**
 * What switching a module off does and doesn't do. The last answer in featuresFaq repeats the
 * first two points in brief: the section leaves the menu and can be brought back on any day. If
 * that behaviour changes, both texts change. The third point, on modules that need one another, is
 * told here alone.
 */
export const moduleSwitchNotes = [
  {
    name: markForTranslation('Меню без лишнего'),
    desc: markForTranslation('Выключенный раздел пропадает из меню у всех сотрудников.'),
  },
  {
    name: markForTranslation('Данные не теряются'),
    desc: markForTranslation('Пока модуль выключен, его данные и права ролей сохраняются, а после включения всё возвращается.'),
  },
  {
    name: markForTranslation('Зависимости под контролем'),
    desc: markForTranslation('Если одному модулю нужен другой, программа подскажет, что включить, и предупредит, что выключится вместе с ним.'),
  },
]

/**
 * Some statuses are tied to effects described elsewhere. From "Выполнен" the order counts in the
 * profit report, but the masters' pay is credited at "Закрыт", so the two must not be swapped or
 * merged in the wording. "Отказ" returns parts to the stock, the reverse of the "Запчасти" row in
 * moduleList, where a part added to an order leaves it. The list isn't one straight path: "Отказ"
 * is a way out, though it stands between "Выполнен" and "Закрыт".
 */
export const orderStatusNotes = [
  { name: markForTranslation('Новый'), desc: markForTranslation('Заказ создан, работа ещё не началась.') },
  { name: markForTranslation('Ждём заказчика'), desc: markForTranslation('Клиент должен согласовать работы или сумму.') },
  { name: markForTranslation('Ждём запчастей'), desc: markForTranslation('Ремонт продолжится, когда привезут детали.') },
  { name: markForTranslation('Выполняется'), desc: markForTranslation('Мастер занят этой машиной.') },
  { name: markForTranslation('Выполнен'), desc: markForTranslation('Машину можно выдавать, заказ уже в отчёте по прибыли.') },
  { name: markForTranslation('Отказ'), desc: markForTranslation('Клиент передумал, запчасти вернулись на склад.') },
  { name: markForTranslation('Закрыт'), desc: markForTranslation('Расчёт окончен, мастерам начислена зарплата.') },
]

/** What the client pays, and what the master earns. */
export const pricingModes = [
  {
    mode: markForTranslation('Цена × количество'),
    client: markForTranslation('Клиенту — твёрдая цена за работу: замена масла, шиномонтаж, сход-развал.'),
    master: markForTranslation('Мастеру — твёрдая сумма за операцию.'),
  },
  {
    mode: markForTranslation('Нормо-час × часы'),
    client: markForTranslation('Клиенту — ваша ставка нормо-часа на число часов: ремонт двигателя, поиск неисправности.'),
    master: markForTranslation('Мастеру — его собственная ставка за час, не та, что для клиента.'),
  },
  {
    mode: markForTranslation('Процент от суммы'),
    client: '—',
    master: markForTranslation('Мастеру — процент от суммы строки, целое число от 0 до 100.'),
  },
]

/**
 * Bare strings, unlike the lists of objects above. Each begins with the lacking thing in the
 * genitive, as after the Russian "нет", then a colon and what is done instead. A new entry in the
 * nominative would not fit beside the others. The entry on engine hours is echoed in the answer
 * about trucks in featuresFaq.
 */
export const notInProgram = [
  markForTranslation('Автоматических сообщений клиентам: приёмщик звонит сам, телефон стоит в заказ-наряде.'),
  markForTranslation('Базы нормативов от производителей: часы приёмщик указывает сам, по своему справочнику.'),
  markForTranslation('Планирования по мастерам: календарь показывает загрузку постов, а мастер назначается в строке работы.'),
  markForTranslation('Отдельного поля для моточасов: их записывают в примечаниях к заказу.'),
  markForTranslation('Автоматических напоминаний клиентам о ТО: рекомендации с пробегом или датой видит приёмщик и звонит сам.'),
  markForTranslation('Собственной бухгалтерии и отчётности для налоговой: документы и отчёт по кассе передают бухгалтеру файлами.'),
]

/**
 * Both rows of roleScopes use this constant, so the text is marked once and the two can't drift
 * apart.
 */
const ownAccount = markForTranslation('свой аккаунт')

/**
 * The two roles have the same reach and differ in access. An employee needs two things at once:
 * the module is switched on, and the role gives the right. A role that opens the cash desk
 * therefore gives nothing while that module is off, though moduleSwitchNotes promises that the
 * right is kept until it is on again.
 */
export const roleScopes = [
  {
    role: markForTranslation('Администратор аккаунта'),
    scope: ownAccount,
    access: markForTranslation('Все права внутри аккаунта: пользователи, роли, должности и настройки.'),
  },
  {
    role: markForTranslation('Сотрудник'),
    scope: ownAccount,
    access: markForTranslation('Только включённые модули и те права, которые даёт роль.'),
  },
]

/**
 * Answers restate facts from the lists above in whole sentences, so they need checking whenever a
 * list changes. The choice between price and hours in each line rests on pricingModes, the five
 * catalogues on supplierNames, engine hours on notInProgram, and what a master sees on roleScopes.
 * Nothing links them in code: a changed list compiles and leaves the old answer standing. The
 * questions differ from one another, so a question can identify its entry.
 */
export const featuresFaq = [
  {
    question: markForTranslation('Нужно ли что-то ставить на компьютер?'),
    answer: markForTranslation('Нет. Программа открывается в браузере на компьютере, планшете и телефоне.'),
  },
  {
    question: markForTranslation('Можно ли перенести данные из Excel?'),
    answer: markForTranslation(
      'Да. Пришлите таблицы с клиентами, автомобилями и остатками, и мы скажем, как их перенести и сколько это займёт.',
    ),
  },
  {
    question: markForTranslation('Что видит мастер, а что — владелец?'),
    answer: markForTranslation(
      'Владелец видит всё. Мастер — только разделы, открытые его роли: например, заказ-наряды, но не кассу и не отчёт по прибыли.',
    ),
  },
  {
    question: markForTranslation('Как ведутся касса и зарплата мастеров?'),
    answer: markForTranslation(
      'Кассир открывает смену и записывает приход и расход, а при закрытии программа показывает расхождение. Зарплата начисляется по закрытым заказам: видно, сколько начислено, выплачено и осталось.',
    ),
  },
  {
    question: markForTranslation('Можно ли искать запчасти у поставщиков прямо из заказа?'),
    answer: markForTranslation(
      'Да, у пяти: ProfitLiga, AutoEuro, Armtek, Rossko и AutoSputnik. Введите артикул, сравните цены и сроки, и выбранная деталь станет строкой заказа. Для поиска нужны ваши ключи доступа к каталогам.',
    ),
  },
  {
    question: markForTranslation('Работы считаются по цене или по нормо-часам?'),
    answer: markForTranslation('Как удобнее, даже в одном заказе: способ выбирается в каждой строке.'),
  },
  {
    question: markForTranslation('Есть ли в заказ-наряде акт осмотра, фото и дефекты?'),
    answer: markForTranslation(
      'Да. При приёмке отмечаются топливо, комплектность и повреждения, и клиент расписывается на экране. Дефекты с фото добавляются по ходу ремонта.',
    ),
  },
  {
    question: markForTranslation('Заполняется ли автомобиль по VIN?'),
    answer: markForTranslation('Да. Программа подставит марку, а если они известны, то и модель с годом. Остальное можно вписать вручную.'),
  },
  {
    question: markForTranslation('Как работают онлайн-запись и планирование постов?'),
    answer: markForTranslation(
      'Клиент оставляет заявку на вашем сайте. Приёмщик превращает её в заказ-наряд и ставит на свободный пост в календаре.',
    ),
  },
  {
    question: markForTranslation('Подойдёт ли программа грузовому автосервису?'),
    answer: markForTranslation(
      'Да. В справочнике есть КАМАЗ, Урал, ЗИЛ, MAN, Scania, Volvo, DAF, Iveco, Hino, Isuzu и Foton, а недостающую марку можно вписать. Компаниям печатаются договор, счёт и акт. Моточасы записываются в примечаниях.',
    ),
  },
  {
    question: markForTranslation('Можно ли убрать разделы, которые не нужны?'),
    answer: markForTranslation('Да. Администратор выключает модуль в настройках, и раздел пропадает из меню. Вернуть его можно в любой день.'),
  },
]
