/*
 * Makes the rows of a bill that need a decision. Each function in `ODD` takes a plain row and all
 * the rows, and gives only the fields that differ; its place in the list matters, since others
 * refer to it. The empty fifth to seventh places belong to the rows of `newBrands`, which carry
 * the numbers 5 to 7. Candidates are taken from the rows at index 30 to 33, so the bill needs at
 * least 34 rows, or reading a missing one throws.
 */
import { sizeMl } from '#data/stock/stock/bottleSize.ts'
import type { Product } from '../stock/demoGoods.ts'

export type Row = Readonly<Record<string, unknown>>

/** Another row's product as a candidate of this one. */
const candidate = (row: Row, confidence: number) => ({
  product_id: row.product_id,
  brand_name: row.matched_brand_name,
  display_name: row.matched_display_name,
  size: row.size,
  cost_price: row.db_cost_price,
  confidence,
  current_stock: row.current_stock,
})

/**
 * Both values become text, whatever they were: 24 bottles on the bill against 18 on the gate pass
 * are sent as "24" and "18". An empty string stands for the side that lacks the row.
 */
const disagree = (kind: string, severity: string, bill: unknown, gatePass: unknown, detail = '') => ({
  cross_val_flags: [{ kind, severity, bill_value: String(bill), gate_pass_value: String(gatePass), detail }],
})

/**
 * Warnings have a key of their own, so they can be spread next to the flags of `disagree` without
 * replacing them.
 */
const warned = (...warnings: string[]) => ({ warnings })

/**
 * Blanks everything that a match would have filled in. It has to be spread first, so that the
 * fields after it can set what is known.
 */
const UNKNOWN = {
  status: 'not_found',
  product_id: null,
  matched_brand_name: null,
  matched_display_name: null,
  match_confidence: 0,
  db_cost_price: null,
  current_stock: null,
  resolution_source: null,
}

/** What can be wrong with a row of a bill, one kind on each; rows beyond them are plain. */
export const ODD: readonly ((row: Row, all: readonly Row[]) => Row)[] = [
  // Two rows with one product, and the server isn't sure of either; see the twentieth.
  (row) => ({
    status: 'low_confidence',
    match_confidence: 0.78,
    alternative_matches: [candidate(row, 0.78)],
    ...warned('duplicate_product'),
  }),
  (row, all) => ({
    status: 'low_confidence',
    match_confidence: 0.62,
    brand_name: `${String(row.brand_name).slice(0, 7)} SPL`,
    alternative_matches: [candidate(row, 0.62), candidate(all[30]!, 0.41), candidate(all[31]!, 0.3)],
  }),
  (row, all) => ({
    status: 'ambiguous',
    match_confidence: 0.71,
    alternative_matches: [candidate(row, 0.71), candidate(all[32]!, 0.7)],
    ...warned('ambiguous_two_rows_with_stock'),
  }),
  () => ({ ...UNKNOWN, brand_name: 'SMUDGED ROW' }),
  // Three brands that the shop doesn't have yet: see `newBrands`.
  () => ({}),
  () => ({}),
  () => ({}),
  (row) => disagree('brand_disagreement', 'warn', row.brand_name, `${row.brand_name} PREMIUM`, 'Names differ'),
  (row) => ({
    ...disagree('variant_mismatch', 'warn', row.brand_name, `${row.brand_name} GOLD`),
    ...warned('variant_mismatch'),
  }),
  (row) => ({
    ...disagree('quantity_disputed', 'block', row.quantity_bottles, Number(row.quantity_bottles) - 6, 'Bottles differ'),
    ...warned('quantity_disputed'),
  }),
  (row) => ({
    quantity_bottles: Number(row.quantity_bottles) - 2,
    ...disagree('pack_size_violation', 'block', row.bottles_per_case, Number(row.bottles_per_case) - 1),
    ...warned('pack_size_violation'),
  }),
  (row) => disagree('bottle_count_mismatch', 'warn', row.quantity_bottles, Number(row.quantity_bottles) + 1),
  (row) => disagree('bill_only_no_gp', 'warn', row.brand_name, ''),
  (row) => disagree('size_disagreement', 'warn', row.size_ml, 90),
  (row) => disagree('gp_only_no_bill', 'warn', '', row.brand_name),
  (row) => disagree('batch_disagreement', 'block', 'B-114', 'B-141', `Batch of ${row.brand_name}`),
  (row) => ({ amount: Number(row.amount) + 480, ...warned('math_fail') }),
  () => ({ rate_per_bottle: 0, rate_per_case: 0, amount: 0, db_cost_price: 0, ...warned('zero_cost') }),
  (row) => ({ mrp: Number(row.rate_per_bottle) - 10, ...warned('cost_exceeds_mrp') }),
  // The first row's product once more.
  (_row, all) => {
    // The number and the page are taken out because they belong to the first row's place. Left in,
    // the copy would claim to be that row.
    const { row_number: _number, page_index: _page, ...first } = all[0]!
    const alternative_matches = [candidate(all[0]!, 0.74)]
    const doubt = { status: 'low_confidence', match_confidence: 0.74, alternative_matches }
    // The doubt comes after the copied fields, so that its status and confidence replace those of
    // the first row.
    return { ...first, ...doubt, ...warned('duplicate_product') }
  },
  () => ({ needs_image: true }),
  (row, all) => ({
    status: 'low_confidence',
    match_confidence: 0.55,
    alternative_matches: [candidate(row, 0.55), candidate(all[33]!, 0.5)],
    ...warned('past_purchase'),
  }),
  (row) => ({ quantity_raw: row.quantity_bottles, quantity_unit: 'bottles', bottles_per_case: 1 }),
  () => warned('purcha_qty_mismatch'),
  () => warned('purcha_skipped'),
  () => ({ batch_number: 'KA-2291/7' }),
]

