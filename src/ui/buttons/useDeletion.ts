import { useState } from 'react'
import { sendWith, useChangeKeys } from '../../core/changeKeys'
import { outcomeOf } from '../../core/outcomeOf'
import { apiClient } from '../../core/requests'
import { findNextBin } from './findNextBin'

export interface Deletion {
  /** The record's address at the back end. */
  path: string
  /** Told when the back end can't be reached. */
  failureText: string
  onDeleted: () => void
  onRefused: (reason: string) => void
}

/** Deletes the record of a row. The keyboard goes on in the next one. */
export function useDeletion({ path, failureText, onDeleted, onRefused }: Deletion) {
  const [deleting, setDeleting] = useState(false)
  const keys = useChangeKeys()

  /** `button` stands in the row. */
  async function remove(button: Element) {
    const nextBin = findNextBin(button)
    setDeleting(true)
    const { error } = await outcomeOf(sendWith(keys, () => apiClient.delete(path)), failureText)
    setDeleting(false)
    if (error) {
      onRefused(error)
      return
    }
    // Unless the user is already somewhere else.
    const focused = document.activeElement
    if (focused === document.body || button.closest('li, tr')?.contains(focused)) nextBin?.focus()
    onDeleted()
  }

  return { deleting, remove }
}
