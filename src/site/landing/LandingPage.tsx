import { Link } from 'react-router'
import { localizedPath, useLanguage } from '../../i18n/languages'
import { translate, translateRich } from '../../i18n/translate'
import { LinkButton } from '../../ui/buttons/Button'
import { Card, Kicker } from '../../ui/Card'
import { SiteLayout } from '../SiteLayout'
import { SiteQuestions } from '../SiteQuestions'
import { SiteHeading, SiteHeadingRow, SiteSection } from '../SiteSection'
import { tariffTeaser } from '../tariffTeaser'
import { Automation } from './Automation'
import { LandingHero } from './LandingHero'
import {
  audienceCards,
  landingFaq,
  landingModules,
  landingScreenshots,
  orderFlowSteps,
  usefulLinks,
  valueCards,
} from './landingContent'

/** The home page of the website: what the service does for a repair shop, what it costs and how to begin. */
export function LandingPage() {
  useLanguage()
  return (
    <SiteLayout>
      <LandingHero />
      <Values />
      <Modules />
      <OrderFlow />
      <Automation />
      <Audience />
      <Prices />
      <KindsOfPrograms />
      <FirstSteps />
      <SiteSection className="pt-0">
        <SiteHeadingRow title={translate('Частые вопросы')} kicker={translate('Про программу для автосервиса')} />
        <SiteQuestions questions={landingFaq} />
      </SiteSection>
      <UsefulLinks />
      <CallToAction />
      <SiteSection className="text-center text-base">
        <p>{translateRich('Уже работаете в системе? <0>Войти в аккаунт</0>', { 0: (text) => <PageLink to="/login">{text}</PageLink> })}</p>
      </SiteSection>
    </SiteLayout>
  )
}

const columns = 'grid gap-4 sm:grid-cols-2 lg:grid-cols-3'

interface PageLinkProps {
  to: string
  children: string
}

const PageLink = ({ to, children }: PageLinkProps) => (
  <Link to={to} className="site-text-link">
    {children}
  </Link>
)

/** Leads out of the application, to a static page. */
const OutsideLink = ({ to, children }: PageLinkProps) => (
  <a href={to} className="site-text-link">
    {children}
  </a>
)

function Values() {
  return (
    <SiteSection width={1080} className={`${columns} pb-0`}>
      {valueCards.map(({ kicker, title, body }) => (
        <Card key={title}>
          <Kicker>{translate(kicker)}</Kicker>
          <p className="mt-2 text-lg font-semibold">{translate(title)}</p>
          <p className="mt-1.5 text-base">{translate(body)}</p>
        </Card>
      ))}
    </SiteSection>
  )
}

function Modules() {
  return (
    <SiteSection>
      <SiteHeadingRow title={translate('Программа учёта автосервиса: что входит в систему')} kicker={translate('Все модули в любом тарифе')} />
      <div className={columns}>
        {landingModules.map(({ group, name, desc }) => (
          <Card key={name}>
            <Kicker>{translate(group)}</Kicker>
            <p className="mt-2 text-base font-semibold">{translate(name)}</p>
            <p className="mt-1">{translate(desc)}</p>
          </Card>
        ))}
      </div>
      <h3 className="mt-12 mb-4 text-lg font-semibold">{translate('Как это выглядит')}</h3>
      <div className="grid gap-6 sm:grid-cols-2">
        {landingScreenshots.map((screenshot) => (
          <Screenshot key={screenshot.src} {...screenshot} />
        ))}
      </div>
    </SiteSection>
  )
}

function Screenshot({ src, title, desc }: (typeof landingScreenshots)[number]) {
  const name = translate(title)
  return (
    <figure className="first:col-span-full">
      <img
        src={src}
        alt={translate('{title} в программе для автосервиса Korvalis', { title: name })}
        width={1440}
        height={900}
        loading="lazy"
        decoding="async"
        className="h-auto w-full rounded-panel border border-line bg-surface"
      />
      <figcaption className="mt-2 text-muted">
        {name}. {translate(desc)}
      </figcaption>
    </figure>
  )
}

function OrderFlow() {
  return (
    <SiteSection className="pt-0">
      <SiteHeadingRow title={translate('Как проходит заказ в программе')} kicker={translate('От приёмки до выдачи')} />
      <ol className={columns}>
        {orderFlowSteps.map(({ step, title, body }, at) => (
          <li key={step} className="card">
            <Kicker>
              {at + 1}. {translate(step)}
            </Kicker>
            <h3 className="mt-2 text-base font-semibold">{translate(title)}</h3>
            <p className="mt-1">{translate(body)}</p>
          </li>
        ))}
      </ol>
    </SiteSection>
  )
}

function Audience() {
  return (
    <SiteSection className="pt-0">
      <SiteHeadingRow title={translate('Для каких автосервисов подходит')} kicker={translate('Автосервисы, СТО, шиномонтажи')} />
      <div className={columns}>
        {audienceCards.map(({ title, body }) => (
          <Card key={title}>
            <h3 className="text-base font-semibold">{translate(title)}</h3>
            <p className="mt-1.5">{translate(body)}</p>
          </Card>
        ))}
      </div>
    </SiteSection>
  )
}

