import { IconPlus } from '@tabler/icons-react'
import type { ReactNode } from 'react'
import { formatMoney } from '../../i18n/formatMoney'
import { Button } from '../../ui/Button'

/*
 * What the lists of an order's service lines and part lines share. They rearrange themselves by the width of their sheet,
 * measured in em: larger text needs more room.
 */

/**
 * The browser leaves out the lines that are out of view, so that an order of hundreds is typed into as fast as a short one.
 * It would also cut off an open list of choices: not in the line that has the focus.
 */
export const lineLook = 'border-b border-line [contain-intrinsic-size:auto_5rem] [content-visibility:auto] focus-within:[content-visibility:visible]'

/** Captions above the columns, for the eye alone: the fields name themselves. */
export const LinesHead = ({ className, children }: { className: string; children: ReactNode }) => (
  <div
    aria-hidden
    className={`h-9 border-b border-line text-xs font-semibold tracking-[0.04em] whitespace-nowrap text-muted uppercase ${className}`}
  >
    {children}
  </div>
)

interface LinesTotalProps {
  label: string
  amount: number
  className: string
}

export const LinesTotal = ({ label, amount, className }: LinesTotalProps) => (
  <div className={`flex justify-between gap-4 py-0.5 ${className}`}>
    <dt>{label}</dt>
    <dd className="whitespace-nowrap">{formatMoney(amount)}</dd>
  </div>
)

export const LineButtons = ({ children }: { children: ReactNode }) => <div className="flex flex-wrap gap-2 p-3 @min-[50em]:p-4">{children}</div>

interface AddLineButtonProps {
  label: string
  title?: string
  onClick: () => void
}

export const AddLineButton = ({ label, ...rest }: AddLineButtonProps) => (
  <Button variant="dashed" className="@max-[36em]:grow" {...rest}>
    <IconPlus stroke={2} />
    {label}
  </Button>
)
