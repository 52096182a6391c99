import { expect, it } from 'vitest'
import { completeAddress, sanitizeRichHtml } from './sanitizeRichHtml'

const link = (attributes: string) => `<a ${attributes}target="_blank" rel="noopener noreferrer nofollow">x</a>`

it.each([
  ['<h3>Итог</h3><p><strong>Да</strong>, <u>сделаем</u></p><hr>', '<h3>Итог</h3><p><strong>Да</strong>, <u>сделаем</u></p><hr>'],
  ['<a href="https://example.com" target="_self" onclick="steal()">x</a>', link('href="https://example.com" ')],
  ['<a href="MAILTO:a@example.com">x</a>', link('href="MAILTO:a@example.com" ')],
  ['<a href="java&#10;script:steal()">x</a><a href="/orders">x</a><a href="data:text/html,x">x</a>', link('') + link('') + link('')],
  ['<img src="//example.com/x" onerror="steal()"><svg onload="steal()"><a href="https://example.com">x</a></svg>', ''],
  ['<p class="fixed" id="root" style="background:url(//example.com)" data-x="1" aria-label="x">x</p>', '<p>x</p>'],
  ['<style>p{display:none}</style><script>steal()</script><iframe src="//example.com"></iframe><h1>x</h1>', 'x'],
  ['<table><tr><td>x</td></tr></table><form action="//example.com"><input autofocus onfocus="steal()"></form>', 'x'],
])('of %s leaves a harmless text', (html, safe) => {
  expect(sanitizeRichHtml(html)).toBe(safe)
})

it.each([
  ['example.com/a', 'https://example.com/a'],
  ['http://example.com', 'http://example.com'],
  ['mailto:a@example.com', 'mailto:a@example.com'],
  ['localhost:3000', 'https://localhost:3000'],
])('takes the address %s for %s', (typed, address) => {
  expect(completeAddress(typed)).toBe(address)
})
