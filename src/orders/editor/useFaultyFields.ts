import { useSearchParams } from 'react-router'

/** The first field in a tab that lacks what it needs, or can't read what was typed. Those of a form within are its own matter. */
export const findFaultyField = (place: ParentNode) =>
  [...place.querySelectorAll<HTMLElement>('input[data-faulty]')].find((field) => !field.closest('form'))

/** Leads to such a field, whatever tab it stands in, and says whether there is one: a price would be stored as 0. */
export function useFaultyFields() {
  const [, setQuery] = useSearchParams()
  return () => {
    const field = findFaultyField(document)
    const tab = field?.closest<HTMLElement>('[data-tab]')?.dataset.tab
    if (!field || !tab) return false
    // A hidden tab focuses it once it is in view.
    field.focus()
    setQuery({ tab }, { replace: true })
    return true
  }
}
