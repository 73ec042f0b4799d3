import type { App } from '#core/App.ts'
import type { ChatMessage } from '#data/chat/chat/ChatMessage.ts'
import type { OpenGroup } from '#features/chat/chat/screens.ts'

export { daySourceReview } from './doors.ts'

export interface Answering {
  readonly shopId: string
  /** Whether nothing lies over the chat. */
  readonly isOnTop: () => boolean
  /** Nobody waits for the answers any more. */
  readonly signal: AbortSignal
}

/** newNight: the night's form was the wrong one, and its figures are to be proven anew. */
export type AnswersEnd = 'answered' | 'newNight'

/**
 * Has the user answer these questions about a day's figures in the chat, one after the other, and confirm each answer.
 * undefined: he has left it.
 */
export async function answerQuestions(
  app: App,
  group: OpenGroup,
  questions: readonly ChatMessage[],
  answering: Answering,
): Promise<AnswersEnd | undefined> {
  const file = await import(`./answerInChat.ts`).catch(() => undefined)
  if (file) return file.answerInChat(app, group, questions, answering)
  // Below his answer stands the way to its review all the same.
  if (questions[0]) group.answer(questions[0])
  return undefined
}
