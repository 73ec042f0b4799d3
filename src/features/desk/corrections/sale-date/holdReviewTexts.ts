/*
 * Turns the hold codes of a receipt into the sentences listed as pending review, through a table
 * from code to text key.
 */
import type { TextsOf } from '#l10n/texts.ts'
import type { saleDateTexts } from './texts/index.ts'

type Texts = TextsOf<typeof saleDateTexts>

const REVIEWS: Readonly<Record<string, keyof Texts>> = {
  page_rows_incomplete: 'rowsReview',
  quality_A1_held: 'imageReview',
  quality_A2_held: 'imageReview',
  quality_A3_held: 'imageReview',
  quality_A4_held: 'imageReview',
  quality_A5_held: 'imageReview',
  amount_mismatch: 'amountReview',
  grand_total_page_required: 'finalTotalReview',
  intended_day_recheck_pending: 'dayBookReview',
  intended_day_print_or_stock_unverified: 'dayBookReview',
  intended_day_opening_stock_unverified: 'dayBookReview',
  financial_day_manifest_pending: 'dayRecordReview',
}

/** What is still to be reviewed, each once, by the codes with which the server holds a sheet. */
export function holdReviewTexts(t: Texts, holds: unknown): readonly string[] {
  // Anything but an array, undefined included, counts as no holds.
  const codes = Array.isArray(holds) ? holds.map(String) : []
  // hasOwn keeps a code such as 'toString' from finding an inherited member.
  const reviews = codes.map((code) => (Object.hasOwn(REVIEWS, code) ? REVIEWS[code]! : 'internalReview'))
  // Made unique by key: quality_A1_held, quality_A3_held and amount_mismatch give two sentences,
  // in the order first met.
  return [...new Set(reviews)].map((review) => t[review])
}
