import { beforeAll, beforeEach } from 'vitest'
import { type Answer, type Question, startStandIn } from './startStandIn'

/** Stands in for an outside service while the tests of a file run: it answers as told and notes what it was asked. */
export function useStandIn() {
  const standIn = {
    address: '',
    questions: [] as Question[],
    /** Gives back undefined to stay silent. */
    answer: (_question: Question): Answer | undefined | Promise<Answer | undefined> => ({}),
  }
  beforeAll(async () => {
    const { address, stop } = await startStandIn((question) => {
      standIn.questions.push(question)
      return standIn.answer(question)
    })
    standIn.address = address
    return stop
  })
  beforeEach(() => {
    standIn.questions = []
    standIn.answer = () => ({})
  })
  return standIn
}
