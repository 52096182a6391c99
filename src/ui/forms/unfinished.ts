import { sendForm } from './sendForm'
import { showFault } from './showFault'

/*
 * What stands in a record's tabs and keeps it from being stored: fields that lack what they need, forms that somebody has
 * begun to fill in, photos that didn't arrive. Such a tab has its name as `data-tab`.
 */

/** A price that can't be read would be stored as 0. Fields of a form are checked when it is sent. */
const faultyField = '[data-tab] input[data-faulty]:not(form *)'
const begunForm = '[data-tab] form:is([data-begun], [data-sending])'

/** Stores what was typed into forms. Returns the tab of what is incomplete or was refused. */
export async function finishForms(): Promise<string | undefined> {
  const field = document.querySelector(faultyField)
  if (field) return tabOf(field)
  for (const form of document.querySelectorAll<HTMLFormElement>(begunForm)) {
    if (!(await sendForm(form))) return tabOf(form)
  }
  return undefined
}

const tabOf = (place: Element) => place.closest<HTMLElement>('[data-tab]')?.dataset.tab

/** Leads to the first thing that somebody has to put right, in a tab that is in view. */
export function showUnfinished(tab: Element) {
  const place = tab.querySelector<HTMLElement>(`${faultyField}, ${begunForm} [data-faulty], [data-failed-photos]`)
  if (place) showFault(place)
}
