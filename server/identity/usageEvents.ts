import { telemetryIdPattern, usageEventBatch, type UsageEventType, usageEventTypes } from '../../records/identity'
import { readBody } from '../core/readBody'
import type { UserRequest } from '../core/requests'
import { usageEvents } from '../tables/identity'

const DAY_MS = 24 * 3_600_000
const MOST_EVENTS = 100

/** What the users of shops do in the application; an operator who works as one of them leaves no trace here. */
export async function addUsageEvents({ tx, caller, body }: UserRequest) {
  const { Events } = readBody(usageEventBatch, body)
  const { accountId, userId, operator } = caller
  if (!accountId || operator) return
  const rows = Events.slice(0, MOST_EVENTS).flatMap(({ EventType, Path, Component, Label, OccurredAt }) =>
    isEventType(EventType) && Path
      ? {
          AccountId: accountId,
          UserId: userId,
          EventType,
          Path: Path.slice(0, 512),
          Component: Component && telemetryIdPattern.test(Component) ? Component : null,
          Label: Label && Label.slice(0, 200),
          OccurredAt: readClock(OccurredAt),
        }
      : [],
  )
  if (rows.length) await tx.insert(usageEvents).values(rows)
}

const isEventType = (text: string): text is UsageEventType => usageEventTypes.some((type) => type === text)

/** The device's clock may be wrong: then the time of arrival counts. */
function readClock(text: string) {
  const now = Date.now()
  const occurred = Date.parse(text)
  return new Date(occurred > now - DAY_MS && occurred <= now ? occurred : now).toISOString()
}
