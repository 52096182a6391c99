/*
 * Produces the head of a public page as strings of HTML: title, description, canonical address,
 * sharing properties, links to the other languages, and structured data for machines. describePage
 * gathers a page's texts and addresses and leaves the common tags to describeAddress;
 * describeService builds its graphs and has structuredData wrap them. Texts are translated at the
 * time of the call, so the language must already be set.
 */
import type { LanguageInfo } from '../../../records/languages'
import { DEFAULT_LANGUAGE, withLanguagePrefix } from '../../i18n/languages'
import { markForTranslation, translate } from '../../i18n/translate'
import { operator } from '../operator'
import type { SitePage } from '../sitePages'
import { tariffTeaser } from '../tariffTeaser'

/** By the page's path: what search engines show below its title. */
const descriptions: Record<string, string> = {
  '/': markForTranslation(
    'Программа для автосервиса и СТО: заказ-наряды, склад запчастей, зарплата мастеров, касса и отчёт по прибыли в браузере. От 9 900 ₽ в месяц, все модули в любом тарифе.',
  ),
  '/features': markForTranslation(
    'Что умеет Korvalis: заказ-наряды с осмотром и дефектовкой, онлайн-запись и посты, склад запчастей, зарплата мастеров, касса и отчёт по прибыли.',
  ),
  '/pricing': markForTranslation(
    'Сколько стоит программа для автосервиса: три тарифа по размеру сервиса, 9 900, 14 900 и 24 900 ₽ в месяц, и все модули в каждом. Начать можно в день регистрации.',
  ),
  '/contacts': markForTranslation(
    'Покажем программу на ваших заказ-нарядах: полчаса онлайн, без слайдов. Напишите на {email} или позвоните по телефону {phone}.',
  ),
  '/agreement': markForTranslation(
    'Публичная оферта на услуги сервиса «Korvalis»: предмет и порядок доступа, права и обязанности сторон, ответственность, персональные данные и реквизиты исполнителя.',
  ),
  '/requisites': markForTranslation(
    'Реквизиты исполнителя сервиса «Korvalis»: {name} — регистрационные и банковские данные, почта и телефон для связи.',
  ),
}

/**
 * Only marked here, because this runs once on loading, before a language is chosen;
 * describeService translates the names on each call.
 */
const countries = ['Россия', 'Беларусь', 'Казахстан', 'Узбекистан', 'Кыргызстан', 'Армения', 'Азербайджан', 'Таджикистан'].map(markForTranslation)

const brand = 'Korvalis'
const sharingImage = `${operator.siteOrigin}/og-image.jpg`

/**
 * Ends each address in exactly one slash: the pattern matches a final slash or, failing that, the
 * empty end, so '/pricing' gains one and '/pricing/' stays as it is.
 */
export const pageAddress = (path: string, code: string) => `${operator.siteOrigin}${withLanguagePrefix(path, code)}`.replace(/\/?$/, '/')

/** What search engines and shared links tell of a public page, and where its other languages are. */
export function describePage({ path, title }: SitePage, language: LanguageInfo, available: LanguageInfo[]) {
  // The page's own language is among them, and the default one comes twice, the second time for
  // visitors whom no other version suits: two languages give three links. The address is built
  // from the code, as hreflang may differ from it.
  const alternatives = [...available.map(({ code, hreflang }) => [hreflang, code] as const), ['x-default', DEFAULT_LANGUAGE] as const]
  // Descriptions are keyed by the path without prefix or final slash, and the exclamation mark
  // silences the compiler, so a new page needs an entry there. All three values are passed for
  // every page; a text takes those it has placeholders for.
  return [
    describeAddress({
      title: translate(title),
      description: translate(descriptions[path]!, { email: operator.email, phone: operator.phone, name: translate(operator.fullName) }),
      address: pageAddress(path, language.code),
      locale: language.og,
    }),
    ...alternatives.map(([hreflang, code]) => `<link rel="alternate" hreflang="${hreflang}" href="${pageAddress(path, code)}" />`),
  ].join('\n    ')
}

