import { useEffect } from 'react'

/** A ticked box keeps the focus, but brings no keyboard. */
const textFieldSelector = "input:not([type='checkbox'], [type='radio'], [type='file']), textarea, [contenteditable='true'], [contenteditable='']"

/** What hides less of the window than this, in pixels, is a browser bar and no keyboard. */
const SMALLEST_KEYBOARD = 100

/**
 * Tells the style sheet about the on-screen keyboard of touch devices: the document's root carries `data-kbd-open`
 * while a text field has the focus, and `--kbd-h` holds the height that the keyboard covers.
 */
export function useKeyboardInset() {
  useEffect(() => {
    if (!window.matchMedia('(pointer: coarse)').matches) return

    const root = document.documentElement
    const viewport = window.visualViewport
    const mounted = new AbortController()
    const { signal } = mounted

    const onFocusIn = ({ target }: FocusEvent) => {
      if (isTextField(target)) root.dataset.kbdOpen = 'true'
    }
    // Between two fields the focus is nowhere for a moment.
    const onFocusOut = () =>
      setTimeout(() => {
        if (signal.aborted) return
        if (isTextField(document.activeElement)) root.dataset.kbdOpen = 'true'
        else delete root.dataset.kbdOpen
      }, 50)
    const measure = () => {
      const hidden = window.innerHeight - (viewport?.height ?? window.innerHeight)
      root.style.setProperty('--kbd-h', hidden > SMALLEST_KEYBOARD ? `${hidden}px` : '0px')
    }

    document.addEventListener('focusin', onFocusIn, { signal })
    document.addEventListener('focusout', onFocusOut, { signal })
    viewport?.addEventListener('resize', measure, { signal })
    viewport?.addEventListener('scroll', measure, { signal })
    if (viewport) measure()

    return () => {
      mounted.abort()
      delete root.dataset.kbdOpen
      root.style.setProperty('--kbd-h', '0px')
    }
  }, [])
}

function isTextField(target: EventTarget | null) {
  return target instanceof Element && target.matches(textFieldSelector)
}
