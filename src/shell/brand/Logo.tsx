import { brandLabel } from './Wordmark'

interface LogoProps {
  /** Width and height in pixels. */
  size?: number
  /** The colour of the ground, which shows through the cut-outs. */
  bg?: string
  className?: string
}

/** A work order with a gear and a wrench; the smaller it is drawn, the fewer parts it has. */
export function Logo({ size = 34, bg = 'var(--page)', className = '' }: LogoProps) {
  return (
    <svg
      role="img"
      aria-label={brandLabel()}
      width={size}
      height={size}
      viewBox="0 0 96 96"
      fill="none"
      strokeLinecap="round"
      strokeLinejoin="round"
      className={`shrink-0 ${className}`}
    >
      {size < 24 ? <CompactSheet bg={bg} /> : <SheetWithTools size={size} bg={bg} />}
    </svg>
  )
}

function CompactSheet({ bg }: { bg: string }) {
  return (
    <>
      <rect x="12" y="10" width="58" height="72" rx="10" fill="currentColor" />
      <path d="M24 32H58M24 44H58M24 56H44" stroke={bg} strokeWidth="6" />
    </>
  )
}

function SheetWithTools({ size, bg }: { size: number; bg: string }) {
  const isDetailed = size >= 26
  const isLarge = size > 40
  return (
    <>
      <g stroke="currentColor">
        <rect x="16" y="14" width="50" height="60" rx="8" strokeWidth={isLarge ? 5.4 : 6} />
        <path d={isDetailed ? 'M32 34H56M32 44H56M32 54H46' : 'M32 36H56M32 48H56'} strokeWidth={isLarge ? 4.6 : 5.4} />
      </g>
      <path d={gear} fill="currentColor" transform="translate(25 71) scale(0.44) translate(-48 -48)" />
      <circle cx="25" cy="71" r="5" fill={bg} />
      {isDetailed && (
        <path d={wrench} fill="currentColor" transform="translate(76 64) rotate(-38) scale(0.5) translate(-48 -48)" />
      )}
    </>
  )
}

const wrench =
  'M15.4 66.5L47.2 34A16 16 0 0 1 68.6 13.4L56.7 25.6L64.5 33.3L76.4 21.1A16 16 0 0 1 56.3 43L24.6 75.5A6.4 6.4 0 0 1 15.4 66.5Z'

/** The outline of a gear around (48, 48); a tooth's width is a share of the angle that it has to itself. */
function gearPath(teeth: number, outerRadius: number, innerRadius: number, toothWidth: number): string {
  const step = (2 * Math.PI) / teeth
  const halfTooth = (step * toothWidth) / 2
  const halfValley = step * 0.12

  const outline = Array.from({ length: teeth }, (_, tooth) => {
    const middle = tooth * step - Math.PI / 2
    return [
      `${tooth === 0 ? 'M' : 'L'}${point(innerRadius, middle - step / 2 + halfValley)}`,
      `L${point(outerRadius, middle - halfTooth)}`,
      `L${point(outerRadius, middle + halfTooth)}`,
      `L${point(innerRadius, middle + step / 2 - halfValley)}`,
      `A${innerRadius} ${innerRadius} 0 0 1 ${point(innerRadius, middle + step / 2 + halfValley)}`,
    ].join('')
  })
  return `${outline.join('')}Z`
}

const point = (radius: number, angle: number) =>
  `${(48 + radius * Math.cos(angle)).toFixed(2)} ${(48 + radius * Math.sin(angle)).toFixed(2)}`

const gear = gearPath(10, 44, 30, 0.55)
