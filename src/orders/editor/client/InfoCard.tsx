import type { ReactNode } from 'react'

/** Facts to look at between the fields. On phones there is no room for a frame. */
export function InfoCard({ head, children }: { head?: ReactNode; children: ReactNode }) {
  return (
    <section className="rounded-panel border-line sm:border sm:bg-page sm:px-4 sm:py-2">
      {head}
      <dl>{children}</dl>
    </section>
  )
}

interface InfoRowProps {
  label: string
  value: string | number | null | false
}

/** One fact; nothing while it is unknown. On phones a long one stands below its label. */
export function InfoRow({ label, value }: InfoRowProps) {
  if (!value) return null
  return (
    <div className="flex flex-wrap gap-x-2 border-b border-line py-1.5 last:border-0 sm:flex-nowrap">
      <dt className="min-w-27 shrink-0 text-muted sm:w-[130px] sm:min-w-min">{label}</dt>
      <dd className="min-w-0 wrap-break-word">
        <bdi>{value}</bdi>
      </dd>
    </div>
  )
}
