/*
 * Turns a server message into a question about a photo, with its text and answers in three
 * languages, or into undefined when anything about it doesn't fit. The message must first pass the
 * checks on sender, key, review and photo. Then the copies come either from the card that the
 * server sent, where they are checked against each other, or, for a cash sheet with two dates, are
 * written here. Results are kept for each message object, so a message must not be changed after
 * it has been read.
 */
import { isSha256 } from '#core/ids/sha256.ts'
import { isJsonObject, type JsonObject } from '#core/json/JsonFields.ts'
import { type IsoDay, readIsoDay } from '#core/time/businessDay.ts'
import type { ChatMessage } from '#data/chat/chat/ChatMessage.ts'
import { isByServer } from '#data/chat/chat/notices/liveNotice.ts'
import { messageKey } from '#data/chat/chat/notices/Notices.ts'
import { objectOrEmpty } from '#data/chat/chat/notices/NoticeWords.ts'
import {
  allWordsOf,
  digitRuns,
  isImage,
  type SourceQuestion,
  type SourceQuestionChoice,
  type SourceQuestionCopy,
  type SourceQuestionLanguage,
  sourceQuestionLanguages,
} from './sourceQuestion.ts'

/**
 * readCopies takes the copies by position, so the keys have to stand in the order hindi, hinglish,
 * english.
 */
const languages = Object.keys(sourceQuestionLanguages) as SourceQuestionLanguage[]

/** Messages are replaced, never changed, and each is asked several times while it is drawn. */
const known = new WeakMap<ChatMessage, { readonly question: SourceQuestion | undefined }>()

/** undefined: the message asks nothing, or isn't whole, and is shown as any other. */
export function readSourceQuestion(message: ChatMessage): SourceQuestion | undefined {
  // The wrapping object lets undefined be remembered too; without it, messages that ask nothing
  // would be read anew each time.
  const read = known.get(message) ?? { question: readAnew(message) }
  known.set(message, read)
  return read.question
}

function readAnew(message: ChatMessage): SourceQuestion | undefined {
  const { metadata, attachments, body } = message
  const { source_question_card: card, evidence, needs_input: needsInput } = metadata
  if (!isByServer(message) || messageKey(metadata) !== 'source_confirmation_question') return undefined
  if (metadata.ops_private_review !== true || !isPhotoProof(evidence) || !attachments.some(isImage)) return undefined
  const headline = body.split('\n', 1)[0]!
  // A card with this contract decides alone: if it is faulty, the dates in params are not tried.
  // Without such a card they are the only other source.
  if (isJsonObject(card) && card.contract === 'source-question-card-v1') {
    const copies = readCopies(card.versions)
    const isKnownState = card.state === 'open' || card.state === 'resolved'
    // Either sign is enough, so a card still marked open is resolved once needs_input is false. It
    // is then refused if any language still has choices.
    const resolved = card.state === 'resolved' || needsInput === false
    if (!copies || !isKnownState || (resolved && languages.some((one) => copies[one].choices.length))) return undefined
    return { headline, copies, resolved }
  }
  const params = objectOrEmpty(metadata.params)
  const copies = params.confirmation_kind === 'cash_business_date' && askWhichDay(params)
  return copies ? { headline, copies, resolved: needsInput === false } : undefined
}

const isPhotoProof = (evidence: unknown): boolean =>
  isJsonObject(evidence) && evidence.contract === 'source-question-photo-v1' && isSha256(evidence.source_sha256)

type Copies = SourceQuestion['copies']

function readCopies(versions: unknown): Copies | undefined {
  if (!isJsonObject(versions)) return undefined
  // A copy that can't be read drops out and the later ones move up, which leaves english undefined
  // and refuses them all.
  const copies = languages.flatMap((language) => readCopy(versions[sourceQuestionLanguages[language]]) ?? [])
  const [hindi, hinglish, english] = copies
  // Comparing neighbours is enough: if Hindi equals Hinglish and Hinglish equals English, the
  // first and last agree as well.
  if (!hindi || !hinglish || !english || !saysTheSame(hindi, hinglish) || !saysTheSame(hinglish, english)) {
    return undefined
  }
  return { hindi, hinglish, english }
}

