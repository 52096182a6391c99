import type { Outcome } from '../core/outcomeOf'
import { askAboutUnsaved } from './askAboutUnsaved'
import { useIsOpen } from './useIsOpen'

/**
 * Sends changes that need no form, such as another status. They go on when their place on the screen is gone, but nothing
 * there could tell of a failure any more: a message box does, with what was changed.
 */
export function useBackgroundSend() {
  const isOpen = useIsOpen()

  return async function send<Content>(what: string, request: () => Promise<Outcome<Content>>) {
    let outcome = await request()
    while (outcome.error && !isOpen() && askAboutUnsaved(what, outcome)) outcome = await request()
    return outcome
  }
}