interface AddressDescription {
  title: string
  description: string
  address: string
  locale: string
  /**
   * Left out, it falls back to the common sharing image.
   */
  picture?: string
}

export function describeAddress({ title, description, address, locale, picture = sharingImage }: AddressDescription) {
  const properties = {
    'og:type': 'website',
    'og:site_name': brand,
    'og:locale': locale,
    'og:title': title,
    'og:description': description,
    'og:url': address,
    'og:image': picture,
  }
  // The title and description are escaped here as well as in the properties, because each place
  // receives the raw text.
  return [
    `<title>${escape(title)}</title>`,
    `<meta name="description" content="${escape(description)}" />`,
    `<link rel="canonical" href="${address}" />`,
    ...Object.entries(properties).map(([property, content]) => `<meta property="${property}" content="${escape(content)}" />`),
    `<meta name="twitter:card" content="summary_large_image" />`,
  ].join('\n    ')
}

/** The same for machines that read the service's data, its prices among them. */
export function describeService(language: LanguageInfo) {
  // Shared by both graphs below, so a changed contact detail reaches the two alike.
  const organization = {
    '@type': 'Organization',
    name: brand,
    url: `${operator.siteOrigin}/`,
    email: operator.email,
    telephone: `+${operator.phoneDigits}`,
    areaServed: countries.map((country) => ({ '@type': 'Country', name: translate(country) })),
  }
  // The organization's entry carries this identifier, and the site and the application refer to it
  // instead of repeating the details.
  const publisher = { '@id': `${operator.siteOrigin}/#org` }
  const common = { name: brand, url: `${operator.siteOrigin}/`, inLanguage: language.code, publisher }
  // Offers need a bare number, so all but the digits is dropped from the price: '9 900 ₽' becomes
  // '9900'. That holds for whole amounts only, as a decimal separator would vanish too.
  const service = [
    { '@id': publisher['@id'], ...organization, logo: `${operator.siteOrigin}/icon-512.png`, sameAs: [] },
    { '@type': 'WebSite', '@id': `${operator.siteOrigin}/#site`, ...common },
    {
      '@type': 'SoftwareApplication',
      '@id': `${operator.siteOrigin}/#app`,
      ...common,
      applicationCategory: 'BusinessApplication',
      operatingSystem: 'Web, Windows, macOS, iOS, Android',
      description: translate(
        'Система автоматизации автосервиса: заказ-наряды, клиенты и автомобили, склад запчастей, зарплата мастеров, касса и отчёты по прибыли.',
      ),
      offers: tariffTeaser.map(({ name, size, price }) => ({
        '@type': 'Offer',
        name: translate(name),
        price: price.replace(/\D/g, ''),
        priceCurrency: 'RUB',
        description: translate(size),
      })),
    },
  ]
  const support = {
    ...organization,
    logo: sharingImage,
    contactPoint: {
      '@type': 'ContactPoint',
      telephone: organization.telephone,
      email: operator.email,
      contactType: 'customer support',
      hoursAvailable: {
        '@type': 'OpeningHoursSpecification',
        dayOfWeek: ['Monday', 'Tuesday', 'Wednesday', 'Thursday', 'Friday', 'Saturday', 'Sunday'],
        opens: '00:00',
        closes: '23:59',
      },
    },
  }
  // Gives two script elements: one graph with three entries, and one with the support contact
  // alone.
  return [service, [support]].map(structuredData).join('\n    ')
}

export function structuredData(graph: object[]) {
  const data = JSON.stringify({ '@context': 'https://schema.org', '@graph': graph })
  // A closing script tag inside a text would end the element early, so each less-than sign is
  // written as a JSON escape, which parsers read back as the same character. String.raw keeps the
  // backslash.
  return `<script type="application/ld+json">${data.replaceAll('<', String.raw`\u003c`)}</script>`
}

/**
 * The ampersand has to come first, or those of the other two replacements would be escaped again.
 * Attributes filled with its result must stand in double quotes, since single ones are left alone.
 */
const escape = (text: string) => text.replaceAll('&', '&amp;').replaceAll('<', '&lt;').replaceAll('"', '&quot;')
