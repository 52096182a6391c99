/*
 * Lays out the public description of the application from lists of source texts kept in
 * featuresContent. The first section sets the order card beside documents and suppliers. The
 * following ones, apart from the questions at the end, share one pattern: FeatureList draws
 * heading, introduction and list, and the caller fills it with rows. Nothing here holds state or
 * loads data; strings are translated while rendering, so the components have to run after the
 * language is set. To change what a section says, edit its list; to change its columns, edit its
 * Row.
 */
import type { ReactNode } from 'react'
import { translate } from '../../i18n/translate'
import { breakable } from '../../i18n/withSoftHyphens'
import { Badge } from '../../ui/Badge'
import { Kicker } from '../../ui/Card'
import { SiteLayout } from '../SiteLayout'
import { SiteQuestions } from '../SiteQuestions'
import { SiteHeadingRow, SitePageHeading, SiteSection } from '../SiteSection'
import {
  featuresFaq,
  moduleList,
  moduleSwitchNotes,
  notInProgram,
  orderCardTabs,
  orderStatusNotes,
  pricingModes,
  printedDocuments,
  roleScopes,
  supplierNames,
} from './featuresContent'

/** What the application does for a repair shop, section by section, and what it doesn't do. */
export function FeaturesPage() {
  return (
    <SiteLayout>
      <SiteSection>
        <SitePageHeading
          kicker={translate('Возможности')}
          title={translate('Возможности программы для автосервиса')}
          lead={translate(
            'Для автосервисов, в которых от одного до двадцати постов. Здесь по порядку: карточка заказа, документы, поставщики, модули, статусы, цены работ, права сотрудников и то, чего в программе нет.',
          )}
        />
        <div className="mt-12 grid gap-x-16 gap-y-12 lg:grid-cols-2">
          <OrderCard />
          <div className="flex flex-col gap-12">
            <Documents />
            <Suppliers />
          </div>
        </div>
      </SiteSection>
      <Modules />
      <ModuleSwitches />
      <Statuses />
      <PricingModes />
      <Limits />
      <Roles />
      <SiteSection className="pt-0">
        <SiteHeadingRow title={translate('Частые вопросы')} kicker={translate('Коротко и по делу')} />
        <SiteQuestions questions={featuresFaq} />
      </SiteSection>
    </SiteLayout>
  )
}

/**
 * Heads a block inside the first section, where SiteHeadingRow with its line and caption would be
 * too heavy for half the width.
 */
const BlockHeading = ({ children }: { children: string }) => <h2 className="text-lg font-semibold text-balance">{children}</h2>

/**
 * Names and descriptions are translated first and made breakable after that. The other way round,
 * translate would be given altered text, which no longer matches the key in the language tables.
 * The names need the break points most, as their column is only 130 pixels wide. The untranslated
 * name is the key, so it must be unique but doesn't depend on the language.
 */
const OrderCard = () => (
  <div>
    <BlockHeading>{translate('Заказ-наряд: всё о машине в одной карточке')}</BlockHeading>
    <dl className="mt-3 divide-y divide-line">
      {orderCardTabs.map(({ name, desc }) => (
        <div key={name} className="grid grid-cols-[130px_minmax(0,1fr)] gap-x-4 py-3">
          <dt className="font-semibold wrap-anywhere text-accent-ink">{breakable(translate(name))}</dt>
          <dd>{breakable(translate(desc), 14)}</dd>
        </div>
      ))}
    </dl>
  </div>
)

/**
 * The list has two columns, and the last two entries go without a lower line: of eight documents,
 * the seventh and eighth, which form the bottom row. Keep that selector in step with the number of
 * columns. The format is printed as it stands, untranslated, and isolated so that its direction
 * doesn't disturb the text around it.
 */
const Documents = () => (
  <div>
    <BlockHeading>{translate('Документы одной кнопкой')}</BlockHeading>
    <ul className="mt-3 grid grid-cols-2 gap-x-6">
      {printedDocuments.map(({ name, fmt }) => (
        <li key={name} className="border-b border-line py-3 nth-last-[-n+2]:border-0">
          <span className="font-semibold">{breakable(translate(name))}</span>
          <Kicker>
            <bdi>{fmt}</bdi>
          </Kicker>
        </li>
      ))}
    </ul>
  </div>
)

/**
 * Supplier names are shown as written and don't pass through translate. Each one is also the key
 * of its badge, so a name may be listed only once.
 */
const Suppliers = () => (
  <div>
    <BlockHeading>{translate('Поставщики запчастей')}</BlockHeading>
    <p className="mt-2">{translate('Артикул ищется сразу во всех подключённых каталогах, не выходя из заказ-наряда.')}</p>
    <ul className="mt-4 flex flex-wrap gap-2">
      {supplierNames.map((name) => (
        <li key={name}>
          <Badge tone="outline">{name}</Badge>
        </li>
      ))}
    </ul>
  </div>
)

/**
 * Title, caption and text arrive already translated; FeatureList prints them as they are.
 */
interface FeatureListProps {
  title: string
  kicker: string
  /**
   * Without it no empty paragraph is left above the rows, as in Roles.
   */
  text?: string
  /** The rows. */
  children: ReactNode
}

/**
 * The children land directly in a list, so each has to be a list item: a Row, or a plain one as in
 * Limits. The upper space is dropped because these sections always follow another one on the page.
 */
