import { Link } from 'react-router'
import { sortServicePosts } from '../../../catalogues/sortServicePosts'
import { listServicePosts } from '../../../core/api'
import { useLoaded } from '../../../core/useLoaded'
import { translate, translateRich } from '../../../i18n/translate'
import { useNav } from '../../../shell/NavigationProvider'
import { Kicker } from '../../../ui/Card'
import { DateInput } from '../../../ui/forms/DateInput'
import { FormField } from '../../../ui/forms/FormField'
import { Select } from '../../../ui/forms/inputs'
import { NumberInput } from '../../../ui/forms/NumberInput'
import type { OrderDraft } from '../orderDraft'

interface PlanningFieldsProps {
  draft: OrderDraft
  onChange: (fields: Partial<OrderDraft>) => void
}

/** On which post the work is to be done, and when. */
export function PlanningFields({ draft, onChange }: PlanningFieldsProps) {
  const { accountId } = useNav()
  const { data, loading, error } = useLoaded(listServicePosts.path(accountId), translate('Не удалось загрузить посты'))
  const posts = sortServicePosts(data ?? []).filter(({ Id, IsActive }) => IsActive || Id === draft.AssignedPostId)

  return (
    <section className="@container">
      <Kicker className="mb-3">{translate('Планирование')}</Kicker>
      <div className="grid gap-4 @min-[40em]:grid-cols-[minmax(0,1fr)_--spacing(52)_minmax(0,1fr)]">
        <FormField label={translate('Пост')} error={error}>
          <Select value={draft.AssignedPostId ?? ''} onChange={({ target }) => onChange({ AssignedPostId: target.value || null })}>
            {/* Without the list nobody knows the name of the post that the order has. */}
            <option value="">{data ? translate('— не назначен —') : loading && translate('Загрузка...')}</option>
            {posts.map(({ Id, Name }) => (
              <option key={Id} value={Id}>
                {Name}
              </option>
            ))}
          </Select>
        </FormField>
        <FormField label={translate('Начало')}>
          <DateInput
            type="datetime-local"
            value={draft.PlannedStartAt}
            onChange={({ target }) => onChange({ PlannedStartAt: target.value })}
          />
        </FormField>
        <FormField label={translate('Длительность, мин')}>
          <NumberInput
            placeholder={translate('например, 60')}
            className="text-start"
            value={draft.PlannedDurationMinutes || null}
            onChange={(PlannedDurationMinutes) => onChange({ PlannedDurationMinutes })}
          />
        </FormField>
      </div>
      <p className="mt-2 text-xs text-muted">
        {translateRich('Заказ появится в <0>календаре загрузки</0>, когда указаны пост, начало и длительность.', {
          0: (text) => (
            <Link to={`/accounts/${accountId}/planning`} className="text-accent-ink underline">
              {text}
            </Link>
          ),
        })}
      </p>
    </section>
  )
}
