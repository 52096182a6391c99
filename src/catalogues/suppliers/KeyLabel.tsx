import { Badge } from '../../ui/Badge'

interface KeyLabelProps {
  label: string
  /** Says that something is stored. */
  mark: string | false
}

export const KeyLabel = ({ label, mark }: KeyLabelProps) => (
  <span className="inline-flex items-center gap-2">
    {label}
    {mark && (
      // No higher than a line, or the fields beside it would stand higher.
      <Badge tone="accent" className="-my-1">
        {mark}
      </Badge>
    )}
  </span>
)
