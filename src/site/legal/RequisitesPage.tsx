/*
 * Shows the operator's registration, bank and contact details as three cards of labelled rows,
 * followed by links to the offer and the privacy policy. Labels go through translate, while the
 * values in the rows come from the operator record as they stand or from the contact links. Each
 * card is a description list whose grid its rows share, so the two components below have to be
 * used together.
 */
import type { ReactNode } from 'react'
import { localizedPath } from '../../i18n/languages'
import { translate, translateRich } from '../../i18n/translate'
import { Kicker } from '../../ui/Card'
import { EmailLink, PhoneLink } from '../contactLinks'
import { operator } from '../operator'
import { SiteLayout } from '../SiteLayout'
import { SitePageHeading, SiteSection } from '../SiteSection'

/** Who provides the service, and where to pay and write to. */
export function RequisitesPage() {
  // Takes the address first, then the text that translateRich finds between the numbered tags. The
  // caller decides on the language: the offer's address passes through localizedPath, the privacy
  // policy's is the same for every language.
  const linkTo = (address: string) => (text: string) => (
    <a href={address} className="site-text-link">
      {text}
    </a>
  )
  // The name is translated before it is put into the sentence, since a placeholder's value is not
  // part of the text being looked up.
  return (
    <SiteLayout>
      <SiteSection width={860}>
        <SitePageHeading
          kicker={translate('Реквизиты')}
          title={translate('Реквизиты Исполнителя')}
          lead={translate('{name} оказывает услуги сервиса «Korvalis». Ниже — полные регистрационные и банковские реквизиты.', {
            name: translate(operator.nameWithInitials),
          })}
        />
        <div className="mt-8 grid gap-4 lg:grid-cols-2">
          <RequisitesCard title={translate('Регистрационные')}>
            <RequisitesRow label={translate('Название')}>{operator.shortName}</RequisitesRow>
            <RequisitesRow label={translate('ИНН')}>{operator.taxNumber}</RequisitesRow>
            <RequisitesRow label={translate('ОГРНИП')}>{operator.registrationNumber}</RequisitesRow>
            <RequisitesRow wrap label={translate('Адрес')}>
              {operator.address}
            </RequisitesRow>
          </RequisitesCard>
          <RequisitesCard title={translate('Банковские')}>
            <RequisitesRow label={translate('Банк')}>{operator.bankName}</RequisitesRow>
            <RequisitesRow label={translate('Р/с')}>{operator.settlementAccount}</RequisitesRow>
            <RequisitesRow label={translate('К/с')}>{operator.correspondentAccount}</RequisitesRow>
            <RequisitesRow label={translate('БИК')}>{operator.bankCode}</RequisitesRow>
          </RequisitesCard>
          <RequisitesCard title={translate('Контакты')} className="lg:col-span-2">
            <RequisitesRow label={translate('Сайт')}>{operator.siteDomain}</RequisitesRow>
            <RequisitesRow label={<span lang="en">E-mail</span>}>
              <EmailLink className="text-accent-ink touch:-my-3" />
            </RequisitesRow>
            <RequisitesRow label={translate('Телефон')}>
              <PhoneLink className="text-accent-ink touch:-my-3" />
            </RequisitesRow>
          </RequisitesCard>
        </div>
        <p className="mt-6 text-base">
          {translateRich(
            'Условия оказания услуг изложены в <0>публичной оферте</0>. О том, как обрабатываются персональные данные, говорит <1>политика конфиденциальности</1>.',
            { 0: linkTo(localizedPath('/agreement/')), 1: linkTo('/privacy.html') },
          )}
        </p>
      </SiteSection>
    </SiteLayout>
  )
}

interface RequisitesCardProps {
  title: string
  className?: string
  /**
   * Rows are expected here: they become direct children of the list and take their columns from
   * its grid.
   */
  children: ReactNode
}

/**
 * From the small breakpoint up, the first column is at least 100px wide and the second takes the
 * rest. Its minimum of 0 lets it become narrower than a long value, without which the value would
 * widen the card instead of being cut.
 */
const RequisitesCard = ({ title, className = '', children }: RequisitesCardProps) => (
  <section className={`card ${className}`}>
    <Kicker className="mb-3">{title}</Kicker>
    <dl className="grid gap-x-3 gap-y-2 sm:grid-cols-[minmax(100px,min-content)_minmax(0,1fr)]">{children}</dl>
  </section>
)

interface RequisitesRowProps {
  /**
   * A node and not a string, so that a label can carry a language of its own, as the one for
   * e-mail does.
   */
  label: ReactNode
  /** A long value goes on in further lines; otherwise it does so on phones alone, below its label, and is cut elsewhere. */
  wrap?: boolean
  children: ReactNode
}

/**
 * The row spans both columns and passes them on as a subgrid, which aligns the labels of a card
 * with one another. The value is isolated in its text direction, so that numbers and Latin text
 * don't get mixed up with their surroundings in right-to-left languages.
 */
const RequisitesRow = ({ label, wrap, children }: RequisitesRowProps) => (
  <div className="items-baseline sm:col-span-2 sm:grid sm:grid-cols-subgrid">
    <dt className="kicker">{label}</dt>
    <dd className={wrap ? '' : 'sm:truncate'}>
      <bdi>{children}</bdi>
    </dd>
  </div>
)
