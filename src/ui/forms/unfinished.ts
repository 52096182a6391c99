import { showFault } from './showFault'

/** A price that can't be read would be stored as 0. Fields of a form are checked when it is sent. */
const unreadField = 'input[data-faulty]:not(form *)'

export const findUnreadField = (place: Element) => place.querySelector<HTMLElement>(unreadField)

/** Leads to the first thing in a tab that somebody has to put right: a field, an incomplete form, or photos that didn't arrive. */
export function showUnfinished(tab: Element, begunForms: Set<HTMLFormElement>) {
  const inForms = [...begunForms].map((form) => form.querySelector<HTMLElement>('[data-faulty]'))
  const place = [findUnreadField(tab), ...inForms, tab.querySelector<HTMLElement>('[data-lost-photos]')].find((found) => found)
  if (place) showFault(place)
}
