/*
 * Turns the register rows that a stock notice carries into one chat message: a heading, a bullet
 * for each row that has something to ask, and a last line on how to answer. The `issue_code` of a
 * row picks its sentence, and a code without one of its own falls back to the general request to
 * check the row.
 */
import { readWholeNumber } from '#core/json/convert.ts'
import type { JsonObject } from '#core/json/JsonFields.ts'
import { formatPlainRupees } from '#core/money/amountText.ts'
import type { Notices } from '#data/chat/chat/notices/Notices.ts'
import { dotted, linesOf, listOfObjects, type NoticeWords, nonEmptyText } from '#data/chat/chat/notices/NoticeWords.ts'
import { stockNoticeTexts } from '../notices/texts/index.ts'
import { stockQuestionTexts } from './texts/index.ts'

export default {
  stock_setup_questions: ({ questions }, w) => {
    // `?? []` lets `flatMap` drop a row whose text is undefined. When no row is left the result is
    // undefined too, rather than a heading with no bullets.
    const lines = listOfObjects(questions).flatMap((question) => questionText(question, w) ?? [])
    if (!lines.length) return undefined
    return linesOf(
      w.of(stockNoticeTexts).stockNotConfirmed,
      ...lines.map((line) => `• ${line}`),
      w.of(stockQuestionTexts).sendAnswers,
    )
  },
} satisfies Notices

/** About a row of the stock register; nothing when it asks nothing. */
function questionText(row: JsonObject, w: NoticeWords): string | undefined {
  const t = w.of(stockQuestionTexts)
  // A page number that can't be read is shown as "?", so the question is still asked.
  const page = readWholeNumber(row.page_no)
  const pageText = String(page ?? '?')
  const line = readWholeNumber(row.row_no)
  const bare = line === undefined ? w.notices.pageNumber(pageText) : t.pageAndRow(pageText as never, line)
  const product = nonEmptyText(row.product)
  const place = dotted(bare, product)
  const note = nonEmptyText(row.note)
  const amount = (value: unknown) => formatPlainRupees(value) ?? '?'
  const texts: Readonly<Record<string, () => string | undefined>> = {
    closing_mismatch: () => {
      const [opening, receipt, sale] = [amount(row.opening), amount(row.receipt), amount(row.sale)]
      return t.openingToClosing(place, opening, receipt, sale, amount(row.expected), amount(row.found))
    },
    count_unclear: () => t.closingUnclear(place),
    name_unclear: () => (product ? t.itemUnclear(bare, product) : w.notices.rowNeedsChecking(place)),
    register_date_old: () => t.pageTooOld(pageText as never, w.dayOrUnknown(row.date)),
    register_date_missing: () => t.pageWithoutDate(pageText as never),
    photo_unclear: () => t.pagePhotoUnclear(pageText as never),
  }
  // This stands before the lookup because here the note is the whole question; further down it
  // would only be put in brackets behind the general text.
  if (row.issue_code === 'register_question') return note
  const code = String(row.issue_code)
  // `Object.hasOwn` keeps a code such as "toString" from finding an inherited method.
  const text = (Object.hasOwn(texts, code) && texts[code]!()) || w.notices.rowNeedsChecking(place)
  return note ? `${text} (${note})` : text
}
