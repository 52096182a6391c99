import { expect, it } from 'vitest'
import { readMarkdown } from './markdown'

it.each([
  ['# Смены\n\nКасса **открыта**, пока идёт [смена](/docs/cashdesk/shifts/).\n\n## Дальше', 'Смены', 'Касса открыта, пока идёт смена.'],
  [`# Смены\n\n${'Касса открыта, '.repeat(13)}`, 'Смены', `${'Касса открыта, '.repeat(11)}Касса открыта…`],
])('a text gives its page a title and a description of whole words', (text, title, description) => {
  expect(readMarkdown(text)).toEqual({ title, description })
})
