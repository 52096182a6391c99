import { translate } from '../../i18n/translate'
import { useAccountPath } from '../../shell/useAccountPath'
import { LoadError } from '../../ui/feedback/LoadError'
import { Skeleton } from '../../ui/feedback/Skeleton'
import type { List } from '../../ui/lists/ListFrame'
import { LoadMoreSentinel } from '../../ui/lists/LoadMoreSentinel'
import { useInfiniteList } from '../../ui/lists/useInfiniteList'
import type { ShownReport } from './useReport'

/** The lines behind the figures of a report, as one scrolls to them: a year has tens of thousands. */
export const useReportLines = <Line extends { Id: string }>(list: string, { filters, builtAt }: ShownReport<unknown, object>) =>
  useInfiniteList<Line>(`${useAccountPath()}/${list}`, { ...filters }, translate('Не удалось загрузить список'), { version: String(builtAt) })

/** Stands after the lines that are here, and brings the others. */
export const FurtherLines = ({ of: { shownCount, loading, error, retry, hasMore, loadingMore, loadMore } }: { of: List }) => (
  <>
    {loading && shownCount === 0 && <Skeleton rows={3} className="p-4" />}
    {error && (
      <LoadError onRetry={retry} className="m-4">
        {error}
      </LoadError>
    )}
    <LoadMoreSentinel hasMore={hasMore && !error} loading={loadingMore} onLoadMore={loadMore} />
  </>
)
