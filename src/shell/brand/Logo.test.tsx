import { render, screen } from '@testing-library/react'
import { afterEach, expect, it } from 'vitest'
import { setLanguage } from '../../i18n/languages'
import { provideTables } from '../../i18n/provideTables'
import { Logo } from './Logo'
import { Wordmark } from './Wordmark'

afterEach(() => setLanguage('ru'))

it.each([
  [23, { strokes: ['6'], lines: 3, drawings: 1 }],
  [24, { strokes: ['6', '5.4'], lines: 2, drawings: 2 }],
  [25, { strokes: ['6', '5.4'], lines: 2, drawings: 2 }],
  [26, { strokes: ['6', '5.4'], lines: 3, drawings: 3 }],
  [40, { strokes: ['6', '5.4'], lines: 3, drawings: 3 }],
  [41, { strokes: ['5.4', '4.6'], lines: 3, drawings: 3 }],
])('at %i pixels the logo has the parts that can be told apart', (size, expected) => {
  render(<Logo size={size} />)
  const logo = screen.getByRole('img')
  const [textLines, ...tools] = logo.querySelectorAll('path')
  expect({
    strokes: Array.from(logo.querySelectorAll('[stroke-width]'), (part) => part.getAttribute('stroke-width')),
    lines: textLines?.getAttribute('d')?.match(/M/g)?.length,
    drawings: 1 + tools.length,
  }).toEqual(expected)
})

it.each([
  ['kk', 'Корвалис'],
  ['ar', 'Korvalis'],
])('in "%s" the product is called %s', async (language, name) => {
  provideTables(language)
  await setLanguage(language)
  render(<Logo />)
  render(<Wordmark />)
  expect(screen.getByRole('img', { name })).toBeTruthy()
  expect(document.querySelector('[dir=ltr]')?.textContent).toBe(name)
})
