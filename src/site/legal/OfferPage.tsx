/*
 * Builds the public offer page: a heading, a notice in languages other than the default, the
 * edition, and the terms, which close with the operator's legal details. The sentences are Russian
 * texts passed through translate or translateRich, while the operator's own particulars come from
 * the operator record, by placeholder or read directly. Nothing here holds state: the language is
 * read while rendering, so it has to be set beforehand, as renderSitePages does before it renders
 * the pages of each language.
 */
import type { ReactNode } from 'react'
import { currentLanguage, DEFAULT_LANGUAGE } from '../../i18n/languages'
import { translate, translateRich } from '../../i18n/translate'
import { Notice } from '../../ui/feedback/Notice'
import { operator } from '../operator'
import { SiteLayout } from '../SiteLayout'
import { SitePageHeading, SiteSection } from '../SiteSection'

/** The terms on which the operator provides the service. Only the Russian text binds. */
export function OfferPage() {
  // With the default language current, the condition yields false, for which React renders
  // nothing, so the notice stands on translated versions alone. The edition reaches translate as a
  // variable; its literal text is marked for translation in the operator record, and a new edition
  // is entered there, not here.
  return (
    <SiteLayout>
      <SiteSection width={860}>
        <SitePageHeading
          kicker={translate('Оферта')}
          title={translate('Публичная оферта об оказании услуг «Korvalis»')}
          lead={translate(
            'Этот документ — официальное предложение Исполнителя заключить договор о доступе к сервису «Korvalis» на изложенных ниже условиях.',
          )}
        />
        {currentLanguage() !== DEFAULT_LANGUAGE && (
          <Notice isSilent className="mt-6">{translate('Это перевод для удобства. Юридическую силу имеет текст оферты на русском языке.')}</Notice>
        )}
        <p className="mt-6 text-muted">{translate(operator.offerEdition)}</p>
        <Terms />
      </SiteSection>
    </SiteLayout>
  )
}

/**
 * Renders what a sentence encloses in a numbered tag. With 0 bound to this function, the word
 * between the tags numbered 0 becomes bold and the rest stays plain. The number in the sentence
 * and the key in the object must agree, in translations too, where the word may stand elsewhere in
 * the sentence.
 */
const term = (text: string) => <b className="font-semibold">{text}</b>
/**
 * Takes the address first and returns a function of the same shape as term, so both fit the same
 * object of numbered tags. The address goes into the link unchanged, without a language prefix:
 * '/register' stays on whichever host is open, while siteOrigin leads to the main address.
 */
const linkTo = (address: string) => (text: string) => <a href={address}>{text}</a>

/**
 * Section and clause numbers are typed into the texts, and the first definition refers to section
 * 10 by number, so inserting a section means renumbering the later ones and that reference.
 * Translate gets the Russian sentence and no separate key, so rewording one changes what its
 * translations are looked up by. List makes one item of each translate call: four calls under 4.1
 * give four items, and the single string under 4.2 is first wrapped in an array, which gives one.
 * Items end in semicolons and the last in a full stop, so an addition at the end changes two
 * lines.
 */
