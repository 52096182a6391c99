import { focusAt, type FocusPlace, focusPlaceOf } from './focusPlace'

/**
 * A control may go with what it has done, as a bin does with its row. The browser then drops the focus, and whoever works by
 * keyboard or by ear is back at the top of the page. From now on the focus goes to what has taken the control's place.
 * Returns what ends this.
 */
export function keepFocus() {
  // The first page may have given it to a field already.
  let place = isFocused() ? focusPlaceOf(document.activeElement!) : null
  /** Under a mouse or a finger the page stays where it is. */
  let isPointed = false
  const listening = new AbortController()
  const { signal } = listening

  document.addEventListener('pointerdown', () => void (isPointed = true), { signal, capture: true })
  document.addEventListener('keydown', () => void (isPointed = false), { signal, capture: true })
  document.addEventListener('focusin', ({ target }) => void (place = focusPlaceOf(target as Element)), { signal })
  document.addEventListener('focusout', () => queueMicrotask(noticeLeaving), { signal })
  const observer = new MutationObserver(() => {
    if (place && isGone(place) && (!isFocused() || document.activeElement === place.control)) focusAt(place, { preventScroll: isPointed })
  })
  observer.observe(document, { childList: true, subtree: true, attributeFilter: ['disabled'] })

  /** Whoever has turned away from a control that is still there wants nothing to take the focus. */
  function noticeLeaving() {
    if (place && !isFocused() && !isGone(place)) place = null
  }

  return () => {
    listening.abort()
    observer.disconnect()
  }
}

const isFocused = () => document.activeElement !== null && document.activeElement !== document.body
const isGone = ({ control }: FocusPlace) => !control.isConnected || control.matches(':disabled')
