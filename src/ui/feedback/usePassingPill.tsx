import { usePassing } from '../usePassing'
import { PassingPlace } from './PassingPlace'

/** A few words on what somebody has just done, such as "Скопировано". */
export function usePassingPill(ms: number) {
  const [text, show] = usePassing<string>()
  return {
    pill: <PassingPlace>{text && <p className="rounded-full bg-plaque px-4 py-1.5 text-center font-medium text-on-dark shadow-float">{text}</p>}</PassingPlace>,
    say: (next: string) => show(next, ms),
  }
}
