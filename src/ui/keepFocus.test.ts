import { expect, it } from 'vitest'

const find = (name: string) => document.getElementById(name)!
const rows = (...names: string[]) => names.map((name) => `<li>${name}<span><button id="open ${name}"></button><button id="bin ${name}"></button></span></li>`).join('')
const page = `<main tabindex="-1" id="page"><form><p></p><input id="search"></form><ul>${rows('a', 'b', 'c')}</ul><div id="tools"><button id="back"></button><button id="today"></button></div></main>`

function openPage(address: string) {
  history.pushState(null, '', address)
  document.body.innerHTML = page
}

// The tests' setup has the focus kept, as the application does.
it.each<[string, string, () => void, string]>([
  ['a row goes with its bin', 'bin b', () => find('bin b').closest('li')!.remove(), 'bin c'],
  ['the last row goes', 'open c', () => find('open c').closest('li')!.remove(), 'open b'],
  ['all rows go', 'bin b', () => document.querySelector('ul')!.replaceChildren(), 'back'],
  ['a button makes way for two others', 'bin a', () => find('bin a').outerHTML = '<span><button id="yes"></button><button id="no"></button></span>', 'yes'],
  ['a form makes way for what it has stored', 'search', () => find('search').closest('form')!.outerHTML = `<div><div></div>${'<button id="edit"></button><button id="drop"></button>'}</div>`, 'edit'],
  ['a button is switched off', 'today', () => find('today').toggleAttribute('disabled', true), 'back'],
  ['the page is drawn anew', 'bin b', () => document.body.innerHTML = page, 'bin b'],
  ['the page is drawn anew in another language, whose reader is at its top', 'page', () => document.body.innerHTML = page, 'page'],
  ['another page comes', 'bin b', () => openPage('/clients'), 'page'],
  ['something else goes', 'bin b', () => find('bin a').closest('li')!.remove(), 'bin b'],
])('goes on where the control was: %s', async (_, from, change, to) => {
  openPage('/orders')
  find(from).focus()
  change()
  await Promise.resolve()
  expect(document.activeElement?.id).toBe(to)
})

it('takes no focus from whoever has turned away', async () => {
  document.body.innerHTML = page
  find('bin b').focus()
  find('bin b').blur()
  await Promise.resolve()
  find('bin b').remove()
  await Promise.resolve()
  expect(document.activeElement).toBe(document.body)
})
