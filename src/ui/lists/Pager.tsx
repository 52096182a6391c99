import type { ReactNode } from 'react'
import { translate } from '../../i18n/translate'
import { Button } from '../buttons/Button'

interface PagerProps {
  /** Counted from 1. */
  page: number
  pages: number
  onTurn: (page: number) => void
  isBusy?: boolean
  /** What the buttons say. */
  back?: ReactNode
  onward?: ReactNode
  /** Which page it is. */
  children: ReactNode
}

/** Turns the pages of a list that shows one at a time. */
export const Pager = ({ page, pages, onTurn, isBusy = false, back = translate('Назад'), onward = translate('Вперёд'), children }: PagerProps) => (
  <div className="flex flex-wrap items-center justify-end gap-2">
    <output className="me-2 text-muted">{children}</output>
    <Button size="sm" disabled={isBusy || page <= 1} onClick={() => onTurn(page - 1)}>
      {back}
    </Button>
    <Button size="sm" disabled={isBusy || page >= pages} onClick={() => onTurn(page + 1)}>
      {onward}
    </Button>
  </div>
)
