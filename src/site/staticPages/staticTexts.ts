import { operator } from '../operator'
import { readMarkdown } from './markdown'

const files = import.meta.glob<string>('./texts/**/*.md', { query: '?raw', import: 'default', eager: true })

/** The website's texts. The name of a file is its address: "blog.md" is /blog/, and "privacy.html.md" is /privacy.html. */
export const staticTexts = Object.entries(files).map(([file, source]) => {
  const name = file.slice('./texts'.length, -'.md'.length)
  const text = nameOperator(source)
  return { address: name.endsWith('.html') ? name : `${name}/`, text, ...readMarkdown(text) }
})

/** `{email}` becomes the operator's, and so do his other details. */
function nameOperator(text: string) {
  const details = Object.entries(operator).filter(([, value]) => typeof value === 'string')
  return details.reduce((named, [key, value]) => named.replaceAll(`{${key}}`, String(value)), text)
}
