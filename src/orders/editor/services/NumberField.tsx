import type { ComponentProps } from 'react'
import { LineNumberInput } from '../lineList'

/** A number of a tariff, its name above it, or before it where there is room. */
export const NumberField = ({ label, ...input }: ComponentProps<typeof LineNumberInput> & { label: string }) => (
  <label className="relative order-2 flex min-w-0 flex-col gap-1 text-xs whitespace-nowrap text-muted @min-[36em]:order-none @min-[36em]:flex-row @min-[36em]:items-center @min-[36em]:justify-end">
    {label}:
    <LineNumberInput className="@min-[36em]:w-21.5 @min-[36em]:shrink-0" {...input} />
  </label>
)
