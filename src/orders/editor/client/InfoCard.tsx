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

/** One fact; nothing while it is unknown. */
export function InfoRow({ label, value }: InfoRowProps) {
  if (!value) return null
  return (
    <div className="grid grid-cols-[110px_minmax(0,1fr)] gap-3 border-b border-line py-1.5 last:border-0 sm:grid-cols-[130px_minmax(0,1fr)]">
      <dt className="text-muted">{label}</dt>
      <dd className="wrap-break-word">
        <bdi>{value}</bdi>
      </dd>
    </div>
  )
}
