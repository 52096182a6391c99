import { useRef, useState } from 'react'
import type { ApiResponse } from '../../../records/api'
import { mergeChanges } from '../../core/mergeChanges'
import type { Reply } from '../../core/outcomeOf'
import { apiClient } from '../../core/requests'

/**
 * The values of a form that changes a stored record. A colleague may save the same record while the form is open: what
 * he has changed stays, unless it is the same field.
 *
 *     const { values, setValues, save } = useEditedRecord(master, toMasterForm)
 *     <Form send={() => save(apiClient.get<Master>(path), (wanted) => apiClient.put<Master>(path, wanted))}>
 *
 * For fields that stand `together` see mergeChanges.
 */
export function useEditedRecord<Stored, Values>(loaded: Stored, toValues: (stored: Stored) => Values, together?: string[][]) {
  const [values, setValues] = useState(() => toValues(loaded))
  const known = useRef([values])

  /** Reads the record once more, and sends it with what the form's user has changed. */
  async function save<Content>(reading: Promise<ApiResponse<Stored>>, send: (wanted: Values, stored: Values) => Promise<Reply<Content>>): Promise<Reply<Content>> {
    const { Errors, Content } = await reading
    if (Errors?.length) return { Errors }
    // Gone from its list: what is sent next will be refused in the right words.
    const stored = Content ? toValues(Content) : values
    const wanted = mergeChanges(values, known.current, stored, together)
    known.current = [stored, wanted]
    // Something may have been typed since.
    setValues((typed) => mergeChanges(typed, [values], wanted, together))
    const reply = await send(wanted, stored)
    if (!reply.Errors?.length) known.current = [wanted]
    return reply
  }

  return { values, setValues, save }
}

/** A record without an address of its own, as its list has it by now. */
export async function readFromList<Row extends { Id: string }>(listPath: string, id: string): Promise<ApiResponse<Row>> {
  const list = await apiClient.get<Row[]>(listPath)
  return { ...list, Content: list.Content?.find((row) => row.Id === id) }
}
