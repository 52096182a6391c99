import { v7 } from 'uuid'

/** Ids grow with time, so that they sort records in the order of recording. */
export const newId = () => v7()

const idPattern = /^[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}$/i

/** Anything else can't name a record, and the database would refuse to compare it. */
export const isId = (text: unknown): text is string => typeof text === 'string' && idPattern.test(text)

/** For a list that replaces a stored one: its records keep the ids that they had there, all others are new. */
export function keepIds<Item extends { Id: string | null }>(list: Item[], replaced: { Id: string }[]) {
  const known = new Set(replaced.map(({ Id }) => Id))
  return list.map((item) => ({ ...item, Id: item.Id && known.delete(item.Id) ? item.Id : newId() }))
}
