/** Where a control stands, from itself outwards. */
export interface FocusPlace {
  control: Element
  steps: { parent: Element; index: number }[]
  /** The page's. */
  address: string
}

/** Remembers it for the time when the control is gone. */
export function focusPlaceOf(control: Element): FocusPlace {
  const steps: FocusPlace['steps'] = []
  for (let each = control; each.parentElement; each = each.parentElement) {
    steps.push({ parent: each.parentElement, index: Array.prototype.indexOf.call(each.parentElement.children, each) })
  }
  return { control, steps, address: location.pathname }
}

/**
 * Gives the focus to the control, or to what has taken its place: the same button of the next row, or what follows. A text
 * field isn't meant by that: on phones it would call for the keyboard.
 */
export function focusAt({ control, steps, address }: FocusPlace, options?: FocusOptions) {
  const takesFocus = (element: Element | null) => tryFocus(element, options)
  if (takesFocus(control)) return
  // A dialog that is gone gives the focus back itself.
  if (steps.some(({ parent }) => parent.matches('dialog') && !parent.isConnected)) return
  const left = steps.findIndex(({ parent }) => parent.isConnected)
  if (left < 0) return
  const list = steps[left]!.parent
  const page = document.querySelector('main')
  if ((address !== location.pathname || control.localName === 'main') && list.contains(page)) {
    // Another page begins at its top, and so does one that is drawn anew before anything in it had the focus.
    takesFocus(page)
    return
  }

  let spot = list
  // As deep as it resembles what stood there.
  for (let level = left; level >= 0; level--) {
    const next = spot.children[steps[level]!.index] ?? (spot === list && list.lastElementChild)
    if (!next) break
    spot = next
    const former = steps[level - 1]?.parent ?? control
    if (next.localName !== former.localName) break
  }
  for (let area: Element | null = spot; area; area = area.parentElement) {
    const controls = [...area.querySelectorAll('a[href], button, select, summary')]
    const following = controls.filter((each) => spot.contains(each) || isBefore(spot, each))
    if ([...following, ...controls.toReversed(), area].some(takesFocus)) return
  }
}

const isBefore = (one: Element, other: Element) => Boolean(one.compareDocumentPosition(other) & Node.DOCUMENT_POSITION_FOLLOWING)

function tryFocus(element: Element | null, options?: FocusOptions) {
  if (!(element instanceof HTMLElement || element instanceof SVGElement)) return false
  element.focus(options)
  // One that was just disabled may still seem to have it.
  return element === document.activeElement && !element.matches(':disabled')
}
