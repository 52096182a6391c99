import { type ReactNode, useContext, useId, useState } from 'react'
import { createPortal } from 'react-dom'
import { translate } from '../../i18n/translate'
import { withSoftHyphens } from '../../i18n/withSoftHyphens'
import { IconButton } from '../buttons/IconButton'
import { CloseIcon } from '../CloseIcon'
import { Faults } from '../forms/faults'
import { FormContext } from '../forms/FormContext'
import { useHoldLock } from '../forms/LockableFields'
import { ScreenName } from '../ScreenName'
import { useDialogFocus } from './useDialogFocus'

interface DialogProps {
  /** Asked for by the close button and by Escape; a click beside the dialog does nothing. */
  onClose: () => void
  title: string
  children: ReactNode
}

interface ModalProps extends DialogProps {
  open: boolean
  size?: ModalSize
}

export type ModalSize = keyof typeof modalSizeWidths

/** The widest that a dialog over the page becomes, in pixels. */
const modalSizeWidths = { sm: 384, md: 448, lg: 512, xl: 768, '2xl': 1024, full: undefined }

/** A dialog over the page. In a narrow window it is a sheet in the page, where the screen has put it. */
export function Modal({ open, size = 'md', ...dialog }: ModalProps) {
  const [isInline] = useState(() => window.innerWidth < 1024)
  const formAround = useContext(FormContext)
  if (!open) return null
  if (isInline) {
    const sheet = <DialogSheet {...dialog} isInline />
    return formAround?.dialogPlace ? createPortal(sheet, formAround.dialogPlace) : sheet
  }
  return createPortal(
    <div
      role="presentation"
      className={`fixed z-100 flex items-start justify-center bg-shade ${size === 'full' ? fullLayer : 'inset-0 px-4 pt-[112px]'}`}
      // Pressed beside the dialog, such as with the second half of a double click, the mouse would take its focus away.
      onMouseDown={(event) => event.target === event.currentTarget && event.preventDefault()}
    >
      <div
        className={`flex animate-dialog ${size === 'full' ? 'h-[70vh] w-[90%]' : 'max-h-[calc(100dvh-128px)] w-full'}`}
        style={{ maxWidth: modalSizeWidths[size] }}
      >
        <DialogSheet {...dialog} />
      </div>
    </div>,
    document.body,
  )
}

/** Leaves the header and the sidebar of the page in view. */
const fullLayer = 'inset-x-0 top-[64px] bottom-0 overflow-y-auto p-6 lg:start-[268px]'

/** A dialog itself, for a screen that places it. */
export function DialogSheet({ onClose, title, isInline = false, children }: DialogProps & { isInline?: boolean }) {
  const titleId = useId()
  const sheet = useDialogFocus(onClose)
  useHoldLock(isInline)
  return (
    <dialog
      ref={sheet}
      open
      aria-modal={isInline ? undefined : true}
      aria-labelledby={titleId}
      tabIndex={-1}
      // For React the dialog still stands inside the form whose field has opened it.
      onSubmit={(event) => event.stopPropagation()}
      className={`static flex h-auto flex-col rounded-panel bg-surface text-ink ${isInline ? 'dialog-in-page' : 'w-full shadow-float'}`}
    >
      <div className="flex min-h-14 shrink-0 items-center justify-between gap-3 border-b border-line ps-4 pe-3 sm:ps-6 sm:pe-4">
        <h2 dir="auto" id={titleId} className={`min-w-0 py-2 font-semibold wrap-break-word ${isInline ? 'text-base' : 'text-lg'}`}>
          {isInline ? withSoftHyphens(title, 14) : title}
        </h2>
        <IconButton title={translate('Закрыть')} onClick={onClose}>
          <CloseIcon size={isInline ? 14 : 16} />
        </IconButton>
      </div>
      <div className={`dialog-body ${isInline ? '' : 'overflow-y-auto'}`}>
        <FormContext value={null}>
          <Faults value={null}>
            <ScreenName value={title}>{children}</ScreenName>
          </Faults>
        </FormContext>
      </div>
    </dialog>
  )
}

/** The buttons that end a dialog: first the way out, then the one that does it. */
export const DialogButtons = ({ children }: { children: ReactNode }) => <div className="dialog-buttons">{children}</div>
