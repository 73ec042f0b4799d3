import { asText, asWhole } from '#core/json/convert.ts'
import { isJsonObject, JsonFields, type JsonObject } from '#core/json/JsonFields.ts'
import { withSize } from '#data/stock/stock/bottleSize.ts'
import type { TextsOf } from '#l10n/texts.ts'
import type { saleSheetTexts } from './texts/index.ts'

const LISTS = ['items', 'sale_items', 'daily_sales_items', 'rows']
const DEVANAGARI = /[\u0900-\u097f]/

type SheetWords = TextsOf<typeof saleSheetTexts>
const NOBODY: ReadonlySet<string> = new Set()

/** The rows of a sale sheet, as the server names them. */
export function parchePanktiyan(record: JsonObject | undefined): readonly JsonObject[] {
  const list = LISTS.map((key) => record?.[key]).find(Array.isArray) ?? []
  return list.filter(isJsonObject)
}

/** '' for a row that can't be named: nothing can be said about it to the server. */
export const panktiId = (row: JsonObject): string => new JsonFields(row).anyText('id', 'item_id') ?? ''

export function panktiNaam(row: JsonObject): string {
  const fields = new JsonFields(row)
  return withSize(fields.nonEmptyText('product_name', 'name', 'brand_name') ?? '', fields.anyText('size') ?? '')
}

export const panktiGinti = (row: JsonObject): number => asWhole(row.quantity) ?? 0

/** Whether the server isn't sure of it. */
export const panktiPeeli = ({ needs_review: flag }: JsonObject): boolean =>
  flag === true || flag === 1 || flag === 'true' || flag === '1'

/** `satrMeDekhi`: the rows that were answered while the sheet is open. */
export function panktiDekhi(row: JsonObject, satrMeDekhi = NOBODY): boolean {
  if (isReviewed(row)) return true
  const id = panktiId(row)
  return id !== '' && satrMeDekhi.has(id)
}

/** Whether the server knows that somebody has looked at it. */
export const isReviewed = (row: JsonObject): boolean => Boolean(asText(row.reviewed_at)?.trim())

/** Yellow, and nobody has looked at it. */
export const panktiKhuli = (row: JsonObject, satrMeDekhi = NOBODY): boolean =>
  panktiPeeli(row) && !panktiDekhi(row, satrMeDekhi)

/** How many rows must be looked at before the sheet can be approved. */
export const peeliBaaki = (rows: readonly JsonObject[], satrMeDekhi = NOBODY): number =>
  rows.filter((row) => panktiKhuli(row, satrMeDekhi)).length

/** The count that the server proposes; 0 is one. */
export function sujhaavGinti({ suggested_quantity: suggested }: JsonObject): number | undefined {
  const count = asWhole(suggested)
  return count !== undefined && count >= 0 ? count : undefined
}

/** Why it is yellow. */
export function panktiWajah(language: string, t: SheetWords, row: JsonObject): string {
  const words: Readonly<Record<string, string>> = {
    sale_exceeds_stock: t.saleOverStock,
    quantity_high: t.countTooHigh,
    quantity_low: t.countTooLow,
    low_confidence: t.notSureOfReading,
    not_found: t.itemNotListed,
    ambiguous: t.itemsLookAlike,
    rate_mismatch: t.rateDoesNotMatch,
    duplicate_row: t.rowTwice,
  }
  const code = asText(row.review_code)?.trim() ?? ''
  const known = Object.hasOwn(words, code) ? words[code]! : t.checkThisRow
  return (language === 'hi' && hindiOf(row.review_reason)) || known
}

/** What the server says to users is in Hindi; in Latin letters it speaks to developers. */
export function hindiOf(value: unknown): string | undefined {
  const text = asText(value)?.trim()
  return text && DEVANAGARI.test(text) ? text : undefined
}
