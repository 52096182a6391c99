/** Leads to a field that is wrong, or to what else stands in the way, with all that is said about it. */
export function showFault(place: HTMLElement) {
  const control = place.querySelector<HTMLElement>('input, select, textarea, button') ?? place
  control.focus({ preventScroll: true })
  place.scrollIntoView({ block: 'nearest' })
}