/**
 * `elsewhere` may be empty, while the catalogue entry is required.
 */
interface Sources {
  readonly elsewhere: readonly Product[]
  readonly catalogue: { readonly id: string; readonly name: string; readonly size: string; readonly mrp: number }
}

/** Rows that need a product made, one for each way to get it. */
export function newBrands({ elsewhere, catalogue }: Sources): readonly (Row & { readonly row_number: number })[] {
  // Only the first product is used. Without one, row 5 stays a plain unknown row, with no name,
  // tier or payload.
  const [other] = elsewhere
  // Takes the digits at the start of the text, so "750ml" gives 750. A text that starts otherwise
  // gives NaN.
  const size = (text: string) => ({ size: text, size_ml: Number.parseInt(text, 10) })
  // Four fifths of the MRP, rounded: 800 gives 640. A product without an MRP comes to 0.
  const cost = (mrp: number) => Math.round(mrp * 0.8)
  // The tiers decide what `bookItems` does with a row once it is sent back: the first two carry an
  // id for `knownProduct` to look up, and `fully_new` carries just a name, from which the product
  // is made.
  return [
    {
      ...UNKNOWN,
      row_number: 5,
      ...(other && {
        brand_name: other.name.toUpperCase(),
        ...size(other.size),
        onboarding_tier: 'matched_other_shop',
        onboarding_payload: {
          existing_product_id: other.id,
          suggested_brand_name: other.name,
          suggested_size_ml: sizeMl(other.size),
          bill_cost_price: cost(other.mrp ?? 0),
        },
        mrp: other.mrp,
      }),
    },
    {
      ...UNKNOWN,
      row_number: 6,
      brand_name: catalogue.name.toUpperCase(),
      ...size(catalogue.size),
      onboarding_tier: 'master_create_shop_product',
      onboarding_payload: {
        master_saas_brand_id: catalogue.id,
        master_display_name: catalogue.name,
        master_mrp: catalogue.mrp,
        master_category: 'Whisky',
        suggested_size_ml: sizeMl(catalogue.size),
        bill_cost_price: cost(catalogue.mrp),
      },
      mrp: catalogue.mrp,
    },
    {
      ...UNKNOWN,
      row_number: 7,
      brand_name: 'KALINGA SUNSET',
      ...size('750ml'),
      onboarding_tier: 'fully_new',
      onboarding_payload: { suggested_brand_name: 'Kalinga Sunset', suggested_size_ml: 750, bill_cost_price: 640 },
      mrp: null,
    },
  ]
}
