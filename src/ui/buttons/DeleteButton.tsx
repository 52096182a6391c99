import { IconTrash } from '@tabler/icons-react'
import { type MouseEvent, useState } from 'react'
import { outcomeOf } from '../../core/outcomeOf'
import { apiClient } from '../../core/requests'
import { translate } from '../../i18n/translate'
import { findNextBin } from './findNextBin'
import { IconButton } from './IconButton'

interface DeleteButtonProps {
  title: string
  /** Asked first; it names the record. */
  question: string
  /** The record's address at the back end. */
  path: string
  onDeleted: () => void
}

/** The bin at the end of a record's row. */
export function DeleteButton({ title, question, path, onDeleted }: DeleteButtonProps) {
  const [deleting, setDeleting] = useState(false)

  async function askAndDelete({ currentTarget }: MouseEvent) {
    if (!confirm(question)) return
    const nextBin = findNextBin(currentTarget)
    setDeleting(true)
    const { error } = await outcomeOf(apiClient.delete(path), translate('Ошибка при удалении'))
    setDeleting(false)
    if (error) {
      alert(error)
      return
    }
    // Unless the user is already somewhere else.
    if (document.activeElement === document.body || document.activeElement === currentTarget) nextBin?.focus()
    onDeleted()
  }

  return (
    <IconButton title={title} data-bin disabled={deleting} onClick={askAndDelete}>
      <IconTrash />
    </IconButton>
  )
}
