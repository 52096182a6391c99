/**
 * What to store where a colleague may have saved the same record meanwhile: all as it is `stored` by now, but for what its
 * user has changed.
 *
 * - `known` is what he began with, and besides what an earlier try has sent: nobody knows how much of it is stored.
 * - Fields count one by one, rows by their `Id`, numbers and texts in a list each for itself.
 * - Of fields that stand `together`, the first says what the others mean: they come from one person unless all have the same there.
 */
export function mergeChanges<Value>(edited: Value, known: Value[], stored: Value, together: string[][] = []): Value {
  if (known.every((each) => isSame(edited, each))) return stored
  const all = [edited, stored, ...known]
  if (all.every(Array.isArray)) return mergeRows(edited as Row[], known as Row[][], stored as Row[], together) as Value
  if (all.every(isRecord)) return mergeFields(edited as Fields, known as Fields[], stored as Fields, together) as Value
  return edited
}

type Fields = Record<string, unknown>
type Row = Fields | string | number

export const isSame = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other)
const isRecord = (value: unknown): value is Fields => typeof value === 'object' && value !== null && !Array.isArray(value)

function mergeFields(edited: Fields, known: Fields[], stored: Fields, together: string[][]): Fields {
  const isChanged = (field: string) => known.some((each) => !isSame(each[field], edited[field]))
  const fromOne = together.filter(([first = '', ...others]) => {
    const isAgreed = [stored, ...known].every((each) => isSame(each[first], edited[first]))
    return !isAgreed && [first, ...others].some(isChanged)
  })
  const merge = (field: string) =>
    fromOne.some((fields) => fields.includes(field))
      ? edited[field]
      : mergeChanges(edited[field], known.map((each) => each[field]), stored[field], together)
  return Object.fromEntries(Object.keys(edited).map((field) => [field, merge(field)]))
}

function mergeRows(edited: Row[], known: Row[][], stored: Row[], together: string[][]): Row[] {
  const unseen = new Set(stored.filter((row) => !known.some((rows) => findRow(rows, row))))
  /** Where a new row is stored already: the reply was lost, or a colleague has added the same. */
  function claim(added: Row) {
    const same = [...unseen].find((row) => isSame(contentOf(row), contentOf(added)))
    if (same) unseen.delete(same)
    return same
  }

  const own = edited.flatMap<Row>((row) => {
    if (!idOf(row)) return claim(row) ?? row
    const versions = known.map((rows) => findRow(rows, row))
    const present = findRow(stored, row)
    if (present) return mergeChanges(row, versions.filter((each) => each !== undefined), present, together)
    const isUntouched = versions.every((each) => isSame(each, row))
    return isUntouched ? [] : row
  })
  // Added by an earlier try, and changed or removed since.
  for (const row of known.flat()) if (!idOf(row) && !edited.includes(row)) claim(row)

  const present = stored.flatMap<Row>((row) => findRow(own, row) ?? (unseen.has(row) ? row : []))
  const orderOf = (rows: Row[], others: Row[]) => rows.filter((row) => findRow(others, row)).map(idOf)
  const isMoved = known.some((rows) => !isSame(orderOf(edited, rows), orderOf(rows, edited)))
  return isMoved ? insertRows(own, present) : insertRows(present, own)
}

/** Nothing for a new row. */
const idOf = (row: Row) => (isRecord(row) ? row.Id : row)
const findRow = (rows: Row[], wanted: Row) => rows.find((row) => row === wanted || (idOf(row) && idOf(row) === idOf(wanted)))
/** Without what tells a row from others, in the list and on the screen. */
const contentOf = (row: Row) => (isRecord(row) ? Object.entries(row).filter(([field]) => !['Id', 'key'].includes(field)).toSorted() : row)

/** Adds what is missing, each behind the row that it follows among its own. */
const insertRows = (rows: Row[], others: Row[]) =>
  others.reduce<Row[]>((all, row, at) => {
    if (findRow(all, row)) return all
    const former = others[at - 1]
    return all.toSpliced(former === undefined ? 0 : all.indexOf(findRow(all, former)!) + 1, 0, row)
  }, rows)
