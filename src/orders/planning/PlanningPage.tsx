import { useMemo, useState } from 'react'
import { Link, useNavigate } from 'react-router'
import type { ServicePost } from '../../../records/catalogues'
import { accessRightOf, Module } from '../../../records/modules'
import { sortServicePosts } from '../../catalogues/sortServicePosts'
import { listServicePosts } from '../../core/api'
import { useAuth } from '../../core/AuthProvider'
import { useModules } from '../../core/ModulesProvider'
import { useLoaded } from '../../core/useLoaded'
import { translate, translateRich } from '../../i18n/translate'
import { useNav } from '../../shell/NavigationProvider'
import { usePageTitle } from '../../shell/PageHeaderProvider'
import { Button } from '../../ui/buttons/Button'
import { Card } from '../../ui/Card'
import { ErrorInView } from '../../ui/feedback/ErrorInView'
import { LoadedContent } from '../../ui/feedback/LoadedContent'
import { LoadError } from '../../ui/feedback/LoadError'
import { PlanningCalendar, type PlanningView } from './PlanningCalendar'
import { toPlanningEvents } from './planningEvents'
import { usePlan } from './usePlan'

/** Which post works on what, and when. */
export function PlanningPage() {
  const stored = useLoaded(listServicePosts.path(useNav().accountId), translate('Не удалось загрузить посты'))
  const posts = useMemo(() => sortServicePosts(stored.data ?? []).filter((post) => post.IsActive), [stored.data])

  usePageTitle(translate('Планирование'), translate('Загрузка постов на календаре'))

  return <LoadedContent of={stored}>{() => (posts.length ? <PostsPlan posts={posts} /> : <NoPosts />)}</LoadedContent>
}

function PostsPlan({ posts }: { posts: ServicePost[] }) {
  const { accountId } = useNav()
  const navigate = useNavigate()
  const mayOpenOrders = useModules().canUse(Module.Orders, accessRightOf(Module.Orders))
  const [view, setView] = useState<PlanningView>('resourceTimelineDay')
  const plan = usePlan()
  const events = useMemo(() => plan.entries.flatMap((entry) => toPlanningEvents(entry, posts)), [plan.entries, posts])

  const viewButton = (shown: PlanningView, label: string) => (
    <Button variant={shown === view ? 'primary' : 'secondary'} aria-pressed={shown === view} onClick={() => setView(shown)}>
      {label}
    </Button>
  )

  return (
    <div className="flex flex-col gap-4">
      {plan.refusal && <ErrorInView>{plan.refusal}</ErrorInView>}
      {plan.loadError && !plan.refusal && <LoadError onRetry={plan.reload}>{plan.loadError}</LoadError>}
      <div className="flex flex-wrap items-center gap-2">
        {viewButton('resourceTimelineDay', translate('День'))}
        {viewButton('resourceTimelineWeek', translate('Неделя'))}
        {/* On phones it has a line of its own, whatever it says. */}
        <output className="text-muted max-sm:w-full sm:ms-auto">
          {plan.pending ? translate('Обновление…') : translate('Заказов на календаре: {n}', { n: events.length })}
        </output>
      </div>
      <PlanningCalendar
        posts={posts}
        events={events}
        loading={plan.loading}
        pending={plan.pending}
        view={view}
        onDaysChange={plan.showDays}
        onMove={plan.move}
        onOpen={mayOpenOrders ? (orderId) => void navigate(`/accounts/${accountId}/orders/${orderId}/edit`) : undefined}
      />
    </div>
  )
}

function NoPosts() {
  const { accountId } = useNav()
  const { isAccountAdmin } = useAuth()
  return (
    <Card>
      <p className="text-center text-muted">
        {translateRich('Сначала добавьте хотя бы один пост в разделе <0>Настройки → Посты сервиса</0>.', {
          0: (text) =>
            isAccountAdmin ? (
              <Link to={`/accounts/${accountId}/posts`} className="text-accent-ink underline">
                {text}
              </Link>
            ) : (
              text
            ),
        })}
      </p>
    </Card>
  )
}
