import { Card, Kicker } from '../ui/Card'

interface StatCardProps {
  label: string
  value: string
  hint?: string
  accent?: boolean
}

/** One of the figures above a list or a report. */
export const StatCard = ({ label, value, hint, accent }: StatCardProps) => (
  <Card className={`p-3 sm:p-4 ${accent ? 'border-accent/35 bg-accent-soft text-accent-ink' : ''}`}>
    <Kicker className={accent ? 'text-accent-ink' : ''}>{label}</Kicker>
    <p className="mt-1 text-base font-semibold tracking-[-0.01em] whitespace-nowrap sm:text-2xl">
      <bdi>{value}</bdi>
    </p>
    {hint && <p className="text-xs text-muted">{hint}</p>}
  </Card>
)

/** Two in a line on phones, unless a long amount needs it for itself. */
export const StatCards = ({ children }: { children: React.ReactNode }) => (
  <div className="flex flex-wrap gap-3 *:grow *:basis-[calc(50%-0.375rem)] lg:*:basis-0">{children}</div>
)
