/*
 * Holds the words around a question in three languages, each with its own language tag, so that a
 * card can speak the question's language and not the app's. The `satisfies` clause demands an
 * entry for each `SourceQuestionLanguage`, while `as const` keeps the exact strings as types.
 */
import type { SourceQuestionLanguage } from '#data/desk/questions/sourceQuestion.ts'

/** What stands around a question speaks its language, whatever the app's own is. */
export const sourceQuestionWords = {
  hindi: {
    tag: 'hi',
    name: 'हिंदी',
    resolved: 'मिलान हो गया',
    typeReply: 'कुछ और लिखें',
    notQueued: 'जवाब नहीं जा पाया। फिर कोशिश करें।',
    notSent: 'जवाब नहीं गया। चैट में «दोबारा भेजें» दबाएँ।',
    sending: 'जवाब जा रहा है…',
    sent: 'जवाब भेजा गया',
  },
  hinglish: {
    tag: 'hi-Latn',
    name: 'Hinglish',
    resolved: 'Milan ho gaya',
    typeReply: 'Kuch aur likhein',
    notQueued: 'Jawab nahi ja paya. Phir koshish karein.',
    notSent: 'Jawab nahi gaya. Chat mein «Dobara bhejein» dabaayein.',
    sending: 'Jawab ja raha hai…',
    sent: 'Jawab bhej diya',
  },
  english: {
    tag: 'en',
    name: 'English',
    resolved: 'Matched',
    typeReply: 'Type a reply',
    notQueued: 'Could not queue the reply. Please try again.',
    notSent: 'Reply not sent. Use «Send again» in the chat.',
    sending: 'Sending reply…',
    sent: 'Reply sent',
  },
} as const satisfies Record<SourceQuestionLanguage, Record<string, string>>

/**
 * A union of the three entries: a word can be read from it only if all languages have it.
 */
export type SourceQuestionWords = (typeof sourceQuestionWords)[SourceQuestionLanguage]
