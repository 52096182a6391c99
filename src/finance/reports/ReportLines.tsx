import type { ReactNode } from 'react'
import { translate } from '../../i18n/translate'
import { useAccountPath } from '../../shell/useAccountPath'
import { LoadError } from '../../ui/feedback/LoadError'
import { Muted } from '../../ui/feedback/Muted'
import { Skeleton } from '../../ui/feedback/Skeleton'
import type { List } from '../../ui/lists/ListFrame'
import { LoadMoreSentinel } from '../../ui/lists/LoadMoreSentinel'
import { useInfiniteList } from '../../ui/lists/useInfiniteList'
import type { ShownReport } from './useReport'

/** The lines behind the figures of a report, as one scrolls to them: a year has tens of thousands. */
export const useReportLines = <Line extends { Id: string }>(list: string, { filters, builtAt }: ShownReport<unknown, object>) =>
  useInfiniteList<Line>(`${useAccountPath()}/${list}`, { ...filters }, translate('Не удалось загрузить список'), { version: String(builtAt) })

interface LinesFrameProps {
  of: List
  /** How many there are, as the report says. */
  count: number
  children: ReactNode
}

/** The lines that are here, and after them how the loading of the others goes. */
export const LinesFrame = ({ of: lines, count, children }: LinesFrameProps) => (
  <>
    <Muted when={lines.isStale && lines.shownCount > 0}>{children}</Muted>
    {lines.loading && lines.shownCount === 0 && <Skeleton rows={Math.min(count, 10)} className="p-4" />}
    {lines.error && (
      <LoadError onRetry={lines.retry} className="m-4">
        {lines.error}
      </LoadError>
    )}
    <LoadMoreSentinel hasMore={lines.hasMore && !lines.error} loading={lines.loadingMore} onLoadMore={lines.loadMore} />
  </>
)
