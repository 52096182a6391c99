import { markForTranslation } from '../i18n/translate'

/**
 * Who runs the service, as every public page, the offer and the letters' readers see it. No sentence repeats it: another
 * operator changes this file, and the translations of what is marked, which foreign sentences name him by.
 */
export const operator = {
  /** In full legal form, in the short one, and with initials. */
  fullName: markForTranslation('Индивидуальный предприниматель Ветлугин Артём Павлович'),
  shortName: 'ИП Ветлугин Артём Павлович',
  nameWithInitials: markForTranslation('ИП Ветлугин А. П.'),
  taxNumber: '001734829165',
  registrationNumber: '326000000048213',
  address: '101000, г. Москва, ул. Мастеровая, д. 7, офис 12',

  bankName: 'АО «Банк Мастеровой»',
  settlementAccount: '40802810000000004821',
  correspondentAccount: '30101810000000000017',
  bankCode: '000525017',

  email: 'support@korvalis.example',
  phone: '+7 000 555-01-74',
  /** Digits alone, with the country's code. */
  phoneDigits: '70005550174',

  /** The same address as `PUBLIC_ORIGIN` of the deployment. */
  siteOrigin: 'https://korvalis.example',
  siteDomain: 'korvalis.example',

  /** Of the offer in force. */
  offerEdition: markForTranslation('г. Москва · Редакция от 7 октября 2026 г.'),

  developer: { name: 'Студия «Верстак»', address: 'https://verstak.example' },
  iosAppStoreUrl: 'https://apps.example/korvalis',
}
