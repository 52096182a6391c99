export interface LanguageInfo {
  code: string
  /** In the language itself. */
  name: string
  dir: 'ltr' | 'rtl'
  /** For numbers, dates and plural forms. */
  locale: string
  /** The language tags of the public pages' alternate links and of their Open Graph data. */
  hreflang: string
  og: string
}

interface LanguageRegistry {
  /** The language in which all texts are written. */
  default: string
  /** In the order in which selectors show them, the default first. */
  languages: [LanguageInfo, ...LanguageInfo[]]
  /** Browser languages that we serve in a related one. */
  browserAliases: Record<string, string>
  /** Where each language is most likely spoken; no zone stands twice. */
  timezones: Record<string, string[]>
}

/** Plain data: the static pages carry a copy of it. */
export const languageRegistry: LanguageRegistry = {
  default: 'ru',
  languages: [
    { code: 'ru', name: 'Русский', dir: 'ltr', locale: 'ru-RU', hreflang: 'ru', og: 'ru_RU' },
    { code: 'en', name: 'English', dir: 'ltr', locale: 'en-US', hreflang: 'en', og: 'en_US' },
    { code: 'kk', name: 'Қазақша', dir: 'ltr', locale: 'kk-KZ', hreflang: 'kk', og: 'kk_KZ' },
    { code: 'uz', name: 'Oʻzbekcha', dir: 'ltr', locale: 'uz-Latn-UZ', hreflang: 'uz', og: 'uz_UZ' },
    { code: 'be', name: 'Беларуская', dir: 'ltr', locale: 'be-BY', hreflang: 'be', og: 'be_BY' },
    { code: 'uk', name: 'Українська', dir: 'ltr', locale: 'uk-UA', hreflang: 'uk', og: 'uk_UA' },
    { code: 'ky', name: 'Кыргызча', dir: 'ltr', locale: 'ky-KG', hreflang: 'ky', og: 'ky_KG' },
    { code: 'tg', name: 'Тоҷикӣ', dir: 'ltr', locale: 'tg-TJ', hreflang: 'tg', og: 'tg_TJ' },
    { code: 'tk', name: 'Türkmençe', dir: 'ltr', locale: 'tk-TM', hreflang: 'tk', og: 'tk_TM' },
    { code: 'az', name: 'Azərbaycan', dir: 'ltr', locale: 'az-Latn-AZ', hreflang: 'az', og: 'az_AZ' },
    { code: 'hy', name: 'Հայերեն', dir: 'ltr', locale: 'hy-AM', hreflang: 'hy', og: 'hy_AM' },
    { code: 'ka', name: 'ქართული', dir: 'ltr', locale: 'ka-GE', hreflang: 'ka', og: 'ka_GE' },
    { code: 'ro', name: 'Română', dir: 'ltr', locale: 'ro-MD', hreflang: 'ro', og: 'ro_MD' },
    { code: 'es', name: 'Español', dir: 'ltr', locale: 'es-ES', hreflang: 'es', og: 'es_ES' },
    { code: 'pt', name: 'Português', dir: 'ltr', locale: 'pt-BR', hreflang: 'pt', og: 'pt_BR' },
    { code: 'fr', name: 'Français', dir: 'ltr', locale: 'fr-FR', hreflang: 'fr', og: 'fr_FR' },
    { code: 'de', name: 'Deutsch', dir: 'ltr', locale: 'de-DE', hreflang: 'de', og: 'de_DE' },
    { code: 'tr', name: 'Türkçe', dir: 'ltr', locale: 'tr-TR', hreflang: 'tr', og: 'tr_TR' },
    { code: 'zh', name: '简体中文', dir: 'ltr', locale: 'zh-CN', hreflang: 'zh-Hans', og: 'zh_CN' },
    { code: 'ar', name: 'العربية', dir: 'rtl', locale: 'ar', hreflang: 'ar', og: 'ar_AR' },
    { code: 'hi', name: 'हिन्दी', dir: 'ltr', locale: 'hi-IN', hreflang: 'hi', og: 'hi_IN' },
  ],
  browserAliases: { mn: 'ru', mo: 'ro' },
  timezones: {
    ru: [
      'Europe/Moscow', 'Europe/Kaliningrad', 'Europe/Samara', 'Europe/Volgograd', 'Europe/Saratov', 'Europe/Ulyanovsk',
      'Europe/Astrakhan', 'Europe/Kirov', 'Europe/Simferopol', 'Asia/Yekaterinburg', 'Asia/Omsk', 'Asia/Novosibirsk',
      'Asia/Barnaul', 'Asia/Tomsk', 'Asia/Novokuznetsk', 'Asia/Krasnoyarsk', 'Asia/Irkutsk', 'Asia/Chita', 'Asia/Yakutsk',
      'Asia/Khandyga', 'Asia/Vladivostok', 'Asia/Ust-Nera', 'Asia/Magadan', 'Asia/Sakhalin', 'Asia/Srednekolymsk',
      'Asia/Kamchatka', 'Asia/Anadyr',
    ],
    kk: ['Asia/Almaty', 'Asia/Qostanay', 'Asia/Aqtobe', 'Asia/Aqtau', 'Asia/Atyrau', 'Asia/Oral', 'Asia/Qyzylorda'],
    uz: ['Asia/Tashkent', 'Asia/Samarkand'],
    be: ['Europe/Minsk'],
    uk: ['Europe/Kyiv', 'Europe/Kiev', 'Europe/Uzhgorod', 'Europe/Zaporozhye'],
    ky: ['Asia/Bishkek'],
    tg: ['Asia/Dushanbe'],
    tk: ['Asia/Ashgabat'],
    az: ['Asia/Baku'],
    hy: ['Asia/Yerevan'],
    ka: ['Asia/Tbilisi'],
    ro: ['Europe/Chisinau'],
    tr: ['Europe/Istanbul', 'Asia/Istanbul'],
    zh: ['Asia/Shanghai', 'Asia/Urumqi', 'Asia/Chongqing', 'Asia/Harbin'],
    es: [
      'Europe/Madrid', 'Atlantic/Canary', 'America/Mexico_City', 'America/Bogota', 'America/Lima',
      'America/Argentina/Buenos_Aires', 'America/Santiago', 'America/Caracas', 'America/Guayaquil', 'America/Montevideo',
      'America/Asuncion', 'America/La_Paz', 'America/Havana', 'America/Guatemala', 'America/Costa_Rica', 'America/Panama',
      'America/Santo_Domingo',
    ],
    pt: [
      'America/Sao_Paulo', 'America/Bahia', 'America/Fortaleza', 'America/Recife', 'America/Manaus', 'America/Belem',
      'Europe/Lisbon', 'Africa/Luanda', 'Africa/Maputo',
    ],
    de: ['Europe/Berlin', 'Europe/Vienna', 'Europe/Zurich', 'Europe/Busingen'],
    fr: ['Europe/Paris', 'Europe/Monaco', 'Africa/Dakar', 'Africa/Abidjan'],
    ar: [
      'Africa/Cairo', 'Asia/Riyadh', 'Asia/Baghdad', 'Africa/Algiers', 'Africa/Casablanca', 'Africa/Tunis', 'Asia/Amman',
      'Asia/Damascus', 'Asia/Beirut',
    ],
  },
}
