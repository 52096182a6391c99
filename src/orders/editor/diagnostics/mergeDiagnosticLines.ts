import type { DiagnosticNode } from '../../../../records/catalogues'
import { type DiagnosticSheet, DiagnosticStatus } from '../../../../records/orders'

export type DiagnosticLine = DiagnosticSheet['Lines'][number]

/** A line for each node, as it was stored or in order; then the lines whose nodes were renamed or deleted since. */
export function mergeDiagnosticLines(nodes: DiagnosticNode[], stored: DiagnosticLine[]): DiagnosticLine[] {
  const left = new Map(stored.map((line) => [line.NodeName, line]))
  const current = nodes
    .toSorted((a, b) => a.SortOrder - b.SortOrder)
    .map(({ Name, SortOrder }): DiagnosticLine => {
      const line = left.get(Name) ?? { Id: null, NodeName: Name, Status: DiagnosticStatus.Ok, Comment: null }
      left.delete(Name)
      return { ...line, SortOrder }
    })
  return [...current, ...[...left.values()].map((line, at) => ({ ...line, SortOrder: nodes.length + at + 1 }))]
}

/** A line whose node was renamed or deleted before the sheet was first stored stays as its user has seen it. */
export const changeDiagnosticLine =
  (seen: DiagnosticLine, changes: Partial<DiagnosticLine>) =>
  ({ Lines }: DiagnosticSheet): DiagnosticSheet => {
    const isIt = (line: DiagnosticLine) => line.NodeName === seen.NodeName
    const lines = Lines.some(isIt) ? Lines : [...Lines, { ...seen, SortOrder: (Lines.at(-1)?.SortOrder ?? 0) + 1 }]
    return { Lines: lines.map((line) => (isIt(line) ? { ...line, ...changes } : line)) }
  }
