import type { App } from '../App.ts'
import type { WrittenEntry } from './AlreadyWritten.ts'
import { type AskedWritten, WrittenQuestion } from './WrittenQuestion.ts'

/**
 * For tests: who answers whether something is written already. false: his is another one. A function is asked about each;
 * undefined closes the question. Hands back what he is asked about.
 */
export function answerWritten(
  app: App,
  isSame: boolean | undefined | ((one: WrittenEntry, asked: AskedWritten) => boolean | undefined),
): AskedWritten[] {
  const questions: AskedWritten[] = []
  app.get(WrittenQuestion).ask = async (asked) => {
    questions.push(asked)
    const answers = asked.there.map((one) => (typeof isSame === 'function' ? isSame(one, asked) : isSame))
    return answers.includes(undefined) ? undefined : asked.there.filter((_, at) => answers[at])
  }
  return questions
}
