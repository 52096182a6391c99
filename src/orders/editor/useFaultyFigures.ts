import { useSearchParams } from 'react-router'

/** The first figure in a tab that is missing or can't be read. Those of a form within are its own matter. */
export const findFaultyFigure = (place: ParentNode) =>
  [...place.querySelectorAll<HTMLElement>('.field-number[data-faulty]')].find((field) => !field.closest('form'))

/** Leads to such a figure, whatever tab it stands in, and says whether there is one: it would be stored as 0. */
export function useFaultyFigures() {
  const [, setQuery] = useSearchParams()
  return () => {
    const figure = findFaultyFigure(document)
    const tab = figure?.closest<HTMLElement>('[data-tab]')?.dataset.tab
    if (!figure || !tab) return false
    // A hidden tab focuses it once it is in view.
    figure.focus()
    setQuery({ tab }, { replace: true })
    return true
  }
}
