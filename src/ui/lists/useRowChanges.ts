import { useState } from 'react'
import { saveAmong } from '../../core/saveAmong'

type ChangeRows<Row> = (step: (rows: Row[]) => Row[]) => void

/** What a screen does with the rows of its list, however they have come. `answers` names what they answer. */
export function useRowChanges<Row extends { Id: string }>(answers: string, changeRows: ChangeRows<Row>) {
  const [refusal, setRefusal] = useState({ answers, text: '' })

  /** After a success, an earlier refusal is no longer shown. */
  function takeIn(step: (rows: Row[]) => Row[]) {
    setRefusal({ answers, text: '' })
    changeRows(step)
  }

  return {
    /** Why the last change of a row was refused. Other rows have nothing to do with it. */
    refusal: refusal.answers === answers ? refusal.text : '',
    setRefusal: (text: string) => setRefusal({ answers, text }),
    /** A saved record takes its former place; a new one comes first. */
    put: (saved: Row) => takeIn((rows) => saveAmong(rows, saved)),
    remove: (id: string) => takeIn((rows) => rows.filter((row) => row.Id !== id)),
    /** For a row that stays in the list, also after a refusal: it then shows what is stored. */
    change: (id: string, fields: Partial<Row> | ((row: Row) => Partial<Row>)) =>
      changeRows((rows) => rows.map((row) => (row.Id === id ? { ...row, ...(typeof fields === 'function' ? fields(row) : fields) } : row))),
  }
}
