import { useState } from 'react'
import type { UserSession } from '../../../records/identity'
import { endOtherSessions, endSession, getSessions } from '../../core/api'
import { outcomeOf } from '../../core/outcomeOf'
import { useLoaded } from '../../core/useLoaded'
import { formatDateTime } from '../../i18n/formatDate'
import { formatNumber } from '../../i18n/formatNumber'
import { translate } from '../../i18n/translate'
import { announce } from '../../ui/announce'
import { Badge } from '../../ui/Badge'
import { Button } from '../../ui/buttons/Button'
import { ErrorBox } from '../../ui/feedback/ErrorBox'
import { LoadedContent } from '../../ui/feedback/LoadedContent'
import { Skeleton } from '../../ui/feedback/Skeleton'
import { NamedItem } from '../../ui/lists/NamedItem'
import { SettingsCard } from '../SettingsCard'
import { describeUserAgent } from './describeUserAgent'

const OTHERS = 'others'

/** The devices on which the user is signed in. */
export function ActiveSessionsCard() {
  const sessions = useLoaded(getSessions.path(), translate('Не удалось загрузить список'))
  /** The id of the session that is being ended, or OTHERS for all but this one. */
  const [ending, setEnding] = useState('')
  const [error, setError] = useState('')
  const isBusy = ending !== '' || sessions.pending

  async function end(which: string) {
    if (isBusy) return
    setEnding(which)
    setError('')
    const { error: refusal } = await outcomeOf(which === OTHERS ? endOtherSessions() : endSession(which), translate('Ошибка сервера. Попробуйте ещё раз.'))
    setError(refusal)
    setEnding('')
    sessions.reload()
    const left = which === OTHERS ? 1 : sessions.data!.length - 1
    if (!refusal) announce(`${translate('Активные сессии')}: ${formatNumber(left)}`)
  }

  return (
    <SettingsCard
      title={translate('Активные сессии')}
      description={translate('Устройства, где выполнен вход. Незнакомое — завершите и смените пароль.')}
    >
      {error && <ErrorBox>{error}</ErrorBox>}
      <LoadedContent of={sessions} skeleton={<Skeleton rows={2} />}>
        {(known) => (
          <>
            <ul className="divide-y divide-line">
              {known.map((session) => (
                <NamedItem
                  key={session.Id}
                  // Several may be of the same device.
                  name={`${describeUserAgent(session.UserAgent)}, ${formatDateTime(session.LastUsedAt)}`}
                  className="flex flex-wrap items-center justify-between gap-x-4 gap-y-2 py-3 first:pt-0 last:pb-0"
                >
                  <SessionText session={session} />
                  {!session.IsCurrent && (
                    <Button
                      size="sm"
                      loading={ending === session.Id}
                      aria-disabled={isBusy}
                      onClick={() => void end(session.Id)}
                    >
                      {translate('Завершить ‹сеанс›')}
                    </Button>
                  )}
                </NamedItem>
              ))}
            </ul>
            {known.some(({ IsCurrent }) => !IsCurrent) && (
              <div>
                <Button loading={ending === OTHERS} aria-disabled={isBusy} onClick={() => void end(OTHERS)}>
                  {translate('Завершить все, кроме этого устройства')}
                </Button>
              </div>
            )}
          </>
        )}
      </LoadedContent>
    </SettingsCard>
  )
}

function SessionText({ session: { UserAgent, IpAddress, LastUsedAt, CreatedAt, IsCurrent } }: { session: UserSession }) {
  return (
    <div className="min-w-0">
      <p className="flex flex-wrap items-baseline gap-x-2 gap-y-1">
        <bdi className="min-w-0 font-medium wrap-anywhere">{describeUserAgent(UserAgent)}</bdi>
        {IsCurrent && <Badge tone="accent">{translate('Это устройство')}</Badge>}
      </p>
      <p className="mt-0.5 text-xs text-muted">
        {translate('{ip} · активность {active} · вход {created}', {
          ip: IpAddress || translate('IP неизвестен'),
          active: formatDateTime(LastUsedAt),
          created: formatDateTime(CreatedAt),
        })}
      </p>
    </div>
  )
}
