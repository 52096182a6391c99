import { useEffect } from 'react'

/** A ticked box keeps the focus, but brings no keyboard. */
const textFieldSelector = "input:not([type='checkbox'], [type='radio'], [type='file']), textarea, [contenteditable='true'], [contenteditable='']"

/** What hides less of the window than this, in pixels, is a browser bar and no keyboard. */
const SMALLEST_KEYBOARD = 100

/**
 * Tells the style sheet about the on-screen keyboard of touch devices: the document's root carries `data-kbd-open`
 * while one is open for a text field, and `--kbd-h` holds the height that it covers.
 */
export function useKeyboardInset() {
  useEffect(() => {
    if (!window.matchMedia('(pointer: coarse)').matches) return

    const root = document.documentElement
    const viewport = window.visualViewport
    const mounted = new AbortController()
    const { signal } = mounted
    /** The window without a keyboard, for which some phones make the window itself lower. */
    let whole = { width: 0, height: 0 }

    function measure() {
      const { innerWidth: width, innerHeight: height } = window
      const visibleHeight = viewport?.height ?? height
      if (width !== whole.width || height > whole.height) whole = { width, height }
      const covered = height - visibleHeight
      root.style.setProperty('--kbd-h', covered > SMALLEST_KEYBOARD ? `${covered}px` : '0px')
      // The focus alone says little: Android leaves it to the field when the keyboard is closed.
      const isOpen = whole.height - visibleHeight > SMALLEST_KEYBOARD && isTextField(document.activeElement)
      root.toggleAttribute('data-kbd-open', isOpen)
    }

    document.addEventListener('focusin', measure, { signal })
    // Between two fields the focus is nowhere for a moment.
    document.addEventListener('focusout', () => setTimeout(() => signal.aborted || measure(), 50), { signal })
    viewport?.addEventListener('resize', measure, { signal })
    viewport?.addEventListener('scroll', measure, { signal })
    measure()

    return () => {
      mounted.abort()
      root.removeAttribute('data-kbd-open')
      root.style.setProperty('--kbd-h', '0px')
    }
  }, [])
}

const isTextField = (element: Element | null) => element?.matches(textFieldSelector)
