import type { ChatMessage } from '#data/chat/chat/ChatMessage.ts'
import {
  type CorrectionDayReplyBinding,
  correctionBindingFor,
  correctionBindingKey,
  dayBindingKey,
  dayReplyBindingFor,
  isShortReply,
  type SaleCorrectionBinding,
} from '#data/desk/corrections/bindings.ts'
import {
  type HeldMessages,
  type SaleDateReplyBinding,
  saleDateBinding,
  saleDateBindingKey,
} from '#data/desk/questions/saleDateBinding.ts'

/** What somebody has answered to the desk with one message. */
interface DeskAnswers {
  readonly date: SaleDateReplyBinding | undefined
  readonly amount: SaleCorrectionBinding | undefined
  readonly day: CorrectionDayReplyBinding | undefined
}

const keysOf = ({ date, amount, day }: DeskAnswers) => [
  date && saleDateBindingKey(date),
  amount && correctionBindingKey(amount),
  day && dayBindingKey(day),
]

/** Cheap for all messages but the answers themselves. */
export function deskAnswers(message: ChatMessage, group: HeldMessages, userId: string): DeskAnswers {
  const date = saleDateBinding(message, group, userId)
  const question = isShortReply(message, userId) && group.messageWithId(message.replyToId ?? '')
  if (!question) return { date, amount: undefined, day: undefined }
  const amount = correctionBindingFor(message, question, userId)
  return { date, amount, day: dayReplyBindingFor(message, question, userId) }
}

/**
 * Whether the group still holds the answer that was opened, by its key: the same words to the same question, for the same
 * person. Ask it at each step.
 */
export function stillAnswers(
  group: HeldMessages & { readonly isCurrent: boolean },
  messageId: string,
  userId: string,
  key: string,
): boolean {
  const message = group.isCurrent ? group.messageWithId(messageId) : undefined
  return message !== undefined && keysOf(deskAnswers(message, group, userId)).includes(key)
}
