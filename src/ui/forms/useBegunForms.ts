import { startTransition, useEffect, useState } from 'react'
import { flushSync } from 'react-dom'
import type { Reply } from '../../core/outcomeOf'
import { translate } from '../../i18n/translate'
import { showFault } from './faults'
import { sendForm } from './sendForm'

/**
 * For a record's page with a tab whose forms are stored on their own. What somebody has begun there would be lost with the page.
 *
 *     const { begunForms, saveWithBegun } = useBegunForms(() => setTab('vehicles'))
 *     <Form send={() => saveWithBegun(() => save(…))}>…
 *     <BegunForms value={begunForms}>…
 */
export function useBegunForms(openTab: () => void) {
  const [begunForms] = useState(() => new Map<HTMLFormElement, Set<HTMLElement>>())
  const [refusals, setRefusals] = useState(0)

  useEffect(() => {
    if (refusals) showFault(...begunForms.values())
  }, [refusals, begunForms])

  /** Stores the forms before the record, or leads to one that can't be. */
  async function saveWithBegun<Content>(saveRecord: () => Promise<Reply<Content>>): Promise<Reply<Content>> {
    for (const form of begunForms.keys()) {
      if (!form.isConnected || !(await sendForm(form))) continue
      flushSync(openTab)
      // Only once the page has told of it: that comes into view, too, and may stand far from the form.
      startTransition(() => setRefusals((count) => count + 1))
      return { Errors: [translate('Не удалось сохранить')] }
    }
    return saveRecord()
  }

  return { begunForms, saveWithBegun }
}
