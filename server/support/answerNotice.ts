import { and, eq } from 'drizzle-orm'
import type { ApiRequest } from '../core/requests'
import { settings } from '../core/settings'
import { pushToUser, writeToUser } from '../notices/notices'
import { users } from '../tables/admin'
import { supportMessages, type supportThreads } from '../tables/support'
import { isUnread } from './threads'

/** Tells a chat's owner, wherever he is, that support is about to answer. */
export async function notifyOfAnswer(change: Pick<ApiRequest, 'tx' | 'afterCommit'>, { Id, UserId }: typeof supportThreads.$inferSelect) {
  const { tx } = change
  pushToUser(change, UserId, { title: 'Техническая поддержка', body: 'Вам ответили в чате поддержки', data: { type: 'support' } })

  // An answer comes in several lines: one letter is enough for all that he hasn't read.
  const waiting = await tx.$count(supportMessages, and(eq(supportMessages.ThreadId, Id), isUnread({ fromSupport: true })))
  const wantsLetters = (await tx.$count(users, and(eq(users.Id, UserId), users.NotifySupportMessages))) === 1
  if (waiting || !wantsLetters) return
  await writeToUser(change, UserId, (translate) => ({
    // Whoever is chatting gets none.
    unreadThreadId: Id,
    subject: translate('Вам ответила поддержка'),
    text: translate(
      `Здравствуйте!

Вам ответили в чате поддержки сервиса «Korvalis». Ответ ждёт вас здесь:

{url}

Такие письма можно отключить в настройках, на вкладке «Оповещения».

Korvalis`,
      { url: `${settings.publicOrigin}/support` },
    ),
  }))
}
