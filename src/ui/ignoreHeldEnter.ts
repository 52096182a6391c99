/**
 * One press is one press. Held down for a moment too long, Enter would press whatever comes under it next: a dialog that
 * suggests a payment would book it, and the button that has opened it would ask for another, again and again.
 */
export function ignoreHeldEnter() {
  document.addEventListener(
    'keydown',
    (event) => {
      if (event.key === 'Enter' && event.repeat && !takesLines(event.target as HTMLElement)) event.preventDefault()
    },
    { capture: true },
  )
}

const takesLines = (field: HTMLElement) => field.isContentEditable || field instanceof HTMLTextAreaElement
