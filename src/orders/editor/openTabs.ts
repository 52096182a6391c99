import { sendForm } from '../../ui/forms/sendForm'
import { findUnreadField } from '../../ui/forms/unfinished'
import { giveUpIfForbidden, type Store } from './storeInTurn'

/** A tab that was opened. What was typed there stays, also while another one is shown. */
interface OpenTab {
  label: string
  sheet: HTMLElement
  begunForms: Set<HTMLFormElement>
}

/** By key. A tab that was switched off meanwhile is gone from the page, and no longer counts. */
export type OpenTabs = Map<string, OpenTab>

/** Stores the forms that were begun in the tabs, once all figures there can be read. */
export function storesOfForms(tabs: OpenTabs): Store[] {
  const fields = [...tabs].map(([tab, { sheet }]): Store => async () => (sheet.isConnected && findUnreadField(sheet) ? { tab, error: '', status: 0 } : undefined))
  const forms = [...tabs].flatMap(([tab, { label, begunForms }]) =>
    [...begunForms].map((form): Store => async () => {
      const failure = form.isConnected ? await sendForm(form) : undefined
      // A form that was left while it was being sent asks by itself.
      if (!failure || !form.isConnected) return undefined
      const obstacle = giveUpIfForbidden(label, failure)
      if (!obstacle.isFinal) return { ...obstacle, tab, error: '' }
      begunForms.delete(form)
      return obstacle
    }),
  )
  return [...fields, ...forms]
}
