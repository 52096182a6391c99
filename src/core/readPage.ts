import { apiClient } from './requests'

export interface Page<Row> {
  rows: Row[]
  /** On all pages. */
  total: number
}

/** One page of a list, as `read` of `useLoaded` too. */
export async function readPage<Row>(path: string) {
  const { Content, TotalCount, ...reply } = await apiClient.get<Row[]>(path)
  const rows = Content ?? []
  return { ...reply, Content: { rows, total: TotalCount ?? rows.length } }
}
