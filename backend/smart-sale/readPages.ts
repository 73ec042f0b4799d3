/*
 * Makes a reading from a shop's shelves: it picks goods of the asked category and size, draws a
 * sale for each, and spreads the rows over the pages. From the same rows come the drawn pages, the
 * totals and the counts by page, so these agree with each other. Two rows are special: the fourth
 * isn't recognised, and the last is marked with a `source` and left off the drawing, as if the
 * setup had supplied it. SaleReadings keeps the result and may add doubts afterwards.
 */
import type { IsoDay } from '#core/time/businessDay.ts'
import { isOfSize } from '#data/stock/products/sizeRanges.ts'
import { sizeMl } from '#data/stock/stock/bottleSize.ts'
import { isBeer } from '#data/stock/stock/isBeer.ts'
import { chance } from '../demo.ts'
import { drawRegisterPage } from '../media/drawRegisterPage.ts'
import type { Shop } from '../shops/Shops.ts'
import type { Product } from '../stock/demoGoods.ts'
import type { Shelves } from '../stock/Shelves.ts'

/**
 * In the same order as COLUMNS and the texts of textsOf; a column added to one must be added to
 * all three.
 */
const HEADS = ['Brand', 'Open', 'Recd', 'Total', 'Close', 'Sale', 'Rate', 'Amount']
/** How the page grid names them. */
export const COLUMNS = ['brand', 'open', 'recv', 'total', 'closing', 'sale', 'rate', 'amount']
const ROWS_OF_PAGE = 12
/**
 * With more goods than this a reading has at most MOST_ROWS rows, however many pages were sent.
 */
const MANY = 500
const MOST_ROWS = 120
/**
 * A place counted from 0, not a number of rows: the fourth row.
 */
const UNREADABLE = 3
const RATE_OF_UNKNOWN = 100

interface Register {
  readonly shop: Shop
  readonly date: IsoDay
  /** "beer" or "non_beer" */
  readonly category: string
  /** As "750ML"; "" for all. */
  readonly size: string
  /**
   * At least 1, since the goods are divided by it.
   */
  readonly pages: number
  /** Of each row. Of goods that nobody bought there is nothing to ask. */
  readonly leastSold: number
}

