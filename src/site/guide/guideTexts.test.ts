import { expect, it } from 'vitest'
import { collectShownTexts } from '../../../scripts/texts/collectTexts'

const articles = Object.entries(import.meta.glob<string>('/public/docs/**/*.md', { query: '?raw', import: 'default', eager: true }))

/** The plus of a button such as "+ Мастер" isn't always part of its text. */
const withoutPlus = (text: string) => text.replace(/^\+ /, '')
const findQuotations = (text: string) => Array.from(text.matchAll(/«([^«»]+)»/g), ([, quotation = '']) => withoutPlus(quotation))

it('what the guide puts in quotation marks stands so on a screen', () => {
  const texts = [...collectShownTexts().keys()].map(withoutPlus)
  // Some texts name buttons of other screens, and of the shop's own website.
  const shown = new Set([...texts, ...texts.flatMap(findQuotations)])
  /** A whole path, "Справочники → Услуги", names each step. */
  const isShown = (quotation: string) => shown.has(quotation) || quotation.split(' → ').every((step) => shown.has(step) || !/[а-яё]/i.test(step))

  expect(articles.flatMap(([file, text]) => findQuotations(text).filter((quotation) => !isShown(quotation)).map((quotation) => `${file}: ${quotation}`))).toEqual([])
})
