import { Fragment, type ReactNode } from 'react'
import { fillPlaceholders, type PluralForms, textKey, type TextParameters } from '../../records/texts'
import { current } from './current'
import { isolate } from './isolate'

/**
 * The text in the interface language, with its `{name}` placeholders filled; the Russian source where a translation is missing.
 * Where Russian has one word for two things, a note that nobody sees tells translators which is meant: "Завершить ‹сеанс›".
 */
export function translate(source: string, parameters?: TextParameters): string {
  return fillPlaceholders(findText(source) ?? source.replace(/ ‹.+›$/, ''), parameters, isolate)
}

/** The source holds the Russian forms: "{n} заказ|{n} заказа|{n} заказов". */
export function translatePlural(source: string, count: number, parameters?: TextParameters): string {
  const entry = current.table[textKey(source)]
  const translated = typeof entry === 'object' ? pluralForm(entry, count) : entry
  return fillPlaceholders(translated || russianForm(source, count), { n: count, ...parameters }, isolate)
}

/**
 * For a text whose parts look or act differently: "Нет аккаунта? <0>Зарегистрироваться</0>".
 * The renderer of a tag's number gets the text inside the tag, which is empty for `<0/>`.
 */
export function translateRich(
  source: string,
  renderers: Record<number, (text: string) => ReactNode>,
  parameters?: TextParameters,
): ReactNode[] {
  const text = translate(source, parameters)
  const parts: ReactNode[] = []
  let end = 0
  for (const tag of text.matchAll(/<(\d+)>(.*?)<\/\1>|<(\d+)\/>/gs)) {
    const inner = tag[2] ?? ''
    const render = renderers[Number(tag[1] ?? tag[3])]
    parts.push(text.slice(end, tag.index), render ? <Fragment key={tag.index}>{render(inner)}</Fragment> : inner)
    end = tag.index + tag[0].length
  }
  parts.push(text.slice(end))
  return parts.filter((part) => part !== '')
}

/** The back end sends its messages in Russian, some with names and numbers already filled in. */
export function translateServerMessage(text: string): string {
  const translated = findText(text)
  if (translated) return translated

  for (const { source, pattern, parts } of current.serverTemplates) {
    const values = pattern.exec(text)?.slice(1)
    if (values) return findText(source)?.replace(/\{(\w+)\}/g, (_, name) => isolate(values[parts.indexOf(name)] ?? '')) ?? text
  }
  return text
}

/** For texts that stand outside the screens, as in "markForTranslation('Некорректный запрос')": they go through `translate` where they are shown. */
export const markForTranslation = (text: string): string => text

/** An empty translation counts as missing. */
function findText(source: string): string | undefined {
  const entry = current.table[textKey(source)]
  return typeof entry === 'string' && entry ? keepAmountsWhole(entry) : undefined
}

/**
 * Within an Arabic sentence "9 900" would read "900 9": a common blank parts the digits, this one holds them together. A sign
 * stays behind the number that comes before it, as in amounts that stand alone.
 */
const keepAmountsWhole = (text: string) =>
  current.language.dir === 'rtl' ? text.replace(/(?<=\d) (?=\d{3})/g, '\u00a0').replace(/\{\w+\}(?:%| ₽)/g, '\u2068$&\u2069') : text

function pluralForm(forms: PluralForms, count: number): string | undefined {
  const category = new Intl.PluralRules(current.language.locale).select(count)
  return forms[category] ?? forms.other ?? Object.values(forms)[0]
}

function russianForm(source: string, count: number): string {
  const forms = source.split('|')
  const category = new Intl.PluralRules('ru-RU').select(count)
  const index = category === 'one' ? 0 : category === 'few' ? 1 : 2
  return forms[index] ?? forms.at(-1) ?? source
}
