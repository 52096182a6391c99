/*
 * Shows the operator's contacts and legal details beside a form that asks for a demonstration. The
 * details are read from the shared operator record, so nothing is loaded for them. The only state
 * is whether the request has been sent: DemoRequestForm reports it through onSent, and the form
 * then gives way to a notice.
 */
import { type ReactNode, useState } from 'react'
import { localizedPath } from '../../i18n/languages'
import { translate, translateRich } from '../../i18n/translate'
import { Card, CardTitle } from '../../ui/Card'
import { Notice } from '../../ui/feedback/Notice'
import { operator } from '../operator'
import { SiteLayout } from '../SiteLayout'
import { SiteHeading, SitePageHeading, SiteSection } from '../SiteSection'
import { DemoRequestForm } from './DemoRequestForm'
import { ProtectedContactLink } from './ProtectedContactLink'

/** How to reach the operator, who he is, and a form for whoever wants to see the application first. */
export function ContactsPage() {
  return (
    <SiteLayout>
      <SiteSection className="grid grid-cols-1 items-start gap-x-16 gap-y-10 lg:grid-cols-2">
        <div>
          <SitePageHeading
            kicker={translate('Контакты')}
            title={translate('Покажем систему на ваших заказах')}
            lead={translate(
              'Полчаса онлайн, без слайдов. Возьмём пару ваших обычных заказ-нарядов и проведём их от приёмки до выдачи. По дороге ответим на вопросы.',
            )}
          />
          <Contacts />
          <LegalDetails />
        </div>
        <DemoRequest />
      </SiteSection>
    </SiteLayout>
  )
}

const contactLook = 'site-link touch:-my-3 font-semibold text-accent-ink'

/**
 * Both protected links take their values in pieces and assemble them on rendering. The phone is
 * split at its spaces and joined with spaces again, so what is shown equals operator.phone, while
 * the address is made from the digits alone.
 */
function Contacts() {
  // 'name@host' gives 'name' and 'host'. Without an @ the whole string becomes the user, and the
  // domain is an empty string instead of undefined.
  const [user = '', domain = ''] = operator.email.split('@')
  return (
    <dl className="mt-8">
      <Row label={translate('Сайт')}>
        <bdi>{operator.siteDomain}</bdi>
      </Row>
      <Row label={translate('Телефон')}>
        <ProtectedContactLink kind="phone" digitParts={[operator.phoneDigits]} displayParts={operator.phone.split(' ')} className={contactLook} />
      </Row>
      <Row label={translate('Почта')}>
        <ProtectedContactLink kind="email" user={user} domain={domain} className={contactLook} />
      </Row>
      <Row label={translate('Режим работы')}>{translate('Круглосуточно, без выходных')}</Row>
      <Row label={translate('Поддержка')}>{translate('Чат внутри программы — раздел «Поддержка» в меню.')}</Row>
      <Row label={translate('Демо')}>{translate('30 минут онлайн, с вашими заказами')}</Row>
    </dl>
  )
}

function LegalDetails() {
  // Takes the path first and returns the function that translateRich calls with the text between
  // the numbered tags. So a translation may move the link within the sentence, but has to keep the
  // numbers 0 and 1. A plain anchor makes the browser load the page instead of the router.
  const pageLink = (path: string) => (text: string) => (
    <a href={localizedPath(path)} className="site-text-link">
      {text}
    </a>
  )
  return (
    <>
      <SiteHeading className="mt-10">{translate('Реквизиты')}</SiteHeading>
      <dl className="mt-2">
        <Row label={translate('Название')}>{operator.fullName}</Row>
        <Row label={translate('ИНН')}>{operator.taxNumber}</Row>
        <Row label={translate('ОГРНИП')}>{operator.registrationNumber}</Row>
        <Row label={translate('Адрес')}>{operator.address}</Row>
      </dl>
      <p className="mt-4 text-muted">
        {translateRich('Полные банковские реквизиты — на странице <0>«Реквизиты»</0>. Условия оказания услуг — в <1>публичной оферте</1>.', {
          0: pageLink('/requisites/'),
          1: pageLink('/agreement/'),
        })}
      </p>
    </>
  )
}

/** One below the other where the longest value has no room beside its label. */
const Row = ({ label, children }: { label: string; children: ReactNode }) => (
  <div className="flex flex-wrap items-baseline gap-x-4 gap-y-0.5 border-b border-line py-2.5 last:border-0">
    <dt className="kicker w-[11em]">{label}</dt>
    <dd className="min-w-0 flex-1 basis-[12.5em]">
      <bdi>{children}</bdi>
    </dd>
  </div>
)

/**
 * React calls a ref with the element on mounting and with null on removal, hence the question
 * mark. It is defined outside the component to stay the same function: one written inline would be
 * new at each render and would take the focus again.
 */
const takeFocus = (element: HTMLElement | null) => element?.focus()

function DemoRequest() {
  // Goes from false to true and never back here. The switch unmounts the form, and what was typed
  // goes with it; a second request needs the page to be opened anew.
  const [isSent, setIsSent] = useState(false)
  return (
    <Card className="p-6">
      <CardTitle>{translate('Заявка на демо')}</CardTitle>
      <p className="mt-1 mb-5 text-muted">{translate('Заполните форму — заявка уйдёт нашему менеджеру, свяжемся в течение рабочего дня.')}</p>
      {isSent ? (
        // The form had the focus. The notice reads itself aloud.
        <section ref={takeFocus} tabIndex={-1} aria-label={translate('Заявка на демо')} className="outline-none">
          <Notice tone="success">{translate('Заявка отправлена. Спасибо! Мы свяжемся с вами в течение рабочего дня.')}</Notice>
        </section>
      ) : (
        <DemoRequestForm onSent={() => setIsSent(true)} />
      )}
    </Card>
  )
}
