import type { ComponentProps } from 'react'
import { Spinner } from '../../../ui/buttons/Button'

/** An entry of a picker's list: a press chooses it. To bar it for a while, use `aria-disabled`: a disabled one loses the focus. */
export const PickerRow = ({ loading, children, ...rest }: ComponentProps<'button'> & { loading?: boolean }) => (
  <button
    type="button"
    className="flex min-h-control w-full items-center justify-between gap-3 border-b border-line/70 px-3 py-2 text-start -outline-offset-2 last:border-0 hover:bg-page aria-disabled:pointer-events-none aria-disabled:opacity-50"
    {...rest}
  >
    {children}
    {loading && <Spinner />}
  </button>
)
