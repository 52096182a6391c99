import type { ComponentProps } from 'react'
import { NumberInput } from '../../ui/forms/NumberInput'

interface PiecesInputProps extends Pick<ComponentProps<typeof NumberInput>, 'aria-label' | 'compact' | 'className'> {
  value: number
  onChange: (pieces: number) => void
}

/** At least one piece: an emptied field holds a 1, which the next digit replaces. */
export const PiecesInput = ({ onChange, ...input }: PiecesInputProps) => (
  <NumberInput integer placeholder={undefined} correct={(typed) => Math.max(typed ?? 1, 1)} onChange={(pieces) => onChange(pieces ?? 1)} {...input} />
)