/** What stands on photographed pages of a shop's sale register: its own bottles, so that the figures fit its shelves. */
export function readPages(shelves: Shelves, { shop, date, category, size, pages, leastSold }: Register) {
  const next = chance(`${shop.id} ${date} ${category} ${size}`)
  const found = shelves
    .of(shop.id)
    .filter(
      ({ product, bottles }) =>
        bottles > 0 && isBeer(product.category) === (category === 'beer') && (!size || isOfSize(product.size, size)),
    )
  // A shop with thousands of goods writes small.
  const goods = found.slice(0, found.length > MANY ? MOST_ROWS : pages * ROWS_OF_PAGE)
  // 15 goods on 2 pages give 8 and 7. Few goods can leave the last pages empty: 4 on 3 pages give
  // 2, 2 and none. Without goods this is 0, but then there is no row to divide by it.
  const perPage = Math.ceil(goods.length / pages)
  const rows = goods.map(({ product, bottles }, at) => {
    // The last one stands on no page: the server took it from the stock setup.
    const isGuessed = at === goods.length - 1
    // For a draw from 0 up to but not including 1, this is at most 11 and no more than the shop
    // has: 3 bottles give 0 to 3. A least of 1 fits too, because empty shelves were left out
    // above.
    const sold = isGuessed ? 1 : Math.max(leastSold, Math.floor(next() * Math.min(12, bottles + 1)))
    const row = rowOf(product, { bottles, sold, category })
    // With 8 to a page, the ninth row is page 2, row 1, serial number 9.
    const place = { page_number: Math.floor(at / perPage) + 1, row_number: (at % perPage) + 1, serial_number: at + 1 }
    // Asked before isGuessed, so of exactly four goods the last is unknown and not guessed. Its
    // quantity and amount stay, and count in the totals.
    if (at === UNREADABLE) return { ...row, ...place, ...UNKNOWN }
    return isGuessed ? { ...row, ...place, ...GUESSED } : { ...row, ...place }
  })
  const total = rows.reduce((sum, { amount }) => sum + amount, 0)
  // A row is left off the picture for having a `source` at all, whatever it says, yet it stays in
  // the result.
  const drawn = Array.from({ length: pages }, (_, at) =>
    drawRegisterPage(`${shop.name} ${at + 1}`, {
      heads: HEADS,
      rows: rows.filter((row) => row.page_number === at + 1 && !('source' in row)).map(textsOf),
    }),
  )
  const result = {
    status: 'success',
    message: `${rows.length} rows read`,
    extracted_items: rows as readonly (typeof rows)[number][],
    total_amount: total,
    detected_shop_name: shop.name,
    ...(size && { detected_size: size, detected_size_ml: sizeMl(size) }),
    validation: {
      shop_name_match: true,
      expected_shop_name: shop.name,
      detected_shop_name: shop.name,
      date_match: true,
      expected_date: date,
      detected_date: date,
      size_match: true,
      is_valid: true,
      total_items: rows.length,
      valid_items: rows.filter((row) => row.is_valid).length,
      not_found_items: rows.filter((row) => !row.product_id).length,
      total_sale_computed: rows.reduce((sum, { quantity }) => sum + quantity, 0),
      total_amount_computed: total,
    },
    processing_details: { total_time_ms: 38_000, images_processed: pages, avg_confidence: 0.93 },
    coverage_summary: drawn.map((_page, at) => {
      // For 24 rows on 2 pages, the second has 12 expected: 11 read and 1 from the setup.
      const there = rows.filter((row) => row.page_number === at + 1)
      const read = there.filter((row) => !('source' in row)).length
      const guessed = there.length - read
      const counts = { main_pass_rows: read, after_vote: read, after_recovery: read, setup_rescue_rows: guessed }
      return { page_number: at + 1, ...counts, expected: there.length, still_missing: 0, notes: '' }
    }),
  }
  return { result, drawn }
}

/**
 * Spread over a whole row, so it must come after it; name, rate and stock remain.
 */
const UNKNOWN = {
  product_id: null,
  match_status: 'not_found',
  match_confidence: 0,
  is_valid: false,
  needs_review: true,
  confidence: 0.4,
}
const GUESSED = { source: 'setup_rescue', needs_review: true, confidence: 0 }

/**
 * The figures fit each other: 20 bottles with 3 sold at 840 leave 17 and make 2520. The id is
 * typed wider than it is here, since UNKNOWN puts null in its place.
 */
function rowOf(product: Product, { bottles, sold, category }: { bottles: number; sold: number; category: string }) {
  const rate = product.mrp ?? RATE_OF_UNKNOWN
  return {
    product_id: product.id as string | null,
    brand_name: product.name || product.brand || 'Desi',
    ocr_text: product.name.toUpperCase(),
    size: product.size,
    category,
    quantity: sold,
    image_rate: rate,
    system_rate: rate,
    amount: sold * rate,
    opening_stock: bottles,
    receipt: 0,
    total: bottles,
    closing_stock: bottles - sold,
    ...stockOfRow(bottles),
    is_valid: true,
    validation_status: 'valid',
    match_status: 'matched',
    match_confidence: 0.94,
    needs_review: false,
    confidence: 0.93,
  }
}

/** What the books say beside a row. `missing`: bottles that came with a delivery which nobody has entered. */
export const stockOfRow = (bottles: number, missing = 0) => ({
  system_opening: bottles,
  effective_opening: bottles + missing,
  purchase_missing: missing > 0,
  no_stock_block: bottles + missing < 1,
})

/**
 * One text for each of HEADS, in that order. A name with a digit in it is left alone; others get
 * their size in ml.
 */
const textsOf = (row: ReturnType<typeof rowOf>): string[] =>
  [
    // Some names tell the size already.
    /\d/.test(row.brand_name) ? row.brand_name : `${row.brand_name} ${sizeMl(row.size)}`,
    row.opening_stock,
    row.receipt,
    row.total,
    row.closing_stock,
    row.quantity,
    row.image_rate,
    row.amount,
  ].map(String)
