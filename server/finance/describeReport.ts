import { type Period, writeDay } from '../core/days'
import { findAccountName } from '../core/findAccountName'
import type { AccountRequest } from '../core/requests'
import { writeNumber } from '../documents/figures'
import type { Block, PrintedDocument } from '../documents/printedDocument'

/** With four times as many lines a document's worker runs out of memory. */
const MOST_PRINTED_LINES = 5000

interface Report {
  title: string
  period: Period
  /** Printed however long the period is. */
  figures: Block[]
  lineCount: number
  /** The tables with the single lines. */
  listLines: () => Block[] | Promise<Block[]>
}

/** A report on paper: whose it is, for which period, its figures, and its lines unless there are too many. */
export async function describeReport({ tx, accountId }: AccountRequest, { title, period, figures, lineCount, listLines }: Report): Promise<PrintedDocument> {
  const isTooLong = lineCount > MOST_PRINTED_LINES
  const tooLong = `Строк в отчёте: ${writeNumber(lineCount)}. Они печатаются, пока их не больше ${writeNumber(MOST_PRINTED_LINES)}: выберите период короче.`
  return {
    title,
    subtitle: writePeriod(period),
    letterhead: { name: await findAccountName(tx, accountId), lines: [] },
    content: [...figures, ...(isTooLong ? [{ kind: 'paragraph', text: tooLong, look: 'note' } as const] : await listLines())],
  }
}

export function writePeriod({ from, to }: Period) {
  if (!from && !to) return 'За всё время'
  return ['Период', from && `с ${writeDay(from)}`, to && `по ${writeDay(to)}`].filter(Boolean).join(' ')
}
