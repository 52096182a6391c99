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
  /** For a list that shows what was refused. Else a message box does. */
  onRefused?: (reason: string) => void
  failureText?: string
}

/** The bin at the end of a record's row. */
export function DeleteButton({
  title,
  question,
  failureText = translate('Ошибка при удалении'),
  onRefused = (reason) => alert(reason),
  ...deletion
}: DeleteButtonProps) {
  const { deleting, remove } = useDeletion({ ...deletion, failureText, onRefused })
  return (
    <IconButton title={title} disabled={deleting} onClick={() => confirm(question) && void remove()}>
      <IconTrash />
    </IconButton>
  )
}
