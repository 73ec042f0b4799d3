import { asNumber, readWholeNumber } from '#core/json/convert.ts'
import type { JsonObject } from '#core/json/JsonFields.ts'
import { formatPlainRupees } from '#core/money/amountText.ts'
import { type NoticeWords, nonEmptyText, objectOrEmpty } from '#data/chat/chat/notices/NoticeWords.ts'
import { saleSheetNoticeTexts } from './texts/index.ts'

function rowLabel({ row_no, product }: JsonObject, { notices }: NoticeWords): string | undefined {
  const row = readWholeNumber(row_no) ?? 0
  const name = nonEmptyText(product)
  if (row < 1) return name
  return name ? notices.numberedRow(String(row), name) : notices.row(row)
}

/** "Row 7 · Rum", or as much of it as is known. */
export const rowText = (problem: JsonObject, w: NoticeWords): string => rowLabel(problem, w) ?? w.notices.aRow

/** When there is nothing more exact to say. */
export function needsChecking(problem: JsonObject, w: NoticeWords): string {
  const row = rowLabel(problem, w)
  return row ? w.notices.rowNeedsChecking(row) : w.of(saleSheetNoticeTexts).somethingNeedsChecking
}

/** What stands on the sheet, as the end of a sentence. `box`: the column is named also for what was found there. */
export function filledValue(found: unknown, name: string, { of }: NoticeWords, filled?: unknown, box = false): string {
  const t = of(saleSheetNoticeTexts)
  const asItStands = (value: unknown) => formatPlainRupees(value) ?? nonEmptyText(value)
  const written = asItStands(filled)
  if (written) return t.sheetShowsField(name, written)
  const read = asItStands(found)
  if (!read) return t.fieldNotWritten(name)
  return box ? t.sheetShowsField(name, read) : t.sheetShows(read)
}

/** Goods that came in, by the sheet but by no other paper. */
export function receiptMismatch(problem: JsonObject, w: NoticeWords): string | undefined {
  const t = w.of(saleSheetNoticeTexts)
  const expected = readWholeNumber(problem.expected)
  const found = formatPlainRupees(problem.found)
  const { filled_receipt } = objectOrEmpty(problem.params)
  const isFilled = asNumber(filled_receipt) !== undefined
  if (expected === undefined) return undefined
  if (expected === 0 && found && !isFilled) return t.receivedWithoutPapers(rowText(problem, w), found)
  if (expected <= 0 && !isFilled) return undefined
  const rest = filledValue(problem.found, t.receipt, w, filled_receipt)
  return t.receivedByPapers(rowText(problem, w), formatPlainRupees(expected)!, rest)
}

/** Three of them, and how many more there are. */
export function firstNames(names: readonly string[], { notices }: NoticeWords): string {
  const shown = names.slice(0, 3).join(', ')
  return names.length > 3 ? `${shown} ${notices.andMore(names.length - 3)}` : shown
}
