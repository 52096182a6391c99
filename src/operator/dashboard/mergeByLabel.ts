import type { CountOfKey } from '../../../records/operator'

export interface LabelledCount {
  label: string
  count: number
  /** What the label stands for. */
  keys: string[]
}

/** What reads the same is one thing, such as the order list and an order's editor. The largest count comes first. */
export function mergeByLabel(counts: CountOfKey[], labelOf: (key: string) => string): LabelledCount[] {
  const merged = new Map<string, LabelledCount>()
  for (const { Key, Count } of counts) {
    const label = labelOf(Key)
    const known = merged.get(label) ?? { label, count: 0, keys: [] }
    merged.set(label, { label, count: known.count + Count, keys: [...known.keys, Key] })
  }
  return [...merged.values()].toSorted((a, b) => b.count - a.count)
}
