import type { ComponentProps, ReactNode } from 'react'
import { translate } from '../../i18n/translate'
import { breakable } from '../../i18n/withSoftHyphens'

interface PartProps {
  className?: string
  children: ReactNode
}

/** The sheet around a table; a table wider than it scrolls sideways. */
export function TableWrap({ className = '', children }: PartProps) {
  return <div className={`table-frame ${className}`}>{children}</div>
}

export function Table({ className = '', children }: PartProps) {
  return <table className={`record-table ${className}`}>{children}</table>
}

interface LongTableProps extends PartProps {
  /** The cells of the head. */
  head: ReactNode
}

/** A table that goes on below the window: its head stays in view. It can't scroll sideways: where it has no room, cards stand. */
export function LongTable({ head, className, children }: LongTableProps) {
  return (
    <TableWrap className="overflow-clip">
      <Table className={className}>
        <thead className="sticky top-0 z-1 bg-surface shadow-[0_1px_var(--line)]">
          <tr>{head}</tr>
        </thead>
        {/* Keeps a control that the keyboard goes back to from lying behind the head. */}
        <tbody className="[&_:is(a,button,input,select)]:scroll-mt-12">{children}</tbody>
      </Table>
    </TableWrap>
  )
}

const alignments = { left: '', center: 'text-center', right: 'text-end' }

interface AlignProps {
  /** In languages written from right to left, "left" is the right. */
  align?: keyof typeof alignments
}

/** Without a text it stands above buttons, and says so to the ear alone. */
export function HeaderCell({
  align = 'left',
  className = '',
  children = <span className="sr-only">{translate('Действия')}</span>,
  ...rest
}: Omit<ComponentProps<'th'>, 'align'> & AlignProps) {
  return (
    <th className={`head-cell ${alignments[align]} ${className}`} {...rest}>
      {typeof children === 'string' ? breakable(children) : children}
    </th>
  )
}

interface CellProps extends Omit<ComponentProps<'td'>, 'align'>, AlignProps {
  /** Names the row: read aloud with its other cells. */
  isRowHeader?: boolean
}

/** A bare text keeps its own direction: "ООО «Ромашка»" ends with its mark in an Arabic table, too. */
export function Cell({ isRowHeader = false, align = 'left', className = '', children, ...rest }: CellProps) {
  const Tag = isRowHeader ? 'th' : 'td'
  return (
    <Tag scope={isRowHeader ? 'row' : undefined} className={`cell ${alignments[align]} ${className}`} {...rest}>
      {typeof children === 'string' ? <bdi>{children}</bdi> : children}
    </Tag>
  )
}

export function Row({ className = '', ...rest }: ComponentProps<'tr'>) {
  return <tr className={`record-row ${className}`} {...rest} />
}
