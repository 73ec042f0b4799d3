/*
 * Guesses the language for a question from what people last wrote in the group. It walks from the
 * newest message back, skips what the server wrote, gives each remaining message one language or
 * none, and adds a weight that falls with age.
 */
import type { ChatMessage } from '#data/chat/chat/ChatMessage.ts'
import { isSystemLike } from '#data/chat/chat/notices/isSystemLike.ts'
import { messageKey } from '#data/chat/chat/notices/Notices.ts'
import { betterLanguage, type SourceQuestionLanguage } from './sourceQuestion.ts'

const MOST_MESSAGES = 20
const MOST_LETTERS = 400

const HINGLISH = new Set(
  (
    'hai hain tha thi kya kitna kitni kal aaj bhejo baki paise ' +
    'maal aayi bikri biki bacha bachi karo nahi haan sahi galat hua'
  ).split(' '),
)
const ENGLISH = new Set(
  'is are was were please confirm received correct yesterday today opening closing bottles'.split(' '),
)

/** In which language people write here, oldest message first. The newer one is, the more it counts. */
export function detectQuestionLanguage(messages: readonly ChatMessage[]): SourceQuestionLanguage {
  const scores = { hindi: 0, hinglish: 0, english: 0 }
  let scored = 0
  for (let at = messages.length - 1; at >= 0 && scored < MOST_MESSAGES; at--) {
    const message = messages[at]!
    // A skipped message uses up none of the twenty places.
    if (!isByPerson(message)) continue
    const language = languageOf(message.body.slice(0, MOST_LETTERS))
    // Whole numbers: sums of 0.95 and 0.9 would break ties by their last digit.
    if (language) scores[language] += MOST_MESSAGES - scored
    // Counted even without a language, so a run of 'ok' lowers the weight of older messages.
    scored += 1
  }
  return betterLanguage(scores, betterLanguage(scores, 'hindi', 'hinglish'), 'english')
}

const isByPerson = (message: ChatMessage): boolean =>
  !message.hidden &&
  message.body.trim() !== '' &&
  message.metadata.generated !== true &&
  messageKey(message.metadata) !== 'source_confirmation_question' &&
  !isSystemLike(message)

function languageOf(text: string): SourceQuestionLanguage | undefined {
  // The range ends before the Hindi digits, so a number alone doesn't count. Vowel signs do.
  if ((text.match(/[\u0900-\u0965]/g)?.length ?? 0) >= 2) return 'hindi'
  const words = text.toLowerCase().match(/[a-z]+/g) ?? []
  // One such word outweighs any number of English ones.
  if (words.some((word) => HINGLISH.has(word))) return 'hinglish'
  return words.filter((word) => ENGLISH.has(word)).length >= 2 ? 'english' : undefined
}
