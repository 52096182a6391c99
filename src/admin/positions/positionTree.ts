import type { Position } from '../../../records/admin'

export interface FlatPosition {
  id: string
  name: string
  /** 0 for a root. */
  depth: number
}

/** Each position followed by those below it; `exceptId` is left out with its whole subtree. */
export const flattenPositionTree = (tree: Position[], exceptId?: string, depth = 0): FlatPosition[] =>
  tree
    .filter(({ Id }) => Id !== exceptId)
    .flatMap(({ Id, Name, Children }) => [{ id: Id, name: Name, depth }, ...flattenPositionTree(Children, exceptId, depth + 1)])

/** Those whose name holds the text in lower case, and all that stand above them. */
export function matchPositionIds(tree: Position[], wanted: string): Set<string> {
  return new Set(
    tree.flatMap(({ Id, Name, Children }) => {
      const below = [...matchPositionIds(Children, wanted)]
      return below.length > 0 || Name.toLowerCase().includes(wanted) ? [Id, ...below] : []
    }),
  )
}

export const withoutPosition = (tree: Position[], id: string): Position[] =>
  tree.filter(({ Id }) => Id !== id).map((position) => ({ ...position, Children: withoutPosition(position.Children, id) }))
