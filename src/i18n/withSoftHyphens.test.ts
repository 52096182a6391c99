import { expect, it } from 'vitest'
import { withSoftHyphens } from './withSoftHyphens'

it.each([
  ['Kassenbericht', 'Kas-sen-be-richt'],
  ['Arbeitsaufträge', 'Arbeitsauf-träge'],
  ['Планирование постов', 'Пла-ни-ро-ва-ние постов'],
  ['Запись', 'Запись'],
])('lets long words break between their syllables: %s', (text, broken) => {
  expect(withSoftHyphens(text).replaceAll('\u00AD', '-')).toBe(broken)
})
