import { useState } from 'react'
import type { OrderPhoto } from '../../../../records/orders'
import { deleteOrderPhoto } from '../../../core/api'
import { outcomeOf } from '../../../core/outcomeOf'
import { translate } from '../../../i18n/translate'
import { ConfirmDialog } from '../../../ui/dialogs/ConfirmDialog'
import { ErrorBox } from '../../../ui/feedback/ErrorBox'

interface DeletePhotoDialogProps {
  photo: OrderPhoto
  accountId: string
  orderId: string
  onClose: () => void
  onDeleted: () => void
}

export function DeletePhotoDialog({ photo, accountId, orderId, onClose, onDeleted }: DeletePhotoDialogProps) {
  const [deleting, setDeleting] = useState(false)
  const [error, setError] = useState('')

  async function deletePhoto() {
    setDeleting(true)
    const outcome = await outcomeOf(deleteOrderPhoto(accountId, orderId, photo.Id), translate('Не удалось удалить фото'))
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
