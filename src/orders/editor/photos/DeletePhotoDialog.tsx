import { useState } from 'react'
import type { OrderPhoto } from '../../../../records/orders'
import { outcomeOf } from '../../../core/outcomeOf'
import { apiClient } from '../../../core/requests'
import { translate } from '../../../i18n/translate'
import { ConfirmDialog } from '../../../ui/dialogs/ConfirmDialog'
import { ErrorBox } from '../../../ui/feedback/ErrorBox'

interface DeletePhotoDialogProps {
  photo: OrderPhoto
  /** The photo's address at the back end. */
  path: string
  onClose: () => void
  onDeleted: () => void
}

export function DeletePhotoDialog({ photo, path, onClose, onDeleted }: DeletePhotoDialogProps) {
  const [deleting, setDeleting] = useState(false)
  const [error, setError] = useState('')

  async function deletePhoto() {
    setDeleting(true)
    const outcome = await outcomeOf(apiClient.delete(path), translate('Не удалось удалить фото'))
    setDeleting(false)
    setError(outcome.error)
    if (!outcome.error) onDeleted()
  }

  return (
    <ConfirmDialog
      open
      title={photo.OriginalFileName}
      confirmLabel={translate('Удалить')}
      danger
      busy={deleting}
      onConfirm={() => void deletePhoto()}
      onCancel={onClose}
    >
      {error && <ErrorBox className="mb-4">{error}</ErrorBox>}
      {translate('Удалить фотографию? Действие необратимо.')}
    </ConfirmDialog>
  )
}