function Terms() {
  // These fill the placeholders under other names: fullName as {ip}, taxNumber as {inn},
  // registrationNumber as {ogrn}, siteDomain as {site}. A placeholder renamed in a sentence must
  // be renamed in its object of values as well. The domain is what the reader sees, the origin
  // where the link leads.
  const { fullName, taxNumber, registrationNumber, siteDomain, siteOrigin } = operator
  return (
    <article className="article mt-6">
      <h2>{translate('1. Термины и определения')}</h2>
      <p>
        {translateRich(
          '<0>Исполнитель</0> — {ip}, ИНН {inn}, ОГРНИП {ogrn}. Полные реквизиты указаны в разделе 10 настоящей оферты.',
          { 0: term },
          { ip: fullName, inn: taxNumber, ogrn: registrationNumber },
        )}
      </p>
      <p>
        {translateRich(
          '<0>Заказчик</0> — юридическое лицо, индивидуальный предприниматель или физическое лицо, принявшее условия настоящей оферты.',
          { 0: term },
        )}
      </p>
      <p>
        {translateRich(
          '<0>Сервис</0> — программа «Korvalis» на сайте <1>{site}</1>, предназначенная для учёта в автосервисах: заказ-наряды, справочники клиентов и автомобилей, складские остатки, кассовые операции, зарплата мастеров и отчёты.',
          { 0: term, 1: linkTo(siteOrigin) },
          { site: siteDomain },
        )}
      </p>
      <p>
        {translateRich(
          '<0>Аккаунт</0> — отдельное рабочее пространство Заказчика в Сервисе, в которое пользователи Заказчика входят со своими учётными данными.',
          { 0: term },
        )}
      </p>

      <h2>{translate('2. Предмет оферты')}</h2>
      <p>
        {translate(
          '2.1. Исполнитель предоставляет Заказчику неисключительное право использовать Сервис через интернет как услугу (SaaS), а Заказчик пользуется им на условиях настоящей оферты.',
        )}
      </p>
      <p>
        {translate(
          '2.2. Услуги оказываются удалённо, через интернет. Подключение к сети, совместимый браузер и исправное оборудование Заказчик обеспечивает сам.',
        )}
      </p>
      <p>
        {translate(
          '2.3. Услуги оказываются на территории Российской Федерации. Сервис доступен и из других стран, но его стабильная работа там не гарантируется.',
        )}
      </p>

      <h2>{translate('3. Регистрация и порядок доступа')}</h2>
      <p>
        {translateRich(
          '3.1. Для доступа к Сервису Заказчик регистрирует Аккаунт на странице <0>{site}/register</0> и указывает достоверные адрес электронной почты, название организации и контактный телефон.',
          { 0: linkTo('/register') },
          { site: siteDomain },
        )}
      </p>
      <p>
        {translate(
          '3.2. Заказчик отвечает за сохранность своих учётных данных, за все действия в своём Аккаунте и за права, которые он предоставляет пользователям.',
        )}
      </p>

      <h2>{translate('4. Права и обязанности Исполнителя')}</h2>
      <p>{translate('4.1. Исполнитель обязуется:')}</p>
      <List>
        {translate(
          'предоставлять доступ к Сервису круглосуточно и обеспечивать его доступность не менее 99% времени в месяц, кроме плановых работ, о которых сообщено заранее;',
        )}
        {translate('создавать резервные копии данных Заказчика не реже одного раза в сутки;')}
        {translate('принимать разумные организационные и технические меры против несанкционированного доступа к данным Заказчика;')}
        {translate('отвечать на обращения в поддержку в течение одного рабочего дня.')}
      </List>
      <p>{translate('4.2. Исполнитель вправе:')}</p>
      <List>{translate('проводить плановые работы, заранее сообщив о них по электронной почте или в интерфейсе Сервиса.')}</List>

      <h2>{translate('5. Права и обязанности Заказчика')}</h2>
      <p>{translate('5.1. Заказчик обязуется:')}</p>
      <List>
        {translate('использовать Сервис только в законных целях и не нарушать ничьих прав;')}
        {translate('не передавать учётные данные посторонним лицам;')}
        {translate(
          'не обходить защиту Сервиса, не восстанавливать его исходный код и не выгружать данные в большом объёме иначе, чем это предусмотрено API.',
        )}
      </List>
      <p>{translate('5.2. Заказчик вправе:')}</p>
      <List>
        {translate('пользоваться Сервисом в объёме выбранного тарифа;')}
        {translate('отказаться от услуг в любое время, письменно уведомив об этом Исполнителя.')}
      </List>

      <h2>{translate('6. Ответственность сторон')}</h2>
      <p>{translate('6.1. Стороны несут ответственность по законодательству Российской Федерации.')}</p>
      <p>
        {translate(
          '6.2. Исполнитель не возмещает косвенные убытки, в том числе упущенную выгоду. Общий размер его ответственности ограничен стоимостью услуг за три месяца, предшествующих событию, которое её повлекло.',
        )}
      </p>
      <p>
        {translate(
          '6.3. Исполнитель не отвечает за сведения, которые Заказчик размещает в своём Аккаунте, и за документы, которые Заказчик составляет по собственным данным.',
        )}
      </p>

      <h2>{translate('7. Персональные данные')}</h2>
      <p>
        {translateRich(
          '7.1. Персональные данные Заказчика и пользователей его Аккаунта обрабатываются по Федеральному закону «О персональных данных» и по опубликованной на сайте Исполнителя <0>Политике конфиденциальности</0>.',
          { 0: linkTo('/privacy.html') },
        )}
      </p>
      <p>{translate('7.2. Принимая оферту, Заказчик соглашается на обработку персональных данных для её исполнения.')}</p>

      <h2>{translate('8. Форс-мажор')}</h2>
      <p>
        {translate(
          '8.1. Стороны освобождаются от ответственности, если обязательства не исполнены из-за обстоятельств непреодолимой силы: стихийных бедствий, военных действий, решений органов власти, аварий на магистральных линиях связи и в электросетях, сбоев у вышестоящих поставщиков услуг.',
        )}
      </p>

      <h2>{translate('9. Заключительные положения')}</h2>
      <p>{translate('9.1. Оферта действует с момента публикации на сайте, пока Исполнитель не отзовёт её или не опубликует новую редакцию.')}</p>
      <p>
        {translate(
          '9.2. Споры решаются переговорами, а если договориться не удалось, — в арбитражном суде по месту нахождения Исполнителя.',
        )}
      </p>
      <p>{translate('9.3. Если отдельные положения оферты окажутся недействительными, остальные сохраняют силу.')}</p>

      <h2>{translate('10. Реквизиты Исполнителя')}</h2>
      <LegalDetails />
    </article>
  )
}

/** Each child is an item. */
const List = ({ children }: { children: ReactNode }) => (
  <ul>
    {[children].flat().map((item, at) => (
      <li key={at}>{item}</li>
    ))}
  </ul>
)

/** In Russian whatever the page's language. */
function LegalDetails() {
  // The numbers are strings and must stay so: the tax number and the bank code begin with zeros,
  // which a number would drop, and the accounts have twenty digits, more than a JavaScript number
  // holds exactly.
  const { fullName, taxNumber, registrationNumber, address, bankName, settlementAccount, correspondentAccount, bankCode } = operator
  // The language and direction set here override those of the document, which change with the
  // page's language. In a right-to-left version the labels and numbers therefore keep their
  // left-to-right order, and screen readers are told to read Russian. Browsers set this element in
  // italics by default, which the last class undoes.
  return (
    <address lang="ru" dir="ltr" className="flex flex-col gap-3 rounded-panel border border-line p-5 text-sm/relaxed not-italic">
      <p>
        {fullName}
        <br />
        ИНН: {taxNumber}
        <br />
        ОГРНИП: {registrationNumber}
        <br />
        Адрес: {address}
      </p>
      <p>
        Банк: {bankName}
        <br />
        Расчётный счёт: {settlementAccount}
        <br />
        Корр. счёт: {correspondentAccount}
        <br />
        БИК: {bankCode}
      </p>
      <p>
        E-mail: <a href={`mailto:${operator.email}`}>{operator.email}</a>
        <br />
        Телефон: {operator.phone}
        <br />
        Сайт: <a href={operator.siteOrigin}>{operator.siteDomain}</a>
      </p>
    </address>
  )
}
