import { useEffect } from 'react'

const textFieldSelector = "input, textarea, [contenteditable='true'], [contenteditable='']"
/** They keep the focus, but bring no keyboard. */
const choiceSelector = "[type='checkbox'], [type='radio'], [type='file']"

/** What hides less of the window than this, in pixels, is a browser bar and no keyboard. */
const SMALLEST_KEYBOARD = 100

/**
 * Tells the style sheet about the on-screen keyboard of touch devices. The document's root carries `data-kbd-open` while a
 * text field has the focus, and `data-kbd-shown` while there really is a keyboard for it: Android leaves the focus to the
 * field when the keyboard is closed. `--kbd-h` holds the height that it covers.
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
      const isKeyboard = whole.height - visibleHeight > SMALLEST_KEYBOARD
      root.toggleAttribute('data-kbd-shown', isKeyboard && hasFocus(textFieldSelector) && !hasFocus(choiceSelector))
    }

    function followFocus() {
      if (signal.aborted) return
      if (hasFocus(textFieldSelector)) root.setAttribute('data-kbd-open', 'true')
      else root.removeAttribute('data-kbd-open')
      measure()
    }

    document.addEventListener('focusin', () => hasFocus(textFieldSelector) && root.setAttribute('data-kbd-open', 'true'), { signal })
    // Between two fields the focus is nowhere for a moment. And what a finger presses takes the focus before the click: were the
    // page to move at once, the click would miss it.
    document.addEventListener('focusout', () => setTimeout(followFocus, 50), { signal })
    viewport?.addEventListener('resize', measure, { signal })
    viewport?.addEventListener('scroll', measure, { signal })
    measure()

    return () => {
      mounted.abort()
      root.removeAttribute('data-kbd-open')
      root.removeAttribute('data-kbd-shown')
      root.style.setProperty('--kbd-h', '0px')
    }
  }, [])
}

const hasFocus = (selector: string) => document.activeElement?.matches(selector) ?? false
