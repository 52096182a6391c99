import { useState } from 'react'
import type { OrderPhoto } from '../../../../records/orders'
import { deleteOrderPhoto } from '../../../core/api'
import { outcomeOf } from '../../../core/outcomeOf'
import { translate } from '../../../i18n/translate'
import { useNav } from '../../../shell/NavigationProvider'
import { announce } from '../../../ui/announce'
import { ConfirmDialog } from '../../../ui/dialogs/ConfirmDialog'
import { ErrorBox } from '../../../ui/feedback/ErrorBox'

interface DeletePhotoDialogProps {
  photo: OrderPhoto
  orderId: string
  onClose: () => void
  onDeleted: () => void
}

export function DeletePhotoDialog({ photo, orderId, onClose, onDeleted }: DeletePhotoDialogProps) {
  const { accountId } = useNav()
  const [deleting, setDeleting] = useState(false)
  const [error, setError] = useState('')

  async function deletePhoto() {
    setDeleting(true)
    const outcome = await outcomeOf(deleteOrderPhoto(accountId, orderId, photo.Id), translate('Не удалось удалить фото'))
    setDeleting(false)
    setError(outcome.error)
    if (outcome.error) return
    announce(translate('Удалено'))
    onDeleted()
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
