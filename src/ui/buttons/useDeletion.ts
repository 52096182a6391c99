import { useState } from 'react'
import { sendWith, useChangeKeys } from '../../core/changeKeys'
import { outcomeOf } from '../../core/outcomeOf'
import { apiClient } from '../../core/requests'
import { translate } from '../../i18n/translate'
import { announce } from '../announce'

export interface Deletion {
  /** The record's address at the back end. */
  path: string
  /** Told when the back end can't be reached. */
  failureText: string
  onDeleted: () => void
  onRefused: (reason: string) => void
}

/** Deletes the record of a row. */
export function useDeletion({ path, failureText, onDeleted, onRefused }: Deletion) {
  const [deleting, setDeleting] = useState(false)
  const keys = useChangeKeys()

  async function remove() {
    setDeleting(true)
    const { error } = await outcomeOf(sendWith(keys, () => apiClient.delete(path)), failureText)
    setDeleting(false)
    if (error) {
      onRefused(error)
      return
    }
    onDeleted()
    announce(translate('Удалено'))
  }

  return { deleting, remove }
}
