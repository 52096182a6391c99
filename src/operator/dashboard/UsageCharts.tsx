import { type ReactNode, useState } from 'react'
import { Area, AreaChart, Bar, BarChart, Legend } from 'recharts'
import type { AccountUsageDashboard } from '../../../records/operator'
import { translate } from '../../i18n/translate'
import { Card, CardTitle } from '../../ui/Card'
import { ActiveUsersChart } from './ActiveUsersChart'
import { ActiveUsersDialog } from './ActiveUsersDialog'
import { chartLayout, dayAxes } from './dayAxes'

interface UsageChartsProps {
  of: AccountUsageDashboard
  accountId: string
}

/** The shop's days. */
export function UsageCharts({ of: dashboard, accountId }: UsageChartsProps) {
  const [shownDay, setShownDay] = useState<string | null>(null)
  return (
    <div className="grid gap-4 xl:grid-cols-2">
      <ChartCard title={translate('Заказ-наряды по дням')}>
        <BarChart data={dashboard.OrdersPerDay} {...chartLayout}>
          {dayAxes()}
          <Bar dataKey="Count" name={translate('Заказ-наряды')} fill="var(--accent)" radius={[4, 4, 0, 0]} isAnimationActive={false} />
        </BarChart>
      </ChartCard>
      <ChartCard title={translate('Активные пользователи по дням')} hint={translate('нажмите на день, чтобы увидеть список')}>
        <ActiveUsersChart days={dashboard.ActiveUsersPerDay} onChoose={setShownDay} />
        {shownDay && <ActiveUsersDialog accountId={accountId} day={shownDay} onClose={() => setShownDay(null)} />}
      </ChartCard>
      <ChartCard title={translate('Активность по дням')} hint={translate('переходы, клики, открытия форм')}>
        <AreaChart data={dashboard.EventsPerDay} {...chartLayout}>
          {dayAxes()}
          <Area type="monotone" dataKey="Count" name={translate('Действия')} stroke="var(--accent)" strokeWidth={2} fill="var(--accent)" fillOpacity={0.15} isAnimationActive={false} />
        </AreaChart>
      </ChartCard>
      <ChartCard title={translate('Разбивка действий по типу')}>
        <BarChart data={dashboard.ActionsBreakdown} {...chartLayout}>
          {dayAxes()}
          <Legend itemSorter={null} iconType="circle" iconSize={8} formatter={(name) => <span className="text-xs text-ink">{name}</span>} />
          {breakdown().map((part) => (
            <Bar key={part.dataKey} {...part} stackId="day" stroke="var(--surface)" strokeWidth={1.5} isAnimationActive={false} />
          ))}
        </BarChart>
      </ChartCard>
    </div>
  )
}

const breakdown = () => [
  { dataKey: 'PageViews', name: translate('Переходы'), fill: 'var(--accent)' },
  { dataKey: 'Clicks', name: translate('Клики'), fill: 'var(--chart-success)' },
  { dataKey: 'FormOpens', name: translate('Формы'), fill: 'var(--chart-soft)' },
  { dataKey: 'EditorOpens', name: translate('Редакторы'), fill: 'var(--faint)' },
]

const ChartCard = ({ title, hint, children }: { title: string; hint?: string; children: ReactNode }) => (
  <Card className="min-w-0">
    <div className="mb-3 flex flex-wrap items-baseline gap-x-3">
      <CardTitle>{title}</CardTitle>
      {hint && <p className="text-xs text-muted">{hint}</p>}
    </div>
    <fieldset aria-label={title} className="min-w-0">
      {children}
    </fieldset>
  </Card>
)
