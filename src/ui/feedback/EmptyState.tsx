import { IconTable } from '@tabler/icons-react'
import type { ReactNode } from 'react'

interface EmptyStateProps {
  title: string
  hint?: ReactNode
  action?: ReactNode
}

export function EmptyState({ title, hint, action }: EmptyStateProps) {
  return (
    <div className="flex flex-col items-center px-4 py-5 text-center">
      <span className="flex size-14 items-center justify-center rounded-panel border border-line bg-surface text-faint">
        <IconTable size={26} stroke={1.5} aria-hidden />
      </span>
      <p className="mt-4 text-base font-semibold">{title}</p>
      {hint && <p className="mt-1 max-w-96 text-balance text-muted">{typeof hint === 'string' ? hint.replaceAll(' —', '\u00a0—') : hint}</p>}
      {action && <div className="mt-5">{action}</div>}
    </div>
  )
}