function readCopy(version: unknown): SourceQuestionCopy | undefined {
  const { text, choices: given } = objectOrEmpty(version)
  // Missing choices count as none, which a resolved question needs.
  const listed = given ?? []
  if (!isTextUpTo(600, text) || !text.trim() || !Array.isArray(listed) || listed.length > 3) return undefined
  const choices = listed.flatMap((choice) => readChoice(choice) ?? [])
  const ids = new Set(choices.map(({ id }) => id))
  // Compared with the number listed, so an unreadable choice and a repeated id both fail: of three
  // choices with one bad, two ids remain and 2 is not 3.
  return ids.size === listed.length ? { text, choices } : undefined
}

function readChoice(choice: unknown): SourceQuestionChoice | undefined {
  const { id, label, reply } = objectOrEmpty(choice)
  const isWhole = isTextUpTo(40, id) && /^[a-z_]+$/.test(id) && isTextUpTo(120, label) && isTextUpTo(300, reply)
  return isWhole ? { id, label, reply } : undefined
}

const isTextUpTo = (most: number, value: unknown): value is string =>
  typeof value === 'string' && value.length > 0 && value.length <= most

/** No language may ask about another number, or offer another answer. */
function saysTheSame(one: SourceQuestionCopy, other: SourceQuestionCopy): boolean {
  // Sorted, because word order differs between languages: "12 or 17" and "17 or 12" both give
  // 12,17.
  const numbers = (text: string) => digitRuns(text).toSorted().join()
  // The answers keep their order, and each ties its id to its own numbers. Two labels that swapped
  // their numbers would pass the comparison of all words but not this one.
  const answers = ({ choices }: SourceQuestionCopy) =>
    choices.map(({ id, label, reply }) => `${id} ${numbers(`${label} ${reply}`)}`).join('\n')
  return numbers(allWordsOf(one)) === numbers(allWordsOf(other)) && answers(one) === answers(other)
}

const HINDI_MONTHS = 'जनवरी फ़रवरी मार्च अप्रैल मई जून जुलाई अगस्त सितंबर अक्टूबर नवंबर दिसंबर'.split(' ')
const MONTHS = 'Jan Feb Mar Apr May Jun Jul Aug Sep Oct Nov Dec'.split(' ')

const dayLabel = (day: IsoDay, months: readonly string[]): string => {
  // Number drops the leading zero, so 2025-03-01 becomes 1 Mar 2025.
  const [year, month, date] = day.split('-').map(Number)
  return `${date} ${months[month! - 1]} ${year}`
}

/** Of a cash sheet on which another day is written than the one that it belongs to. */
function askWhichDay({ sale_date: sale, observed_written_date: written }: JsonObject): Copies | undefined {
  const [saleDay, writtenDay] = [readIsoDay(sale), readIsoDay(written)]
  // The day that was read must equal the given text exactly, as it goes into the reply. Two equal
  // days leave nothing to ask.
  if (!saleDay || !writtenDay || saleDay !== sale || writtenDay !== written || saleDay === writtenDay) return undefined
  // Labels follow the language, while ids and replies are the same in all three, so the answer
  // doesn't depend on the language shown.
  const copy = (months: readonly string[], ask: (sale: string, written: string) => string): SourceQuestionCopy => {
    const [first, second] = [dayLabel(saleDay, months), dayLabel(writtenDay, months)]
    return {
      text: ask(first, second),
      choices: [
        { id: 'sale_day', label: first, reply: `Sale date: ${saleDay}` },
        { id: 'written_day', label: second, reply: `Sale date: ${writtenDay}` },
      ],
    }
  }
  // These need no saysTheSame, since all three are built from the same two days.
  return {
    hindi: copy(HINDI_MONTHS, (sale, written) => `यह हिसाब ${sale} का है या ${written} का?`),
    hinglish: copy(MONTHS, (sale, written) => `Yeh hisaab ${sale} ka hai ya ${written} ka?`),
    english: copy(MONTHS, (sale, written) => `Is this account for ${sale} or ${written}?`),
  }
}
