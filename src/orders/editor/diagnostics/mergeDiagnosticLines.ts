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
