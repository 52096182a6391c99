import type { Answer, Question } from './startStandIn'

/**
 * Telegram, as tests and `npm run dev` know it. Every token is that of a bot to which a Sergey has written, unless it begins
 * with a status, such as "409:".
 */
export function answerAsTelegram({ path, body }: Question): Answer {
  const [, token, id, method] = /^\/bot((\d+):[^/]*)\/(\w+)$/.exec(path) ?? []
  if (/^[45]\d\d$/.test(id ?? '404')) return { status: Number(id ?? 404), body: { ok: false, description: `Refused: ${token}` } }
  if (method === 'getUpdates') return { body: { ok: true, result: findUpdates((JSON.parse(body) as { offset?: number }).offset) } }
  return { body: { ok: true, result: method === 'getMe' ? { username: `garage_${id}_bot` } : {} } }
}

const updates = [
  ...Array.from({ length: 100 }, () => ({ message: { chat: { id: 1 } } })),
  { message: { chat: { id: -1001234567890 } } },
  { edited_message: { chat: { id: 2 } } },
]

/** At most a hundred: the oldest, or with a negative offset the newest. */
const findUpdates = (offset = 0) => (offset < 0 ? updates.slice(offset) : updates.slice(0, 100))
