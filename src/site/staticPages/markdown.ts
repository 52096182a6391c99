const LONGEST_DESCRIPTION = 180

/** The heading of a text, and what search engines show below it: the paragraph that follows. */
export function readMarkdown(text: string) {
  const [, title = '', lead = ''] = /^# (.+)\s+([\s\S]*?)(?:\n\s*\n|$)/.exec(text) ?? []
  return { title: toPlainText(title), description: shorten(toPlainText(lead)) }
}

const toPlainText = (markdown: string) =>
  markdown
    .replace(/!?\[([^\]]*)\]\([^)]*\)/g, '$1')
    .replace(/[*`]/g, '')
    .replace(/\s+/g, ' ')
    .trim()

function shorten(text: string) {
  if (text.length <= LONGEST_DESCRIPTION) return text
  return `${text.slice(0, LONGEST_DESCRIPTION).replace(/[\s,;:.—]+\S*$/, '')}…`
}