function Prices() {
  const note = translateRich(
    'Тарифы отличаются только размером сервиса: в каждом — все модули и сколько угодно пользователей. <0>Сравнить тарифы</0>',
    { 0: (text) => <PageLink to={localizedPath('/pricing/')}>{text}</PageLink> },
  )
  return (
    <SiteSection className="pt-0">
      <SiteHeadingRow title={translate('Сколько стоит программа для автосервиса')} kicker={translate('Все модули в любом тарифе')} />
      <div className="grid gap-4 sm:grid-cols-3">
        {tariffTeaser.map(({ name, size, price }) => (
          <Card key={name}>
            <Kicker>{translate(size)}</Kicker>
            <p className="mt-2 text-lg font-semibold">{translate(name)}</p>
            <p className="mt-1 text-2xl font-semibold text-accent-ink">{translate(price)}</p>
          </Card>
        ))}
      </div>
      <p className="mt-5 max-w-[75ch] text-base">{note}</p>
    </SiteSection>
  )
}

function KindsOfPrograms() {
  const bold = (text: string) => <b className="font-semibold">{text}</b>
  return (
    <SiteSection className="pt-0">
      <SiteHeading>{translate('Облачная, коробочная или на бухгалтерской платформе: какую программу выбрать')}</SiteHeading>
      <div className="mt-4 flex max-w-[75ch] flex-col gap-3 text-base">
        <p>
          {translateRich(
            '<0>Облачная</0> программа работает в браузере: ставить и обновлять ничего не нужно, но нужен интернет. <1>Коробочная</1> стоит на вашем компьютере и обходится без сети, зато копии, обновления и доступ из дома остаются вашей заботой. Программа <2>на бухгалтерской платформе</2> удобна, если на ней уже ведётся бухгалтерия, но настраивать её должен специалист.',
            { 0: bold, 1: bold, 2: bold },
          )}
        </p>
        <p>
          {translateRich(
            'Korvalis — облачная программа. Если в сервисе нет устойчивого интернета, вам больше подойдёт коробочная, а если весь учёт уже идёт на бухгалтерской платформе — решение на ней. Подробнее — в <0>сравнении программ для автосервиса</0>.',
            { 0: (text) => <OutsideLink to="/programma-dlya-avtoservisa/">{text}</OutsideLink> },
          )}
        </p>
      </div>
    </SiteSection>
  )
}

function FirstSteps() {
  return (
    <SiteSection className="pt-0">
      <SiteHeading>{translate('Как начать работу')}</SiteHeading>
      <ol className="mt-4 flex max-w-[75ch] list-decimal flex-col gap-2 ps-6 text-base marker:font-semibold marker:text-accent-ink">
        <li>{translate('Зарегистрируйтесь: аккаунт со всеми модулями создаётся сразу.')}</li>
        <li>{translate('Заполните реквизиты автосервиса: они встанут в заказ-наряд, акт, счёт и договор.')}</li>
        <li>{translate('Заведите мастеров и каталог работ: в заказе их останется только выбрать.')}</li>
        <li>{translate('Добавьте сотрудников и дайте им роли: каждый увидит только нужные разделы.')}</li>
        <li>
          {translateRich('Перенесите клиентов, автомобили и остатки из таблиц: вот <0>как перейти с Excel</0>.', {
            0: (text) => <OutsideLink to="/blog/18-perehod-s-excel.html">{text}</OutsideLink>,
          })}
        </li>
        <li>{translate('Проведите первые настоящие заказы и откройте отчёт по прибыли.')}</li>
      </ol>
      <p className="mt-4 text-base">
        {translateRich('Пошаговые инструкции по каждому разделу — в <0>документации</0>.', { 0: (text) => <OutsideLink to="/docs/">{text}</OutsideLink> })}
      </p>
    </SiteSection>
  )
}

function UsefulLinks() {
  return (
    <SiteSection className="pt-0">
      <SiteHeadingRow title={translate('Полезно при выборе программы')} />
      <div className={columns}>
        {usefulLinks.map(({ href, title, desc }) => (
          <a key={href} href={href} className="card hover:border-accent">
            <span className="block text-base font-semibold text-accent-ink">{translate(title)}</span>
            <span className="mt-1 block">{translate(desc)}</span>
          </a>
        ))}
      </div>
    </SiteSection>
  )
}

function CallToAction() {
  return (
    <div className="border-y border-line bg-neutral-soft">
      <SiteSection>
        <SiteHeading>{translate('Посмотрите на своих заказах')}</SiteHeading>
        <p className="mt-3 max-w-[70ch] text-base">
          {translate(
            'Создайте несколько заказ-нарядов и посмотрите, как считаются прибыль, зарплата мастеров и склад. Аккаунт создаётся сразу.',
          )}
        </p>
        <div className="mt-5 flex flex-wrap gap-3">
          <LinkButton to="/register" variant="primary" className="site-button">
            {translate('Начать бесплатно')}
          </LinkButton>
          <LinkButton to={localizedPath('/contacts/')} className="site-button">
            {translate('Задать вопрос')}
          </LinkButton>
        </div>
      </SiteSection>
    </div>
  )
}
