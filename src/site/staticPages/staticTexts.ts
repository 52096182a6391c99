import { readMarkdown } from './markdown'

const files = import.meta.glob<string>('./texts/**/*.md', { query: '?raw', import: 'default', eager: true })

/** The website's texts. The name of a file is its address: "blog.md" is /blog/, and "privacy.html.md" is /privacy.html. */
export const staticTexts = Object.entries(files).map(([file, text]) => {
  const name = file.slice('./texts'.length, -'.md'.length)
  return { address: name.endsWith('.html') ? name : `${name}/`, text, ...readMarkdown(text) }
})
