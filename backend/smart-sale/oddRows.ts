/*
 * Lays one kind of doubt over each of the first rows of a reading, by place: the first row gets
 * the first entry of ODD, and so on. An entry gives just the fields that differ, and these replace
 * the row's own. The order therefore matters: the fourth entry is empty because readPages has
 * already made the fourth row one that it doesn't know.
 */
import { productIdOf } from '../stock/demoGoods.ts'
import { stockOfRow } from './readPages.ts'

type Row = Readonly<Record<string, unknown>>

/**
 * The value read is one below the suggested one: with 5 sold, "smudged" suggests 6 against 5.
 * `more` comes last, so it can replace the field or auto_fixed.
 */
const doubt = (rule: string, suggested: number, human_text: string, more: Row = {}) => ({
  field: 'sale',
  rule,
  ai_value: suggested - 1,
  suggested,
  human_text,
  auto_fixed: false,
  ...more,
})

const SMUDGED = 'The last digit is smudged. How many bottles were sold?'

/**
 * The id is made from the same text that is shown as the name, so a change to either part changes
 * both.
 */
const alternative = (name: string, size: string, selling_price: number, confidence: number) => ({
  product_id: productIdOf(`${name} ${size}`),
  brand_name: `${name} ${size}`,
  selling_price,
  confidence,
})

/** What can be doubtful about a row, one kind on each. `s` bottles were sold of `b`. */
const ODD: readonly ((b: number, s: number, row: Row) => Row)[] = [
  (_b, s) => ({
    cell_doubts: [
      doubt('smudged', s + 1, SMUDGED),
      doubt('rate', 840, 'Is this the rate?', { field: 'rate' }),
      doubt('total', 3, 'Settled by the total.', { auto_fixed: true }),
    ],
  }),
  (b, s) => ({ closing_stock: b - s - 4, suggested_sale: s + 4 }),
  () => ({
    match_status: 'low_confidence',
    match_confidence: 0.72,
    ocr_text: 'SLVR PCK NIP',
    needs_review: true,
    review_reason: 'The name is half covered by a stamp',
    alternative_matches: [
      alternative('Old Fort', '750 ML', 620, 0.71),
      alternative('Silver Peacock', '375ml', 490, 0.7),
      alternative('Coral Bay', '375ml', 270, 0.66),
    ],
  }),
  () => ({}),
  (_b, _s, { image_rate }) => ({
    image_rate: Number(image_rate) - 30,
    last_mrp_change_at: 'yesterday',
    last_mrp_change_by_name: 'Vikram',
    last_mrp_change_previous: Number(image_rate) - 30,
  }),
  (_b, s, { amount }) => ({ expected_amount: amount, amount: Number(amount) + 100 * s }),
  () => ({ size: '375ML', warnings: ['Stock discrepancy on a page of another size'] }),
  (_b, s) => ({
    warnings: ['⚠️ Sale qty unclear: two digits overlap', 'This part of the page is dark'],
    cell_doubts: [doubt('overlap', s, SMUDGED), doubt('overlap', s, 'Is it the same in the total column?')],
  }),
  () => ({ amount_filled: true, warnings: ['Amount cell appears back-filled'] }),
  (b, s) => ({ receipt: 12, total: b + 12, closing_stock: b + 12 - s, ...stockOfRow(b, 12) }),
  (b, s) => ({ opening_stock: b + 5, total: b + 5, closing_stock: b + 5 - s }),
  () => ({ is_valid: false, errors: ['The rate can’t be read'] }),
  (_b, s) => ({
    source: 'triple_disagreement',
    warnings: ['ALIAS_CONFLICT_ROW_9 (same sku)'],
    cell_doubts: [doubt('readers', s, SMUDGED), doubt('readers', s, 'Three readings differ here.')],
  }),
  (_b, s) => ({
    brand_name: 'Hampi Hills',
    source: 'setup_rescue',
    cell_doubts: [doubt('unseen', s, 'Nobody has seen this row.')],
  }),
  () => ({ brand_name: 'Hampi Hills', source: 'setup_rescue' }),
]

/** The same rows with all that can be in doubt, for whoever checks them. */
export const inDoubt = <R extends Row>(rows: readonly R[], yesterday: string): readonly R[] =>
  rows.map((row, at) => {
    // Rows past the end of the list stay as they are. For the second row with 20 bottles and 3
    // sold, closing becomes 13 instead of 17, and the suggested sale is 7, which is just what 20
    // less 13 gives.
    const odd = ODD[at]?.(Number(row.opening_stock), Number(row.quantity), row) ?? {}
    // The entry can't know the day and holds a mere word in last_mrp_change_at; the time handed in
    // replaces it, on that row alone.
    return { ...row, ...odd, ...('last_mrp_change_at' in odd && { last_mrp_change_at: yesterday }) }
  })
