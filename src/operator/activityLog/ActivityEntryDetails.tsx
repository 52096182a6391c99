import type { ReactNode } from 'react'
import { Link } from 'react-router'
import type { ActivityLogEntry } from '../../../records/operator'
import { translate } from '../../i18n/translate'
import { activityActionLabel, activityRoleLabel, statusCodeClass } from './activityLabels'
import { sectionOf } from './ActivityList'
import { formatActivityDateTime } from './formatActivityDateTime'

/** All that the log knows of one request. */
export function ActivityEntryDetails({ entry }: { entry: ActivityLogEntry }) {
  const { AccountId, AccountName, UserName, UserEmail } = entry
  const user = UserName ? [UserName, UserEmail && `(${UserEmail})`] : [UserEmail ?? translate('аноним')]
  const role = [activityRoleLabel(entry.UserRole) || '—', entry.IsImpersonated && translate('под пользователем')]

  return (
    <dl className="flex flex-col gap-4">
      <div className="grid gap-4 sm:grid-cols-2">
        <DetailField label={translate('Дата и время')}>
          <bdi>{formatActivityDateTime(entry.CreatedAt)}</bdi>
        </DetailField>
        <DetailField label={translate('Действие')}>{`${activityActionLabel(entry.Method, entry.Path).label} · ${entry.Method}`}</DetailField>
        <DetailField label={translate('Аккаунт')} to={AccountId && `/accounts/${AccountId}/dashboard`}>
          {AccountName ?? '—'}
        </DetailField>
        <DetailField label={translate('Пользователь')}>{user.filter(Boolean).join(' ')}</DetailField>
        <DetailField label={translate('Роль')}>{role.filter(Boolean).join(' · ')}</DetailField>
        <DetailField label={translate('Раздел')}>{sectionOf(entry)}</DetailField>
        <DetailField label={translate('Статус ответа')}>
          <span className={statusCodeClass(entry.StatusCode)}>{entry.StatusCode}</span>
        </DetailField>
        <DetailField label={translate('Длительность')}>{translate('{n} мс', { n: entry.DurationMs })}</DetailField>
        <DetailField label={translate('IP (маска)')} isCode>
          {entry.IpMasked ?? '—'}
        </DetailField>
        <DetailField label={translate('Местоположение')}>{entry.Geo ?? '—'}</DetailField>
      </div>
      <DetailField label={translate('Путь')} isCode>{`${entry.Method} ${entry.Path}`}</DetailField>
      {entry.Route && (
        <DetailField label={translate('Маршрут API')} isCode>
          {entry.Route}
        </DetailField>
      )}
      {entry.UserAgent && (
        <DetailField label={translate('Браузер (User-Agent)')} isCode>
          {entry.UserAgent}
        </DetailField>
      )}
      <p className="text-xs text-muted">{translate('Тело запроса, параметры и точный IP в журнал не пишутся.')}</p>
    </dl>
  )
}

interface DetailFieldProps {
  label: string
  /** Where the value leads to. */
  to?: string | null
  isCode?: boolean
  children: ReactNode
}

const DetailField = ({ label, to, isCode, children }: DetailFieldProps) => (
  <div>
    <dt className="text-xs text-muted">{label}</dt>
    <dd dir={isCode ? 'ltr' : undefined} className={`wrap-anywhere ${isCode ? 'text-start font-mono text-xs' : ''}`}>
      {to ? (
        <Link to={to} className="font-semibold text-accent-ink hover:underline">
          {children}
        </Link>
      ) : (
        children
      )}
    </dd>
  </div>
)
