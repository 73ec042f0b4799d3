/*
 * Leads the user through desk questions in the chat, one after another. For each, answerOne puts
 * the question up, waits until a fitting reply is among the group's messages, and opens the review
 * page for it. The first question that doesn't end as answered ends the whole round with its
 * result.
 */
import { when } from 'mobx'
import type { App } from '#core/App.ts'
import type { ChatMessage } from '#data/chat/chat/ChatMessage.ts'
import { type CorrectionDayReplyBinding, dayBindingKey, dayReplyBindingFor } from '#data/desk/corrections/bindings.ts'
import type { OpenGroup } from '#features/chat/chat/screens.ts'
import { open } from '#kit/stack/open.tsx'
import { stillAnswers } from './deskAnswers.ts'
import { daySourceReview } from './doors.ts'
import { openNightOf } from './openNightOf.ts'
import type { Answering, AnswersEnd } from './screens.ts'

export async function answerInChat(
  app: App,
  group: OpenGroup,
  questions: readonly ChatMessage[],
  answering: Answering,
): Promise<AnswersEnd | undefined> {
  const userId = app.session.getUserId() ?? ''
  for (const question of questions) {
    const end = await answerOne(group, question, userId, answering)
    if (end !== 'answered') return end
  }
  return 'answered'
}

/** The page that confirms an answer comes by itself once the server has that answer, and only over the chat. */
async function answerOne(
  group: OpenGroup,
  question: ChatMessage,
  userId: string,
  { shopId, isOnTop, signal }: Answering,
): Promise<AnswersEnd | undefined> {
  /** Answers that he didn't confirm: the amount may have been a wrong one. */
  const left = new Set<string>()
  const bindingOf = (message: ChatMessage): CorrectionDayReplyBinding | undefined =>
    message.replyToId === question.id && !left.has(message.id)
      ? dayReplyBindingFor(message, question, userId)
      : undefined
  const findAnswer = () => {
    // The latest fitting reply counts, so a newer one replaces those before it.
    const answer = group.messages.findLast((message) => bindingOf(message))
    return answer && bindingOf(answer)
  }
  for (;;) {
    // A reply that is there already goes straight to its review.
    if (!findAnswer()) group.answer(question)
    const isOver = () => !group.isCurrent || signal.aborted
    try {
      // Waits for a reply while the chat is on top, or for the end of the round. An abort makes
      // when() reject, which ends here as undefined.
      await when(() => isOver() || (isOnTop() && findAnswer() !== undefined), { signal })
    } catch {
      return undefined
    }
    const binding = findAnswer()
    if (isOver() || !binding) return undefined
    const { replyId, target } = binding
    const key = dayBindingKey(binding)
    // Ties the page to this very reply and its binding, not just to the question.
    const stillCurrent = () => stillAnswers(group, replyId, userId, key)
    const end = await open(daySourceReview, {
      groupId: target.groupId,
      shopId,
      source: { binding },
      stillCurrent,
      leadsOn: true,
    })
    if (typeof end === 'object') return 'answered'
    if (end === 'nightForm' && (await openNightOf(binding, shopId, stillCurrent)) === 'received') return 'newNight'
    // Without this the loop would find the same reply and open its page again at once. Now the
    // question is put up anew.
    left.add(replyId)
  }
}
