import type { ComponentProps } from 'react'
import { createPortal } from 'react-dom'
import { DialogSheet } from './Modal'

/** A dialog above everything else, other dialogs included, also in a narrow window. */
export const TopDialog = (dialog: ComponentProps<typeof DialogSheet>) =>
  createPortal(
    <div className="fixed inset-0 z-110 flex items-center justify-center bg-shade p-4 pb-[calc(1rem+var(--kbd-h,0px))] backdrop-blur-[2px]">
      <div className="flex max-h-full w-full max-w-[512px] animate-dialog">
        <DialogSheet {...dialog} />
      </div>
    </div>,
    document.body,
  )
