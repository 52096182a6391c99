import { startTransition, useState } from 'react'
import { useSearchParams } from 'react-router'
import type { ActivityLogEntry } from '../../../records/operator'
import { getActivityLog } from '../../core/api'
import { type Page, readPage } from '../../core/readPage'
import { useLoaded } from '../../core/useLoaded'
import { formatNumber } from '../../i18n/formatNumber'
import { translate } from '../../i18n/translate'
import { usePageTitle } from '../../shell/PageHeaderProvider'
import { useListView } from '../../shell/useListView'
import { bringIntoView } from '../../ui/bringIntoView'
import { Button, LinkButton } from '../../ui/buttons/Button'
import { Card } from '../../ui/Card'
import { Modal } from '../../ui/dialogs/Modal'
import { EmptyState } from '../../ui/feedback/EmptyState'
import { LoadError } from '../../ui/feedback/LoadError'
import { Muted } from '../../ui/feedback/Muted'
import { Pager } from '../../ui/lists/Pager'
import type { Sort } from '../../ui/lists/RecordList'
import { RowsStart } from '../../ui/lists/RowsStart'
import { useDebouncedValue } from '../../ui/useDebouncedValue'
import { ActivityEntryDetails } from './ActivityEntryDetails'
import { ActivityFilters, type ActivityFilterValues, noFilters } from './ActivityFilters'
import { ActivityList, type ActivitySortKey } from './ActivityList'

const ACTIVITY_PAGE_SIZE = 50
const TYPING_PAUSE_MS = 350

type ActivityView = Sort<ActivitySortKey> & ActivityFilterValues & { page: number }

/** Who has changed what, in all shops, and how it went. */
export function ActivityLogPage() {
  const [address, setAddress] = useSearchParams()
  const accountId = address.get('accountId') ?? ''
  const [view, changeView] = useListView<ActivityView>({ ...noFilters, sort: 'CreatedAt', dir: 'desc', page: 1 })
  const log = useActivityLog(view, accountId)
  const [opened, setOpened] = useState<ActivityLogEntry | null>(null)

  const pages = Math.max(1, Math.ceil(log.total / ACTIVITY_PAGE_SIZE))
  const isFiltered = accountId !== '' || Object.keys(noFilters).some((filter) => view[filter as keyof ActivityFilterValues] !== '')
  /** Other entries begin on their first page. */
  const ask = (change: Partial<ActivityView>) => changeView({ page: 1, ...change })

  function chooseAccount(id: string, filters: Partial<ActivityFilterValues> = {}) {
    // In one step, and so with one request: by itself the address changes a moment later.
    startTransition(() => {
      ask(filters)
      setAddress(id ? { accountId: id } : {}, { replace: true })
    })
  }

  usePageTitle(translate('Журнал активности'), translate('Изменения, входы и выходы пользователей всех аккаунтов'))

  return (
    <>
      <div className="around-dialog mb-3 flex flex-col gap-3">
        <ActivityFilters values={view} onChange={ask} accountId={accountId} onAccountChange={chooseAccount} />
        <div className="flex min-h-control-sm flex-wrap items-center gap-2">
          <output className="me-auto text-muted">{translate('Всего записей: {n}', { n: formatNumber(log.total) })}</output>
          {accountId && (
            <LinkButton size="sm" variant="ghost" to={`/accounts/${accountId}/dashboard`}>
              {translate('Дашборд аккаунта')}
            </LinkButton>
          )}
          {isFiltered && (
            <Button size="sm" onClick={() => chooseAccount('', noFilters)}>
              {translate('Сбросить фильтры')}
            </Button>
          )}
        </div>
        {log.error && (
          // Comes into view: the pager stands below the rows, which stay.
          <div ref={bringIntoView} className="scroll-mt-4">
            <LoadError onRetry={log.reload}>{log.error}</LoadError>
          </div>
        )}
      </div>
      {opened && (
        <Modal key={opened.Id} open onClose={() => setOpened(null)} title={translate('Запись журнала')} size="xl">
          <ActivityEntryDetails entry={opened} />
        </Modal>
      )}
      <div className="around-dialog flex flex-col gap-3">
        {log.rows.length > 0 || log.loading ? (
          <Muted when={log.loading && log.rows.length > 0} className="flex flex-col gap-3">
            <RowsStart of={log.rows[0]?.Id ?? ''} />
            <ActivityList entries={log.rows} sort={view} onSort={ask} onOpen={setOpened} />
          </Muted>
        ) : (
          !log.error && (
            <Card>
              <EmptyState title={translate('Записей не найдено')} hint={isFiltered && translate('Попробуйте изменить фильтры')} />
            </Card>
          )
        )}
        {(log.rows.length > 0 || !log.loading) && (
          <Pager
            page={view.page}
            pages={pages}
            isBusy={log.loading}
            onTurn={(page) => changeView({ page })}
            back={
              <>
                <Arrow>←</Arrow> {translate('Назад')}
              </>
            }
            onward={
              <>
                {translate('Вперёд')} <Arrow>→</Arrow>
              </>
            }
          >
            {translate('Страница {page} из {total}', { page: formatNumber(view.page), total: formatNumber(pages) })}
          </Pager>
        )}
      </div>
    </>
  )
}

const nothing: Page<ActivityLogEntry> = { rows: [], total: 0 }

/** One page of the log. The former one stays until the next is here, and when the connection is lost. */
function useActivityLog({ page, sort, dir, search, method, role, status, from, to }: ActivityView, accountId: string) {
  const filter = {
    Page: String(page),
    PageSize: String(ACTIVITY_PAGE_SIZE),
    SortBy: sort,
    SortDir: dir,
    Search: useDebouncedValue(search.trim(), TYPING_PAUSE_MS),
    AccountId: accountId,
    Method: method,
    Role: role,
    StatusGroup: status,
    DateFrom: from,
    DateTo: to,
  }
  const offline = translate('Ошибка сети')
  const path: string = getActivityLog.path(filter)
  const { data, former, loading, error, reload } = useLoaded(path, offline, { read: readPage<ActivityLogEntry> })

  const isRefused = error !== '' && error !== offline
  return { ...((!isRefused && (data ?? former)) || nothing), loading, error, reload }
}

const Arrow = ({ children }: { children: string }) => <span className="rtl:-scale-x-100">{children}</span>
