import { CartesianGrid, Tooltip, type TooltipContentProps, XAxis, YAxis } from 'recharts'
import { formatNumber } from '../../i18n/formatNumber'
import { perLocale } from '../../i18n/perLocale'

/** Time runs from left to right in every language. */
export const chartLayout = { responsive: true, style: { width: '100%', height: 240, direction: 'ltr' }, margin: { top: 8, right: 8, bottom: 0, left: 0 } } as const

const dayFormat = perLocale((locale) => new Intl.DateTimeFormat(locale, { day: '2-digit', month: '2-digit', timeZone: 'UTC' }))
/** Day and month of a UTC day. */
const formatDay = (day: string) => dayFormat().format(new Date(day))

/** Arabic dates hold signs that turn them around, which the left-to-right chart would apply to their slash alone. */
const axisText = { fontSize: 'var(--type-xs)', fill: 'var(--muted)', unicodeBidi: 'plaintext' } as const

/** What all charts by day have in common. Not a component: the charts look for these among their own children. */
export const dayAxes = () => (
  <>
    <CartesianGrid vertical={false} strokeDasharray="3 3" stroke="var(--line)" />
    <XAxis dataKey="Date" tickFormatter={formatDay} tick={axisText} tickLine={false} axisLine={{ stroke: 'var(--line)' }} minTickGap={16} />
    <YAxis allowDecimals={false} width={36} tick={axisText} tickLine={false} axisLine={false} />
    <Tooltip content={DayTooltip} cursor={{ fill: 'var(--ink)', fillOpacity: 0.05, stroke: 'var(--faint)' }} isAnimationActive={false} />
  </>
)

/** Read aloud, too, as the arrow keys move it. */
const DayTooltip = ({ active, label, payload }: TooltipContentProps) => (
  <output>
    {active && (
      <div className="rounded-small bg-surface px-3 py-2 text-xs text-ink shadow-float">
        <p className="font-semibold">
          <bdi>{formatDay(String(label))}</bdi>
        </p>
        {payload.map(({ name, value, color }) => (
          <p key={name} className="mt-1 flex items-center gap-2">
            <span className="size-2 rounded-full" style={{ background: color }} />
            <span className="grow">{name}</span>
            <span className="ms-2 font-semibold">{formatNumber(Number(value))}</span>
          </p>
        ))}
      </div>
    )}
  </output>
)
