import type { ComponentType } from 'react'
import { markForTranslation } from '../i18n/translate'

/** Brings the code of a page when it is opened. */
export type Load = () => Promise<ComponentType>

export interface SitePage {
  /** In Russian; every other language has it below its prefix. */
  path: string
  title: string
  load: Load
}

/** The public pages that exist in every language. The route table, the prerendered pages and their heads follow this list. */
export const sitePages: SitePage[] = [
  {
    path: '/',
    title: markForTranslation('Программа для автосервиса и СТО: автоматизация и учёт — Korvalis'),
    load: () => import('./landing/LandingPage').then((file) => file.LandingPage),
  },
  {
    path: '/features',
    title: markForTranslation('Возможности программы для автосервиса — Korvalis'),
    load: () => import('./features/FeaturesPage').then((file) => file.FeaturesPage),
  },
  {
    path: '/pricing',
    title: markForTranslation('Тарифы и цены — Korvalis'),
    load: () => import('./pricing/PricingPage').then((file) => file.PricingPage),
  },
  {
    path: '/contacts',
    title: markForTranslation('Контакты — Korvalis'),
    load: () => import('./contacts/ContactsPage').then((file) => file.ContactsPage),
  },
  {
    path: '/agreement',
    title: markForTranslation('Публичная оферта — Korvalis'),
    load: () => import('./legal/OfferPage').then((file) => file.OfferPage),
  },
  {
    path: '/requisites',
    title: markForTranslation('Реквизиты — Korvalis'),
    load: () => import('./legal/RequisitesPage').then((file) => file.RequisitesPage),
  },
]
