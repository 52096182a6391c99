import type { Block, Fact, FactColumns, FactGroup, Paragraph, Signatures } from './printedDocument'

/** Facts without a value are left out. */
export const listFacts = (facts: Record<string, string | null | undefined>): Fact[] =>
  Object.entries(facts).flatMap(([label, value]) => (value ? [{ label, value }] : []))

/** Groups side by side, without those about which nothing is known. */
export function besideEachOther(...groups: FactGroup[]): FactColumns[] {
  const columns = groups.filter(({ name, facts }) => name || facts.length)
  return columns.length ? [{ kind: 'facts', columns }] : []
}

/** A typed text, each of its lines a paragraph. Empty ones at its end would only push what follows off the page. */
export function listParagraphs(text: string, look: Paragraph['look']): Paragraph[] {
  const lines = text.trim() ? text.trimEnd().split('\n') : []
  let announcesNext = false
  return lines.map((line) => {
    if (line.trim()) announcesNext = line.trimEnd().endsWith(':')
    return { kind: 'paragraph', text: line, look, staysWithNext: announcesNext }
  })
}

const SHORT_TEXT_LINES = 15
const SIGNS_IN_LINE = 120

/**
 * Blocks with the places to sign below them. Nobody signs a page without works or sums: the end of a table stays on one page
 * with them, together with a short text in between. A long one stays with its end alone.
 */
export function withSignatures(blocks: Block[], signatures: Omit<Signatures, 'kind'>): Block[] {
  const textFrom = blocks.findLastIndex(({ kind }) => kind !== 'paragraph') + 1
  const text = blocks.slice(textFrom) as Paragraph[]
  const lineCount = text.reduce((count, line) => count + Math.max(1, Math.ceil(line.text.length / SIGNS_IN_LINE)), 0)
  const isShort = textFrom > 0 && lineCount <= SHORT_TEXT_LINES
  const from = isShort ? textFrom - 1 : textFrom + text.findLastIndex(({ look }) => look !== 'heading')
  return [...blocks.map((block, at) => (at < from || block.kind === 'facts' ? block : { ...block, staysWithNext: true })), { kind: 'signatures', ...signatures }]
}
