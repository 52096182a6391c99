import type { ComponentProps } from 'react'
import { currentLanguage } from '../../../i18n/languages'
import { LineNumberInput } from '../lineList'

const colons: Record<string, string> = { fr: '\u00a0:', hy: '՝', zh: '：' }

interface NumberFieldProps extends ComponentProps<typeof LineNumberInput> {
  label: string
  /** Money, which takes more room than hours or pieces. */
  isAmount: boolean
}

/** A number of a tariff, its name above it, or before it where there is room. Beside a long name a count gives way. */
export const NumberField = ({ label, isAmount, ...input }: NumberFieldProps) => (
  <label className="relative order-2 flex min-w-0 flex-col gap-1 text-xs whitespace-nowrap text-muted @min-[36em]:order-none @min-[36em]:flex-row @min-[36em]:items-center @min-[36em]:justify-end">
    {label + (colons[currentLanguage()] ?? ':')}
    <LineNumberInput className={isAmount ? '@min-[36em]:w-(--amount) @min-[36em]:shrink-0' : 'min-w-0 @min-[36em]:w-21.5'} {...input} />
  </label>
)
