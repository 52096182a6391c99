/** As a `ref`: scrolls to the element when it appears, if it can't be seen. */
export const bringIntoView = (element: HTMLElement | null) => element?.scrollIntoView({ block: 'nearest' })

/** The same for what belongs to a text field and grows: the on-screen keyboard comes a moment later, and would lie over it. */
export function keepInView(element: HTMLElement | null) {
  const show = () => bringIntoView(element)
  const growth = new ResizeObserver(show)
  growth.observe(element!)
  window.visualViewport?.addEventListener('resize', show)
  return () => {
    growth.disconnect()
    window.visualViewport?.removeEventListener('resize', show)
  }
}
