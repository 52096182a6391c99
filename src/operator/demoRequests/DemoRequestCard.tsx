import { type ReactNode, useState } from 'react'
import type { DemoRequest } from '../../../records/operator'
import { PhoneLink } from '../../clients/PhoneLink'
import { deleteDemoRequest, setDemoRequestProcessed } from '../../core/api'
import { outcomeOf } from '../../core/outcomeOf'
import { formatDateTime } from '../../i18n/formatDate'
import { translate } from '../../i18n/translate'
import { breakable } from '../../i18n/withSoftHyphens'
import { announce } from '../../ui/announce'
import { Badge } from '../../ui/Badge'
import { Button } from '../../ui/buttons/Button'
import { useDeletion } from '../../ui/buttons/useDeletion'
import { Card } from '../../ui/Card'
import type { useWholeList } from '../../ui/lists/useWholeList'
import { NoValue } from '../../ui/NoValue'

interface DemoRequestCardProps {
  request: DemoRequest
  list: ReturnType<typeof useWholeList<DemoRequest, null>>
}

export function DemoRequestCard({ request, list }: DemoRequestCardProps) {
  const { isBusy, toggleProcessed, remove } = useDemoRequestActions(request, list)
  const { Number, ProcessedAt, Phone, GeoLine, IpMasked } = request
  return (
    <Card className="p-4">
      <div className="flex flex-wrap items-baseline gap-x-3 gap-y-1">
        <h2 className="text-base font-semibold">№{Number}</h2>
        {ProcessedAt ? <Badge tone="muted">{translate('Обработана')}</Badge> : <Badge tone="accent">{translate('Новая')}</Badge>}
        <span className="text-xs text-muted sm:ms-auto">
          <bdi>{formatDateTime(request.CreatedAt)}</bdi>
        </span>
      </div>
      <dl className="mt-3 grid gap-x-5 gap-y-1.5 sm:grid-cols-2 sm:gap-y-3 lg:grid-cols-3 xl:grid-cols-6">
        <Field label={translate('Сервис')}>{request.Service}</Field>
        <Field label={translate('Город')}>{request.City}</Field>
        <Field label={translate('Имя')}>{request.Name}</Field>
        <Field label={translate('Телефон')}>{Phone && <PhoneLink phone={Phone} className="text-target font-semibold text-accent-ink hover:underline" />}</Field>
        <Field label={translate('Постов в сервисе')}>{request.Bays}</Field>
        <Field label={translate('Откуда')}>{[GeoLine, IpMasked].filter(Boolean).join(' · ')}</Field>
        <Field label={translate('Основная задача')} className="col-span-full whitespace-pre-line">
          {request.Task}
        </Field>
      </dl>
      <div className="mt-4 flex flex-wrap gap-2">
        <Button size="sm" variant={ProcessedAt ? 'secondary' : 'primary'} disabled={isBusy} onClick={() => void toggleProcessed()}>
          {ProcessedAt ? translate('Вернуть в новые') : translate('Обработана')}
        </Button>
        <Button
          size="sm"
          variant="ghost"
          disabled={isBusy}
          onClick={() => confirm(translate('Удалить заявку №{number}? Данные клиента будут стёрты.', { number: Number })) && void remove()}
        >
          {translate('Удалить')}
        </Button>
      </div>
    </Card>
  )
}

/** After each of them the list is loaded anew: a colleague may have worked on it too. */
function useDemoRequestActions({ Id, ProcessedAt }: DemoRequest, list: DemoRequestCardProps['list']) {
  const failureText = translate('Ошибка сети')
  const [isChanging, setIsChanging] = useState(false)

  function finish(error: string) {
    // A refusal says nothing that the list doesn't show by then.
    list.setRefusal(error === failureText ? error : '')
    list.reload()
  }

  const { deleting, remove } = useDeletion({
    path: deleteDemoRequest.path(Id),
    failureText,
    onDeleted() {
      list.remove(Id)
      finish('')
    },
    onRefused: finish,
  })

  async function toggleProcessed() {
    setIsChanging(true)
    const { content, error } = await outcomeOf(setDemoRequestProcessed(Id, !ProcessedAt), failureText)
    setIsChanging(false)
    if (content) {
      list.put(content)
      announce(translate('Сохранено'))
    }
    finish(error)
  }

  return { isBusy: isChanging || deleting, toggleProcessed, remove }
}

interface FieldProps {
  label: string
  className?: string
  children: ReactNode
}

const Field = ({ label, className = '', children }: FieldProps) => (
  <div className={`min-w-0 max-sm:flex max-sm:flex-wrap max-sm:items-baseline max-sm:gap-x-3 ${className}`}>
    <dt className="text-xs text-muted max-sm:w-24 max-sm:shrink-0">{breakable(label)}</dt>
    <dd className="grow basis-[7em] wrap-anywhere">{children || <NoValue />}</dd>
  </div>
)
