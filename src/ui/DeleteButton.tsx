import { IconTrash } from '@tabler/icons-react'
import { useState } from 'react'
import { outcomeOf } from '../core/outcomeOf'
import { apiClient } from '../core/requests'
import { translate } from '../i18n/translate'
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

  async function askAndDelete() {
    if (!confirm(question)) return
    setDeleting(true)
    const { error } = await outcomeOf(apiClient.delete(path), translate('Ошибка при удалении'))
    setDeleting(false)
    if (error) alert(error)
    else onDeleted()
  }

  return (
    <IconButton title={title} disabled={deleting} onClick={askAndDelete}>
      <IconTrash />
    </IconButton>
  )
}
