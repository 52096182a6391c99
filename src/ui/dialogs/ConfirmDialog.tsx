import type { ReactNode } from 'react'
import { translate } from '../../i18n/translate'
import { Button } from '../buttons/Button'
import { DialogButtons, Modal } from './Modal'

interface ConfirmDialogProps {
  open: boolean
  title: string
  /** The question. */
  children: ReactNode
  confirmLabel: string
  danger?: boolean
  /** The answer is being carried out. */
  busy?: boolean
  onConfirm: () => void
  onCancel: () => void
}

export function ConfirmDialog({ open, title, children, confirmLabel, danger, busy, onConfirm, onCancel }: ConfirmDialogProps) {
  return (
    <Modal open={open} onClose={onCancel} title={title} size="sm">
      {children}
      <DialogButtons>
        <Button variant="ghost" disabled={busy} onClick={onCancel}>
          {translate('Отмена')}
        </Button>
        <Button variant={danger ? 'danger' : 'primary'} disabled={busy} onClick={onConfirm}>
          {confirmLabel}
        </Button>
      </DialogButtons>
    </Modal>
  )
}
