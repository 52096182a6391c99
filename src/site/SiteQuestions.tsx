/*
 * Lists questions beside their answers on wider screens and above them on phones.
 */
import { translate } from '../i18n/translate'

interface SiteQuestionsProps {
  /**
   * Both strings are source texts, translated on rendering. The question is also the React key, so
   * it must not occur twice.
   */
  questions: { question: string; answer: string }[]
}

/** All answers are in view: whoever looks for a word finds it. */
export function SiteQuestions({ questions }: SiteQuestionsProps) {
  return (
    <div className="divide-y divide-line">
      {questions.map(({ question, answer }) => (
        <div key={question} className="grid gap-x-10 gap-y-1.5 py-4 first:pt-0 sm:grid-cols-[300px_minmax(0,1fr)]">
          <h3 className="text-base font-semibold text-balance">{translate(question)}</h3>
          <p className="max-w-[75ch] text-base">{translate(answer)}</p>
        </div>
      ))}
    </div>
  )
}
