import type { ChatAttachment } from '#data/chat/chat/ChatAttachment.ts'

/** In the order in which copies are read and offered, with the server's word for each. */
export const sourceQuestionLanguages = { hindi: 'hi', hinglish: 'hi-Latn', english: 'en' } as const
export type SourceQuestionLanguage = keyof typeof sourceQuestionLanguages

export interface SourceQuestionChoice {
  readonly id: string
  /** On the button. */
  readonly label: string
  /** What is sent when it is chosen. */
  readonly reply: string
}

export interface SourceQuestionCopy {
  readonly text: string
  readonly choices: readonly SourceQuestionChoice[]
}

/** What the desk asks about one photographed paper. Every language says the same, with the same numbers. */
export interface SourceQuestion {
  readonly headline: string
  readonly copies: Readonly<Record<SourceQuestionLanguage, SourceQuestionCopy>>
  /** Then there is nothing left to choose. */
  readonly resolved: boolean
}

/** All that a copy says, for comparing its numbers with those of another language. */
export const allWordsOf = ({ text, choices }: SourceQuestionCopy): string =>
  [text, ...choices.flatMap(({ label, reply }) => [label, reply])].join(' ')

export const digitRuns = (text: string): readonly string[] => text.match(/\d+/g) ?? []

export const isImage = ({ kind }: Pick<ChatAttachment, 'kind'>): boolean => kind === 'image'

/** The language that a group speaks most. Of two that are equal the first stays. */
export const betterLanguage = (
  scores: Readonly<Partial<Record<SourceQuestionLanguage, number>>>,
  first: SourceQuestionLanguage,
  second: SourceQuestionLanguage,
): SourceQuestionLanguage => ((scores[second] ?? 0) > (scores[first] ?? 0) ? second : first)
