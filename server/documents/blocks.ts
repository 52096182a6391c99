import type { Block, Fact, FactColumns, FactGroup, Paragraph, Signatures } from './printedDocument'

/** Facts without a value are left out. */
export const listFacts = (facts: Record<string, string | null | undefined>): Fact[] =>
  Object.entries(facts).flatMap(([label, value]) => (value ? [{ label, value }] : []))

/** Groups side by side, without those about which nothing is known. */
export function besideEachOther(...groups: FactGroup[]): FactColumns[] {
  const columns = groups.filter(({ name, facts }) => name || facts.length)
  return columns.length ? [{ kind: 'facts', columns }] : []
}

/** A typed text, each of its lines a paragraph. */
export const listParagraphs = (text: string, look: Paragraph['look']): Paragraph[] =>
  text.trim() ? text.split('\n').map((line) => ({ kind: 'paragraph', text: line, look })) : []

/** A note with the places to sign below it, which never stand on a page without its end. */
export function noteWithSignatures(note: string, ...sides: Signatures['sides']): Block[] {
  const paragraphs = listParagraphs(note, 'note')
  return [...paragraphs.map((paragraph, at) => ({ ...paragraph, staysWithNext: at === paragraphs.length - 1 })), { kind: 'signatures', sides }]
}
