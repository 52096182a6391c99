import { useState } from 'react'
import type { SupportThread } from '../../records/support'
import { getSupportThreads } from '../core/api'
import { translate } from '../i18n/translate'
import { useSupportEvents } from '../shell/hub/SignalRProvider'
import { CountBadge } from '../shell/sidebar/CountBadge'
import { roleLabel } from '../shell/user/roleLabels'
import { Card } from '../ui/Card'
import { EmptyState } from '../ui/feedback/EmptyState'
import { LoadError } from '../ui/feedback/LoadError'
import { Skeleton } from '../ui/feedback/Skeleton'
import { FoundCount } from '../ui/feedback/FoundCount'
import { LoadMoreSentinel } from '../ui/lists/LoadMoreSentinel'
import { SearchField } from '../ui/lists/SearchField'
import { searchRows } from '../ui/lists/searchRows'
import { useWholeList } from '../ui/lists/useWholeList'
import { formatMessageTime } from './formatMessageTime'
import { type DraftState, emptyDraft, type MessageDraft } from './SupportComposer'
import { SupportConversation } from './SupportConversation'

/** The chats of all users, the latest first, and beside them the one that the operator answers. */
export function SupportInbox() {
  const [search, setSearch] = useState('')
  const threads = useWholeList(getSupportThreads.path(), translate('Не удалось загрузить обращения'), search, findThreads)
  const [selectedId, setSelectedId] = useState<string | null>(null)
  /** The half-written answers, by chat. */
  const [drafts, setDrafts] = useState<Record<string, MessageDraft>>({})
  useSupportEvents({ onMessageAdded: threads.reload, onThreadRead: threads.reload, onReconnected: threads.reload })

  const first = threads.all[0]
  // Kept from then on: what comes first changes with every message.
  if (selectedId === null && first) setSelectedId(first.Id)
  const selected = threads.all.find(({ Id }) => Id === selectedId)

  const draftOf = (id: string): DraftState => [
    drafts[id] ?? emptyDraft,
    (step) => setDrafts((known) => ({ ...known, [id]: step(known[id] ?? emptyDraft) })),
  ]

  return (
    <div data-page-fill className="flex min-h-0 grow flex-col gap-3">
      {threads.error && <LoadError onRetry={threads.reload}>{threads.error}</LoadError>}
      {threads.loading && <Skeleton rows={5} />}
      {(first || !(threads.loading || threads.error)) && (
        <div className="flex min-h-0 grow flex-col gap-3 lg:flex-row lg:gap-4">
          {/* Above an open keyboard there is no room for both. */}
          <Card className="flex shrink-0 flex-col overflow-hidden p-0 max-lg:max-h-52 lg:w-80 max-lg:not-focus-within:in-data-kbd-shown:hidden">
            <SearchField value={search} onChange={setSearch} placeholder={translate('Имя, email, аккаунт…')} className="m-3" />
            <FoundCount count={search.trim() ? threads.foundCount : null} />
            <div className="min-h-0 grow overflow-y-auto border-t border-line">
              {threads.foundCount === 0 && <NoThreads isFiltered={Boolean(first)} />}
              <ul className="divide-y divide-line/70">
                {threads.items.map((thread) => (
                  <li key={thread.Id}>
                    <ThreadRow thread={thread} isSelected={thread.Id === selectedId} onSelect={() => setSelectedId(thread.Id)} />
                  </li>
                ))}
              </ul>
              <LoadMoreSentinel hasMore={threads.hasMore} loading={false} onLoadMore={threads.loadMore} />
            </div>
          </Card>
          {selected ? (
            <SupportConversation
              key={selected.Id}
              threadId={selected.Id}
              title={selected.UserName}
              subtitle={[selected.UserEmail, selected.AccountName].filter(Boolean).join(' · ')}
              draftState={draftOf(selected.Id)}
              onMessageSent={threads.reload}
            />
          ) : (
            <Card className="flex grow items-center justify-center">
              <EmptyState title={translate('Выберите обращение')} hint={translate('Слева — список чатов, свежие сверху')} />
            </Card>
          )}
        </div>
      )}
    </div>
  )
}

const NoThreads = ({ isFiltered }: { isFiltered: boolean }) =>
  isFiltered ? (
    <EmptyState title={translate('Ничего не найдено')} />
  ) : (
    <EmptyState title={translate('Обращений нет')} hint={translate('Здесь появятся чаты пользователей')} />
  )

export const findThreads = (threads: SupportThread[], search: string) =>
  searchRows(threads, search.trim(), ({ UserName, UserEmail, AccountName }) => [UserName, UserEmail, AccountName])

interface ThreadRowProps {
  thread: SupportThread
  isSelected: boolean
  onSelect: () => void
}

const ThreadRow = ({ thread, isSelected, onSelect }: ThreadRowProps) => (
  <button
    type="button"
    aria-current={isSelected}
    onClick={onSelect}
    className="block w-full px-4 py-2.5 text-start -outline-offset-2 hover:bg-page aria-current:bg-accent-soft"
  >
    <span className="flex items-center gap-2">
      <bdi className="min-w-0 grow truncate font-semibold">{thread.UserName}</bdi>
      <CountBadge count={thread.UnreadCount} className="h-5 min-w-5" />
    </span>
    <span dir="auto" className="block truncate text-xs text-muted">{thread.AccountName ?? roleLabel(thread.UserRole)}</span>
    {thread.LastMessagePreview && (
      <span dir="auto" className="block truncate">
        {thread.LastMessageFromAdmin && <span className="text-accent-ink">{translate('Вы:')} </span>}
        {thread.LastMessagePreview}
      </span>
    )}
    {thread.LastMessageAt && <bdi className="block text-xs text-muted">{formatMessageTime(thread.LastMessageAt)}</bdi>}
  </button>
)
