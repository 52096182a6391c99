import { splitLicensePlate } from './vehicles/splitLicensePlate'

/** A number plate as it looks on the car; one of another shape is framed as it was typed. */
export function LicensePlateBadge({ plate }: { plate: string | null }) {
  if (!plate) return null
  const parts = splitLicensePlate(plate)
  return (
    <bdi className="inline-flex shrink-0 divide-x divide-faint rounded-[4px] border border-faint bg-surface text-xs font-medium whitespace-nowrap text-ink uppercase">
      <span className="px-1">{parts?.main ?? plate}</span>
      {parts && <span className="px-1">{parts.region}</span>}
    </bdi>
  )
}
