/*
 * Renders the pricing page: plan cards, a comparison table and two lists of services, all built
 * from the constants in pricingContent. Those constants hold source texts, which are translated
 * here while the page renders. Cards and table columns both follow the order of pricingTiers,
 * which keeps the cells of a row under the right plan. The source texts also serve as React keys,
 * so names, items, row labels and services must stay distinct within their lists.
 */
import { IconCheck } from '@tabler/icons-react'
import { localizedPath } from '../../i18n/languages'
import { translate, translateRich } from '../../i18n/translate'
import { LinkButton } from '../../ui/buttons/Button'
import { Card, Kicker } from '../../ui/Card'
import { Cell, HeaderCell, Row, Table } from '../../ui/lists/table'
import { operator } from '../operator'
import { SiteLayout } from '../SiteLayout'
import { SiteHeadingRow, SitePageHeading, SiteSection } from '../SiteSection'
import { includedInPrice, pricedSeparately, pricingComparisonRows, pricingTiers } from './pricingContent'

/** The plans, what each of them includes, and what is paid for besides. */
export function PricingPage() {
  return (
    <SiteLayout>
      <SiteSection>
        <SitePageHeading
          kicker={translate('Тарифы')}
          title={translate('Сколько стоит программа для автосервиса')}
          lead={translate(
            'Все возможности есть в каждом тарифе, а сам тариф зависит только от размера сервиса. Ничего не нужно устанавливать: всё работает в браузере.',
          )}
        />
        <div className="mt-10 grid gap-4 lg:grid-cols-3">
          {pricingTiers.map((tier) => (
            <Tier key={tier.name} {...tier} />
          ))}
        </div>
      </SiteSection>
      <SiteSection className="pt-0">
        <SiteHeadingRow title={translate('Что входит')} kicker={translate('Сравнение конфигураций')} />
        <Comparison />
      </SiteSection>
      <SiteSection className="pt-0">
        <SiteHeadingRow title={translate('Что входит в цену, а что отдельно')} kicker={translate('Внедрение, миграция, поддержка')} />
        <div className="grid gap-4 lg:grid-cols-2">
          <Services title={translate('Входит в тариф')} services={includedInPrice} />
          <Services title={translate('Считается отдельно')} services={pricedSeparately} />
        </div>
        <EstimateOffer />
      </SiteSection>
    </SiteLayout>
  )
}

/**
 * The word for is reserved and can't name a variable, so it is taken out as size. A tier without
 * featured gets the plain card and the secondary button.
 */
function Tier({ for: size, name, pitch, price, items, featured }: (typeof pricingTiers)[number]) {
  return (
    <Card className={`flex flex-col p-6 ${featured ? 'border-accent bg-accent-soft' : ''}`}>
      <Kicker>{translate(size)}</Kicker>
      <h2 className="mt-2 text-xl font-semibold">{translate(name)}</h2>
      <p className="mt-1.5 text-base">{translate(pitch)}</p>
      <p className="mt-5 text-2xl font-semibold whitespace-nowrap text-accent-ink">{translate(price)}</p>
      <ul className="my-5 flex flex-col gap-2">
        {items.map((item) => (
          <li key={item} className="flex gap-2">
            <IconCheck size={14} stroke={2} aria-hidden className="relative top-1 shrink-0 text-accent" />
            {translate(item)}
          </li>
        ))}
      </ul>
      <LinkButton block to={localizedPath('/contacts/')} variant={featured ? 'primary' : 'secondary'} className="site-button mt-auto">
        {translate('Обсудить')}
      </LinkButton>
    </Card>
  )
}

/**
 * Labels and cells are translated before they reach ComparisonRow. The last row cuts the figure
 * out of the tier's price at the first ' ₽': '1 000 ₽ / мес' would give '1 000', since the row
 * label already names the unit. A price without that mark would stay whole.
 */
function Comparison() {
  return (
    // With long words it is wider than a phone: the keyboard has to reach what scrolls.
    // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex
    <section aria-label={translate('Сравнение конфигураций')} tabIndex={0} className="table-frame">
      <Table className="tier-table text-base max-sm:text-sm">
        <thead>
          <tr>
            <HeaderCell>{translate('Параметр')}</HeaderCell>
            {pricingTiers.map(({ name, featured }) => (
              <HeaderCell key={name} className={`w-[18%] ${featured ? 'bg-accent-soft text-accent-ink' : ''}`}>
                {translate(name)}
              </HeaderCell>
            ))}
          </tr>
        </thead>
        <tbody>
          {pricingComparisonRows.map(({ label, cells }) => (
            <ComparisonRow key={label} label={translate(label)} cells={cells.map((cell) => translate(cell))} />
          ))}
          <ComparisonRow label={translate('Цена, ₽ / мес')} cells={pricingTiers.map(({ price }) => price.split(' ₽')[0]!)} isPrice />
        </tbody>
      </Table>
    </section>
  )
}

interface ComparisonRowProps {
  label: string
  /**
   * Ready for display and in the order of pricingTiers: the place in the array decides the column.
   */
  cells: string[]
  isPrice?: boolean
}

/**
 * The middle column is tinted by its index, 1, but its header by the tier's featured flag. They
 * agree as long as the second tier is the featured one, so moving the flag means changing the
 * index too. Cells are keyed by place because their texts repeat, as in a row of three 'да'.
 */
const ComparisonRow = ({ label, cells, isPrice }: ComparisonRowProps) => (
  <Row className={isPrice ? 'font-semibold hover:bg-transparent' : ''}>
    <th scope="row" className={`cell ${isPrice ? '' : 'font-normal'}`}>
      {label}
    </th>
    {cells.map((cell, at) => (
      <Cell key={at} className={`${at === 1 ? 'bg-accent-soft' : ''} ${isPrice ? 'whitespace-nowrap text-accent-ink' : ''}`}>
        <bdi>{cell}</bdi>
      </Cell>
    ))}
  </Row>
)

/**
 * The title arrives translated, the services don't. Their texts begin with a dash, and the
 * negative indent pulls it out into the padding, so that wrapped lines align with the words.
 */
const Services = ({ title, services }: { title: string; services: string[] }) => (
  <Card className="p-6">
    <Kicker>{title}</Kicker>
    <ul className="mt-3 flex flex-col gap-2 text-base">
      {services.map((service) => (
        <li key={service} className="ps-[1.05em] -indent-[1.05em]">
          {translate(service)}
        </li>
      ))}
    </ul>
  </Card>
)

function EstimateOffer() {
  // Takes the address first and returns a function of the text, because translateRich supplies the
  // words between the tags.
  const linkTo = (address: string) => (text: string) => (
    <a href={address} className="site-text-link">
      {text}
    </a>
  )
  // Keys 0 and 1 match the numbered tags of the sentence, so a translation may move the tags but
  // must keep their numbers.
  return (
    <p className="mt-6 max-w-[75ch] text-base">
      {translateRich(
        'Внедрение и перенос данных оценим бесплатно после короткого разговора о вашем сервисе: напишите на <0>{email}</0> или выберите удобный способ на <1>странице контактов</1>.',
        { 0: linkTo(`mailto:${operator.email}`), 1: linkTo(localizedPath('/contacts/')) },
        { email: operator.email },
      )}
    </p>
  )
}
