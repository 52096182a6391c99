import { useState } from 'react'
import { LIST_PAGE_SIZE } from './useInfiniteList'

/**
 * As much of a long list as the user has scrolled to: thousands of rows at once would make every key wait. A
 * `LoadMoreSentinel` after the rows calls `drawMore`. Rows that are drawn stay, so nothing jumps and the keyboard keeps its
 * place. `answers` names what the rows answer, such as the search text: other rows begin at their top.
 */
export function useDrawnRows<Row>(rows: Row[], answers = '', countAtFirst = LIST_PAGE_SIZE) {
  const [drawn, setDrawn] = useState({ answers, count: countAtFirst })
  const count = drawn.answers === answers ? drawn.count : LIST_PAGE_SIZE
  return {
    drawn: rows.slice(0, count),
    hasMore: count < rows.length,
    drawMore: () => setDrawn({ answers, count: count + LIST_PAGE_SIZE }),
  }
}
