/** As a `ref`: scrolls to the element when it appears, if it can't be seen. */
export const bringIntoView = (element: HTMLElement | null) => element?.scrollIntoView({ block: 'nearest' })
