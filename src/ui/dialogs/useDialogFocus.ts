import { useEffect, useRef, useState } from 'react'
import { dropSecondClick } from '../buttons/onSingleClick'
import { focusAt, focusPlaceOf } from '../focusPlace'
import { useLayer } from '../useLayer'

/** The open dialogs, the topmost last: it alone holds the focus. */
const openDialogs: HTMLElement[] = []

/**
 * Takes the focus when the dialog appears and gives it back when it goes. A dialog with `aria-modal` also keeps it
 * meanwhile, and the page behind doesn't scroll. The returned ref goes to the dialog's element, which needs a `tabIndex` of -1.
 */
export function useDialogFocus(onClose: () => void) {
  const ref = useRef<HTMLDialogElement>(null)
  // Read before a field of the dialog takes the focus for itself.
  const [{ openedFrom, scrolled }] = useState(() => ({
    openedFrom: focusPlaceOf(document.activeElement ?? document.body),
    scrolled: document.querySelector('main')?.scrollTop ?? 0,
  }))
  useLayer(onClose)

  useEffect(() => {
    const dialog = ref.current
    if (!dialog) return
    const isTopmost = () => openDialogs.at(-1) === dialog
    const page = dialog.closest('main')

    let goesBackwards = false

    function followKeys({ key, shiftKey }: KeyboardEvent) {
      if (key === 'Tab') goesBackwards = shiftKey
    }

    function keepFocus({ target }: FocusEvent) {
      if (dialog?.ariaModal && isTopmost() && !dialog.contains(target as Node) && !mayTakeFocus(target as Element)) enter(dialog, goesBackwards)
    }

    openDialogs.push(dialog)
    markPage()
    document.addEventListener('keydown', followKeys)
    document.addEventListener('focusin', keepFocus)
    if (!dialog.contains(document.activeElement)) dialog.focus({ preventScroll: true })
    // A sheet in the page is shown from its top: it may still grow, for example by a list.
    dialog.scrollIntoView({ block: dialog.ariaModal ? 'nearest' : 'start' })

    return () => {
      openDialogs.splice(openDialogs.indexOf(dialog), 1)
      markPage()
      document.removeEventListener('keydown', followKeys)
      document.removeEventListener('focusin', keepFocus)
      // Only hidden, together with the tab that it was opened in: what is shown instead keeps its place.
      if (dialog.isConnected) return
      const isFocusLost = document.activeElement === document.body
      if (isFocusLost) focusAt(openedFrom)
      // The sheet may have scrolled the page.
      if (page) page.scrollTop = scrolled
      document.addEventListener('click', dropSecondClick, { capture: true, once: true })
    }
  }, [openedFrom, scrolled])

  return ref
}

/** The first field of a dialog that is just appearing may take the focus from another one, and so may what stands above all dialogs. */
function mayTakeFocus(field: Element) {
  const dialog = field.closest('dialog')
  const isOpening = dialog !== null && !openDialogs.includes(dialog)
  return isOpening || field.closest('[data-above-dialogs]') !== null
}

/** The Tab key that leads out of a dialog at one end leads in again at the other. */
function enter(dialog: HTMLElement, fromBehind: boolean) {
  const stops = Array.from(dialog.querySelectorAll<HTMLElement>('*')).filter(({ tabIndex }) => tabIndex >= 0)
  if (fromBehind) stops.reverse()
  for (const stop of [...stops, dialog]) {
    stop.focus()
    // A disabled or hidden control doesn't take the focus: the next one is tried.
    if (stop === document.activeElement) return
  }
}

/** The document's root carries `data-dialog-open` as long as there is one, and the page behind a modal one doesn't scroll. */
function markPage() {
  document.documentElement.toggleAttribute('data-dialog-open', openDialogs.length > 0)
  document.body.style.overflow = openDialogs.some((dialog) => dialog.ariaModal) ? 'hidden' : ''
}
