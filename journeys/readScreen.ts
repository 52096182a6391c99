import type { Page } from 'playwright-core'

export interface ScreenReading {
  /** What nobody can read as it stands, by kind and place: "cut", "shortened" to some lines, "broken", "outside" or "overlaps". */
  faults: Record<string, string>
  /** All that can be read or heard. */
  texts: string[]
}

/** Reads what a screen shows, as far as it can be read. */
export const readScreen = (page: Page): Promise<ScreenReading> => page.evaluate(readTexts)

/** Runs in the page: nothing of this file comes with it. */
function readTexts(): ScreenReading {
  interface ShownText {
    text: string
    place: string
    element: Element
    lines: Pick<DOMRect, 'left' | 'right' | 'top' | 'bottom'>[]
    /** What stays in view while the rest scrolls below it. */
    layer: Element | null
  }
  const faults: Record<string, string> = {}
  const texts: string[] = []
  const shown: ShownText[] = []

  const placeOf = (element: Element): string => {
    const steps: string[] = []
    for (let each = element; each !== document.body && each.parentElement; each = each.parentElement) {
      steps.unshift(`${each.localName}${[...each.parentElement.children].indexOf(each)}`)
    }
    return steps.join('>')
  }
  const isClipping = (style: CSSStyleDeclaration) => /hidden|clip/.test(style.overflowX)
  const isScrolling = (style: CSSStyleDeclaration) => /auto|scroll/.test(style.overflowX)
  /** What isn't scrolled out of its frame. */
  const partInView = (element: Element, line: DOMRect) => {
    let { top, bottom } = line
    for (let each: Element | null = element; each; each = each.parentElement) {
      if (getComputedStyle(each).overflowY === 'visible') continue
      const frame = each.getBoundingClientRect()
      top = Math.max(top, frame.top)
      bottom = Math.min(bottom, frame.bottom)
    }
    return { left: line.left, right: line.right, top, bottom }
  }
  const isForScreenReaders = (element: Element) => {
    for (let each: Element | null = element; each; each = each.parentElement) if (each.clientWidth === 1) return true
    return false
  }
  const layerOf = (element: Element) => {
    for (let each: Element | null = element; each; each = each.parentElement) if (/sticky|fixed/.test(getComputedStyle(each).position)) return each
    return null
  }

  const range = document.createRange()
  const nodes = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT)
  for (let node = nodes.nextNode(); node; node = nodes.nextNode()) {
    const element = node.parentElement!
    const text = node.textContent!.trim()
    if (!text || element.closest('script, style, option, svg') || !element.checkVisibility({ visibilityProperty: true, opacityProperty: true })) continue
    if (!element.closest('[lang="ru"]:not(:root)')) texts.push(text)
    range.selectNodeContents(node)
    const lines = [...range.getClientRects()].filter(({ width, height }) => width > 1 && height > 1)
    if (lines.length === 0 || !/\p{L}/u.test(text) || isForScreenReaders(element)) continue
    const place = placeOf(element)
    shown.push({ text, place, element, lines: lines.map((line) => partInView(element, line)), layer: layerOf(element) })

    const start = Math.min(...lines.map(({ left }) => left))
    const end = Math.max(...lines.map(({ right }) => right))
    let frame: Element | null = element
    for (; frame && frame !== document.body; frame = frame.parentElement) {
      const style = getComputedStyle(frame)
      if (isScrolling(style)) break
      const box = frame.getBoundingClientRect()
      const isTooHigh = /hidden|clip/.test(style.overflowY) && Math.max(...lines.map(({ bottom }) => bottom)) > box.bottom + 4
      if (isClipping(style) && (start < box.left - 1 || end > box.right + 1 || isTooHigh)) {
        faults[`${style.webkitLineClamp === 'none' ? 'cut' : 'shortened'} ${place}`] = text
        break
      }
    }
    if ((!frame || frame === document.body) && (start < -1 || end > innerWidth + 1)) faults[`outside ${place}`] = text

    for (const { 0: word, index } of node.textContent!.matchAll(/[\p{L}\u00AD]{3,}/gu)) {
      if (word.includes('\u00AD')) continue
      range.setStart(node, index)
      range.setEnd(node, index + word.length)
      const tops = new Set([...range.getClientRects()].map(({ top }) => Math.round(top)))
      if (tops.size > 1) faults[`broken ${place}`] = word
    }
  }

  for (const [at, one] of shown.entries()) {
    for (const other of shown.slice(at + 1)) {
      if (one.layer !== other.layer || one.element.contains(other.element) || other.element.contains(one.element)) continue
      const isOver = one.lines.some((a) =>
        other.lines.some((b) => Math.min(a.right, b.right) - Math.max(a.left, b.left) > 2 && Math.min(a.bottom, b.bottom) - Math.max(a.top, b.top) > 5),
      )
      if (isOver && ![one, other].some(({ place }) => faults[`cut ${place}`] || faults[`shortened ${place}`])) {
        faults[`overlaps ${one.place}`] = `${one.text} | ${other.text}`
      }
    }
  }
  for (const element of document.querySelectorAll('[title], [aria-label]')) {
    if (element.checkVisibility()) texts.push(...[element.getAttribute('title'), element.getAttribute('aria-label')].filter((text) => text !== null))
  }
  return { faults, texts }
}