const FeatureList = ({ title, kicker, text, children }: FeatureListProps) => (
  <SiteSection className="pt-0">
    <SiteHeadingRow title={title} kicker={kicker} />
    {text && <p className="mb-4 max-w-[75ch] text-base">{text}</p>}
    <ul className="divide-y divide-line text-base">{children}</ul>
  </SiteSection>
)

/** Its cells stand below each other on phones; `columns` is their widths elsewhere. */
const Row = ({ columns, children }: { columns: string; children: ReactNode }) => (
  <li className={`grid items-baseline gap-x-6 gap-y-0.5 py-3 ${columns}`}>{children}</li>
)

/**
 * Takes a single string, so the result of translate fits, while nested elements are refused by the
 * type check.
 */
const RowName = ({ children }: { children: string }) => <span className="font-semibold">{children}</span>

/**
 * The number of widths has to match the number of cells in a Row. In a list 1000 pixels wide, with
 * two gaps of 24, the description gets 1000 - 150 - 220 - 48 = 582. The key is the module's name,
 * since several modules can share a group.
 */
const Modules = () => (
  <FeatureList
    title={translate('Модули системы')}
    kicker={translate('Все входят в любой тариф')}
    text={translate(
      'Модули собраны в три группы: «Автосервис», «Склад» и «Бухгалтерия». Доплачивать за отдельные модули не нужно. Тариф зависит только от размера сервиса.',
    )}
  >
    {moduleList.map(({ group, name, desc }) => (
      <Row key={name} columns="sm:grid-cols-[150px_220px_minmax(0,1fr)]">
        <Kicker className="text-accent-ink">{translate(group)}</Kicker>
        <RowName>{translate(name)}</RowName>
        <span>{translate(desc)}</span>
      </Row>
    ))}
  </FeatureList>
)

/**
 * The widths are passed as a complete class name, prefix included. Tailwind finds classes by
 * reading the source text, so one put together from a number at run time would have no styles.
 */
const ModuleSwitches = () => (
  <FeatureList
    title={translate('Включайте только нужное')}
    kicker={translate('Настройки → Модули')}
    text={translate(
      'Заказ-наряды и клиенты нужны всегда, а любой другой модуль администратор аккаунта включает и выключает одним переключателем. Разделы, которыми сервис не пользуется, не занимают место в меню.',
    )}
  >
    {moduleSwitchNotes.map(({ name, desc }) => (
      <Row key={name} columns="sm:grid-cols-[240px_minmax(0,1fr)]">
        <RowName>{translate(name)}</RowName>
        <span>{translate(desc)}</span>
      </Row>
    ))}
  </FeatureList>
)

/**
 * Uses the same widths as the module switches, so the names in both lists begin their descriptions
 * at the same place.
 */
const Statuses = () => (
  <FeatureList
    title={translate('Статусы заказ-наряда')}
    kicker={translate('Видно, чем занят каждый пост')}
    text={translate(
      'По статусу владелец видит, какая машина в работе, а какая стоит и почему. Ожидание заказчика и ожидание запчастей разделены: в первом случае нужно звонить клиенту, во втором — поставщику.',
    )}
  >
    {orderStatusNotes.map(({ name, desc }) => (
      <Row key={name} columns="sm:grid-cols-[240px_minmax(0,1fr)]">
        <RowName>{translate(name)}</RowName>
        <span>{translate(desc)}</span>
      </Row>
    ))}
  </FeatureList>
)

/**
 * The client's price and the master's pay share what the name leaves in equal parts: in 1000
 * pixels, with two gaps of 24, each gets (1000 - 220 - 48) / 2 = 366. The minimum of 0 keeps a
 * long word in one column from widening it at the other's expense.
 */
const PricingModes = () => (
  <FeatureList
    title={translate('Как считается цена работы')}
    kicker={translate('Цена клиенту и оплата мастеру — независимо')}
    text={translate(
      'Способ расчёта выбирается в каждой строке заказа. Оплата мастера задаётся там же, но своим способом. Обе суммы попадают в отчёт по прибыли.',
    )}
  >
    {pricingModes.map(({ mode, client, master }) => (
      <Row key={mode} columns="sm:grid-cols-[220px_minmax(0,1fr)_minmax(0,1fr)]">
        <RowName>{translate(mode)}</RowName>
        <span>{translate(client)}</span>
        <span className="text-muted">{translate(master)}</span>
      </Row>
    ))}
  </FeatureList>
)

/**
 * Each limit is one whole sentence without a name, so it needs no columns and does without Row.
 * The sentence itself is the key, which rules out listing it twice.
 */
const Limits = () => (
  <FeatureList
    title={translate('Чего в программе нет')}
    kicker={translate('Чтобы не выяснять это на второй неделе')}
    text={translate('У любой программы есть границы, и знать о них лучше до начала работы. Вот чего нет в Korvalis и как без этого обойтись.')}
  >
    {notInProgram.map((limit) => (
      <li key={limit} className="py-3">
        {translate(limit)}
      </li>
    ))}
  </FeatureList>
)

/**
 * The one list without an introduction. The role is the key, because several roles may have the
 * same scope; the scope stands in a narrow column of its own so that it can be compared down the
 * list.
 */
const Roles = () => (
  <FeatureList title={translate('Роли и права')} kicker={translate('Доступ по роли и должности')}>
    {roleScopes.map(({ role, scope, access }) => (
      <Row key={role} columns="sm:grid-cols-[240px_160px_minmax(0,1fr)]">
        <RowName>{translate(role)}</RowName>
        <Kicker className="text-accent-ink">{translate(scope)}</Kicker>
        <span>{translate(access)}</span>
      </Row>
    ))}
  </FeatureList>
)
