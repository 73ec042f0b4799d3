import { asText } from '#core/json/convert.ts'
import type { JsonFields } from '#core/json/JsonFields.ts'

/** All questions about one day of a shop. */
export type SawaalDinPoora = Readonly<ReturnType<typeof readSawaalDinPoora>>
export type Sawaal = Readonly<ReturnType<typeof readSawaal>>
/** The cell that is asked about, in fractions of the upright photo. */
export type SawaalDabba = Readonly<ReturnType<typeof readCorner>>

/** Reads whatever the server sends: a field that is missing or odd never hides the other questions. */
export const readSawaalDinPoora = (day: JsonFields) => ({
  shopId: day.anyText('shop_id') ?? '',
  shopName: day.anyText('shop_name') ?? '',
  date: day.anyText('date') ?? '',
  questions: day.anyList('questions', readSawaal),
  isOwner: day.value('role') === 'owner',
  canAnswer: day.isTrue('can_answer'),
  canClose: day.isTrue('can_close'),
  canReopen: day.isTrue('can_reopen'),
  /** Missing while the day is open. */
  close: day.object('close', readSawaalBandi, 'skip'),
})

const readSawaalBandi = (close: JsonFields) => ({
  closedAt: close.anyDateTime('closed_at'),
  closedBy: close.anyText('closed_by_name') ?? '',
  openAtClose: close.anyWhole('open_at_close') ?? 0,
  overrideReason: close.anyText('override_reason') ?? '',
})

const readSawaal = (question: JsonFields) => ({
  key: question.anyText('key') ?? '',
  /** Which photo of the day. */
  photo: question.anyWhole('photo') ?? 0,
  /** On that page; 0 for none. */
  row: question.anyWhole('row') ?? 0,
  category: readCategory(question.anyText('category')),
  text: question.anyText('text') ?? '',
  /** An answer names its place in this list, so none may be left out. */
  options: listOf(question.value('options')).map((option) => asText(option) ?? ''),
  /** The place of the server's own free entry among them, -1 for none. The app has one of its own. */
  customOption: numberIn(question, 'custom_option', Math.trunc, -1),
  photoUrl: question.anyText('photo_url') ?? '',
  box: readDabba(question),
  answer: question.object('answer', readSawaalJawab, 'skip'),
})

const readSawaalJawab = (answer: JsonFields) => ({
  choice: answer.anyWhole('choice') ?? 0,
  value: answer.anyText('value') ?? '',
  by: answer.anyText('by_name') ?? '',
  answeredAt: answer.anyDateTime('answered_at'),
})

export const categories = ['goods', 'figure', 'math', 'chain', 'total', 'date', 'photo', 'cash', 'other'] as const
type SawaalCategory = (typeof categories)[number]

const readCategory = (name: string | undefined): SawaalCategory =>
  categories.find((category) => category === name) ?? 'other'

function readDabba(question: JsonFields): SawaalDabba | undefined {
  const box = question.object('box', readCorner, 'skip')
  if (!box) return undefined
  const { x, y, w, h } = box
  // What a sum of fractions is off by.
  const edge = 1.0001
  return w > 0 && h > 0 && x >= 0 && y >= 0 && x + w <= edge && y + h <= edge ? box : undefined
}

function readCorner(box: JsonFields) {
  const side = (name: string) => numberIn(box, name)
  return { x: side('x'), y: side('y'), w: side('w'), h: side('h') }
}

/** A text that looks like a number doesn't count. */
function numberIn(fields: JsonFields, key: string, read = (number: number) => number, otherwise = 0): number {
  const value = fields.value(key)
  return typeof value === 'number' ? read(value) : otherwise
}

const listOf = (value: unknown): readonly unknown[] => (Array.isArray(value) ? value : [])

export const answeredCount = ({ questions }: SawaalDinPoora): number => questions.filter(({ answer }) => answer).length

export const openQuestions = ({ questions }: SawaalDinPoora): readonly Sawaal[] =>
  questions.filter(({ answer }) => !answer)
