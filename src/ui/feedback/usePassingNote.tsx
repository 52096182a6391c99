import { usePassing } from '../usePassing'
import { Notice } from './Notice'
import { PassingPlace } from './PassingPlace'

/** Says over the page for a moment how something has ended. */
export function usePassingNote() {
  const [message, show] = usePassing<{ text: string; isError: boolean }>()

  return {
    note: (
      <PassingPlace>
        {message && (
          <Notice isSilent tone={message.isError ? 'error' : 'info'} className="max-w-md shadow-float">
            {message.text}
          </Notice>
        )}
      </PassingPlace>
    ),
    say: (text: string) => show({ text, isError: false }),
    /** Stays longer. */
    sayFault: (text: string) => show({ text, isError: true }, 6000),
  }
}
