import { expect } from 'vitest'
import type { SignedIn } from './testServer'

/** All pages of a list that comes a part at a time. They neither repeat a row nor leave one out. */
export async function readAll<Row extends { Id: string }>(user: SignedIn, path: string) {
  const rows: Row[] = []
  let total: number
  do {
    const page = await user.get<Row[]>(`${path}&skip=${rows.length}&take=200`)
    expect(page).toMatchObject({ status: 200, errors: [] })
    total = page.total!
    rows.push(...page.content)
  } while (rows.length < total)
  expect(new Set(rows.map(({ Id }) => Id)).size).toBe(total)
  return rows
}
