import { IconTrash } from '@tabler/icons-react'
import { translate } from '../../i18n/translate'
import { IconButton } from './IconButton'
import { useDeletion } from './useDeletion'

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
  const { deleting, remove } = useDeletion({
    path,
    failureText: translate('Ошибка при удалении'),
    onDeleted,
    onRefused: (reason) => alert(reason),
  })
  return (
    <IconButton title={title} data-bin disabled={deleting} onClick={({ currentTarget }) => confirm(question) && void remove(currentTarget)}>
      <IconTrash />
    </IconButton>
  )
}
