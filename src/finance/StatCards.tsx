import { withSoftHyphens } from '../i18n/withSoftHyphens'
import { Card, Kicker } from '../ui/Card'

interface Figure {
  label: string
  value: string
  hint?: string
  accent?: boolean
}

/** The figures above a list or a report. Those of a line stand at one height, however long the captions are. */
export const StatCards = ({ figures }: { figures: Figure[] }) => (
  <div className="-mb-3 grid gap-x-3 text-base sm:text-2xl lg:text-lg xl:text-2xl" style={{ gridTemplateColumns: columnsFor(figures) }}>
    {figures.map(({ label, value, hint, accent }) => (
      <Card key={label} className={`row-span-3 mb-3 grid grid-rows-subgrid p-3 sm:p-4 ${accent ? 'border-accent/35 bg-accent-soft text-accent-ink' : ''}`}>
        <Kicker className={`wrap-anywhere ${accent ? 'text-accent-ink' : ''}`}>{withSoftHyphens(label, 8)}</Kicker>
        <p className="mt-1 font-semibold tracking-[-0.01em] whitespace-nowrap">
          <bdi>{value}</bdi>
        </p>
        <p className="text-xs text-muted">{hint}</p>
      </Card>
    ))}
  </div>
)

/** Four in a line, else two, else one: as many as have room for the longest figure. One that is loading will be of some length, too. */
function columnsFor(figures: Figure[]) {
  const signs = Math.max(7, ...figures.map(({ value }) => value.replace(/[\s\p{Cf}]/gu, '').length))
  const least = `${signs * 0.6 + 1.8}em`
  const [quarter, half] = ['(25% - 12px)', '(50% - 8px)']
  // Where a figure has no room, what is lacking becomes so large that the next wider column wins.
  return `repeat(auto-fit, minmax(max(${quarter}, min(${half}, (${least} - ${quarter}) * 999), min(100%, (${least} - ${half}) * 999)), 1fr))`
}
