import { useState } from 'react'
import type { AuditAction, AuditLogEntry } from '../../../records/settings'
import { type Page, readPage } from '../../core/readPage'
import { useLoaded } from '../../core/useLoaded'
import { formatDateTimeSeconds } from '../../i18n/formatDate'
import { formatNumber } from '../../i18n/formatNumber'
import { markForTranslation, translate } from '../../i18n/translate'
import { Card } from '../../ui/Card'
import { EmptyState } from '../../ui/feedback/EmptyState'
import { LoadError } from '../../ui/feedback/LoadError'
import { Muted } from '../../ui/feedback/Muted'
import { Skeleton } from '../../ui/feedback/Skeleton'
import { Select } from '../../ui/forms/inputs'
import { Pager } from '../../ui/lists/Pager'
import { type Column, RecordList } from '../../ui/lists/RecordList'
import { RowsStart } from '../../ui/lists/RowsStart'
import { NoValue } from '../../ui/NoValue'
import { SettingsCard } from '../SettingsCard'

const AUDIT_PAGE_SIZE = 100
const EVERY_ACTION = 'all'

interface AuditPage extends Page<AuditLogEntry> {
  /** How many newer entries there are. */
  skip: number
}

/** What the service's operators have done, page by page. */
export function AuditLogCard() {
  const [asked, setAsked] = useState({ action: EVERY_ACTION, skip: 0 })
  const page = useLoaded<AuditPage>(auditPagePath(asked), translate('Не удалось загрузить список'), { read: readAuditPage })
  const shown = page.data ?? page.former

  /** The same page, too: the log grows. */
  function ask(change: Partial<typeof asked>) {
    setAsked({ ...asked, ...change })
    page.reload()
  }

  return (
    <>
      <SettingsCard
        title={translate('Журнал действий')}
        description={translate('Входы суперадминистратора, всё, что он менял, в том числе под пользователями. Записи не удаляются.')}
        wide
      >
        <div className="flex flex-wrap items-center gap-x-4 gap-y-2">
          <Select
            aria-label={translate('Действие')}
            value={asked.action}
            onChange={({ target }) => ask({ action: target.value, skip: 0 })}
            className="max-w-72"
          >
            {auditActionFilters.map(({ value, label }) => (
              <option key={value} value={value}>
                {translate(label)}
              </option>
            ))}
          </Select>
          {shown && <span className="text-muted">{translate('Всего: {total}', { total: formatNumber(shown.total) })}</span>}
        </div>
      </SettingsCard>
      {page.error && <LoadError onRetry={page.reload}>{page.error}</LoadError>}
      {shown ? (
        <Muted when={page.data === null} className="flex flex-col gap-3">
          <RowsStart of={shown.rows[0]?.Id ?? ''} />
          <AuditEntries entries={shown.rows} />
          {shown.total > AUDIT_PAGE_SIZE && (
            <Pager
              page={shown.skip / AUDIT_PAGE_SIZE + 1}
              pages={Math.ceil(shown.total / AUDIT_PAGE_SIZE)}
              onTurn={(page) => ask({ skip: (page - 1) * AUDIT_PAGE_SIZE })}
              back={translate('Новее')}
              onward={translate('Старее')}
            >
              <bdi>
                {shown.skip + 1}–{Math.min(shown.skip + AUDIT_PAGE_SIZE, shown.total)}
              </bdi>
            </Pager>
          )}
        </Muted>
      ) : (
        page.loading && <Skeleton rows={4} />
      )}
    </>
  )
}

const auditPagePath = ({ action, skip }: { action: string; skip: number }) =>
  `api/audit-log?${new URLSearchParams({ skip: String(skip), take: String(AUDIT_PAGE_SIZE), ...(action !== EVERY_ACTION && { action }) })}`

async function readAuditPage(path: string) {
  const { Content, ...reply } = await readPage<AuditLogEntry>(path)
  const skip = Number(new URLSearchParams(path.split('?')[1]).get('skip'))
  return { ...reply, Content: { ...Content, skip } }
}

function AuditEntries({ entries }: { entries: AuditLogEntry[] }) {
  if (entries.length === 0) {
    return (
      <Card>
        <EmptyState title={translate('Записей нет')} />
      </Card>
    )
  }
  return (
    <RecordList
      records={entries}
      columns={columns()}
      leastWidth={68}
      card={(entry) => (
        <Card className="p-3">
          <p className="font-medium">{actionLabel(entry)}</p>
          <p className="text-xs text-muted">
            <bdi>{formatDateTimeSeconds(entry.CreatedAt)}</bdi>
          </p>
          <p className="mt-2 wrap-anywhere">{entry.ActorEmail ?? <NoValue />}</p>
          {targetOf(entry) && <p className="wrap-anywhere">{targetOf(entry)}</p>}
          {entry.Details && <Details>{entry.Details}</Details>}
          {entry.IpAddress && <p className="text-xs text-muted">{entry.IpAddress}</p>}
        </Card>
      )}
    />
  )
}

const columns = (): Column<AuditLogEntry, never>[] => [
  { label: translate('Когда'), width: 'w-[16em]', cell: ({ CreatedAt }) => <bdi>{formatDateTimeSeconds(CreatedAt)}</bdi> },
  { label: translate('Кто'), className: 'wrap-anywhere', cell: ({ ActorEmail }) => ActorEmail ?? <NoValue /> },
  { label: translate('Действие'), cell: actionLabel },
  { label: translate('Под кем / аккаунт'), className: 'wrap-anywhere', cell: (entry) => targetOf(entry) || <NoValue /> },
  { label: translate('Подробности'), width: 'w-[26%]', cell: ({ Details: details }) => details && <Details>{details}</Details> },
  { label: 'IP', width: 'w-[10em]', className: 'wrap-anywhere', cell: ({ IpAddress }) => IpAddress },
]

const Details = ({ children }: { children: string }) => (
  <p dir="ltr" className="text-start font-mono text-xs wrap-anywhere">
    {children}
  </p>
)

const targetOf = ({ TargetUserEmail, TargetAccountName }: AuditLogEntry) => [TargetUserEmail, TargetAccountName].filter(Boolean).join(' · ')

/** An action that is newer than this page bears its name as it is. */
function actionLabel({ Action }: AuditLogEntry) {
  const label = (auditActionLabels as Record<string, string>)[Action]
  return label ? translate(label) : Action
}

const auditActionLabels: Record<AuditAction, string> = {
  'superadmin.login': markForTranslation('Вход'),
  'superadmin.request': markForTranslation('Изменение'),
  'impersonation.start': markForTranslation('Вход под пользователем'),
  'impersonation.request': markForTranslation('Изменение под пользователем'),
  'totp.enable': markForTranslation('Включён второй фактор'),
  'totp.disable': markForTranslation('Отключён второй фактор'),
}

/** The server takes ".*" for all that begin alike. */
const auditActionFilters = [
  { value: EVERY_ACTION, label: markForTranslation('Все действия') },
  { value: 'impersonation.*', label: markForTranslation('Вход под пользователем') },
  { value: 'superadmin.login', label: markForTranslation('Входы SuperAdmin') },
  { value: 'superadmin.request', label: markForTranslation('Изменения SuperAdmin') },
  { value: 'totp.*', label: markForTranslation('Второй фактор') },
]
