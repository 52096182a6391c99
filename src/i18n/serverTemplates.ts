/** A Russian message of the back end with variable parts: "Деталь {0} не найдена". */
export interface ServerTemplate {
  source: string
  /** Captures what stands in place of each part. */
  pattern: RegExp
  parts: string[]
}

const variablePart = /\{(\w*)\}/g

export const toServerTemplates = (messages: string[]): ServerTemplate[] => messages.map(toServerTemplate).filter(({ parts }) => parts.length > 0)

export function toServerTemplate(source: string): ServerTemplate {
  const literals = source.split(/\{\w*\}/).map((literal) => literal.replace(/[\\^$.*+?()[\]{}|]/g, String.raw`\$&`))
  return { source, pattern: new RegExp(`^${literals.join('(.*?)')}$`, 's'), parts: [...source.matchAll(variablePart)].map(([, name]) => name!) }
}
