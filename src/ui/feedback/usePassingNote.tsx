import { usePassing } from '../usePassing'
import { Notice } from './Notice'

/** Says over the page for a moment how something has ended. The note's place is in the dialog that speaks, or in its page. */
export function usePassingNote() {
  const [message, show] = usePassing<{ text: string; isError: boolean }>()

  return {
    note: (
      // Read aloud only if it is on the page before its text comes.
      <output className="pointer-events-none fixed inset-x-4 bottom-[max(--spacing(6),env(safe-area-inset-bottom))] z-110 flex justify-center">
        {message && (
          <Notice isSilent tone={message.isError ? 'error' : 'info'} className="max-w-md shadow-float">
            {message.text}
          </Notice>
        )}
      </output>
    ),
    say: (text: string) => show({ text, isError: false }),
    /** Stays longer. */
    sayFault: (text: string) => show({ text, isError: true }, 6000),
  }
}
