/*
 * Builds a register reading out of the shop's own shelf lines for one size range; the photos only
 * lend their addresses and their number. Most lines become matched rows, some of which are then
 * altered in place so that each shows something else to check, and rows with other statuses follow
 * them. The rows are then dealt out over the pages, and the products left out are appended as
 * missing, without a page. `figures` and `named` keep the number and name fields alike across the
 * rows.
 */
import { sizeRangeOf } from '#data/stock/products/sizeRanges.ts'
import { sizeMl } from '#data/stock/stock/bottleSize.ts'
import type { MasterBrands } from '../brands/MasterBrands.ts'
import type { ShelfLine } from './Shelves.ts'

interface Register {
  /** Of the shop. */
  readonly lines: readonly ShelfLine[]
  readonly brands: MasterBrands
  /** "750ml (Full)" */
  readonly range: string
  /**
   * "opening", "total" or "closing": the figure that counts as the stock.
   */
  readonly column: string
  /** Where each page's photo lies. */
  readonly pages: readonly string[]
  readonly audit: object
}

const BEER = ['Beer', 'Lager', 'RTD']

/** What the server reads from a register whose rows somebody checks at once: one of each kind that there is to check. */
export function readSetupRegister({ lines, brands, range, column, pages, audit }: Register) {
  // Beer is left out whatever its size, and the size's label must equal `range` to the letter.
  const goods = lines.filter(
    ({ product: { category, size } }) => !BEER.includes(category) && sizeRangeOf('', size)?.label === range,
  )
  // The last two goods are held back as missing. With ten goods, eight are read; with two or
  // fewer, none is read and all are missing.
  const missing = goods.slice(-2)
  const read = goods.slice(0, -2).map(({ product, bottles }, at) => {
    // The third product, at 2, opens with 26, receives nothing and sells 5, which leaves 21. A
    // sale is at most 7 and an opening at least 12, so no closing figure falls below 0.
    const opening = 12 + 7 * at
    const receipt = at % 3 === 0 ? 12 : 0
    const sale = 3 + (at % 5)
    return {
      ...figures(opening, receipt, sale, column),
      ...named(product.name, product.size),
      product_id: product.id,
      matched_brand_name: product.brand,
      matched_display_name: product.displayName ?? product.name,
      matched_full_name: `${product.name} ${product.category}`,
      status: 'matched',
      match_confidence: 0.94,
      rate: product.mrp ?? 0,
      current_stock: bottles,
      field_confidence: { brand_name: 0.95, opening: 0.92 },
    }
  })
  // Picked by position; the second row is passed over and stays a clean match. With fewer than
  // seven rows the later names are undefined, hence the check before each change.
  const [plain, , unsure, wrongSum, swapped, doubtful, voted] = read
  if (unsure) Object.assign(unsure, { status: 'ambiguous', needs_review: true, warnings: ['Two products look alike'] })
  // The fourth row has 33 + 12 - 6 = 39 and now says 41, so its closing stock disagrees with its
  // other figures.
  if (wrongSum) wrongSum.closing_stock += 2
  if (swapped) Object.assign(swapped, { swap_candidate_row: 4, suggested_sale: swapped.sale, needs_review: true })
  if (doubtful) doubtful.field_confidence = { brand_name: 0.9, opening: 0.4 }
  if (voted) Object.assign(voted, { voting_disagreement: true })
  const ml = sizeMl(range)
  // The first variant found with the same ml wins. If there is none, both names are undefined and
  // the filter below drops that row; `variant!` holds because both come from one pair.
  const [brand, variant] = brands.search('McTavrin').find(([, { size }]) => sizeMl(size) === ml) ?? []
  const others = [
    brand && {
      ...figures(9, 0, 2, column),
      ...named('McTavrn', variant!.size),
      official_brand_name: brand.name,
      master_mrp: variant!.mrp,
      master_variant_id: variant!.id,
      status: 'auto_create',
      needs_review: true,
    },
    { ...figures(24, 0, 5, column), ...named('Nandi Special', `${ml}ml`), status: 'auto_create', needs_review: true },
    { ...figures(6, 0, 0, column), ...named('Old Tavrekere', `${ml}ml`), status: 'not_found', needs_review: true },
    // The register goes on with it on another line.
    plain && { ...plain, ...figures(2, 0, 0, column) },
  ].filter((row) => row !== undefined)
  const rows = [...read, ...others]
  // Rounded up so that no row lands behind the last page: 12 rows on 5 pages make 3 a page, and
  // the fifth page stays empty with a count of 0.
  const perPage = Math.ceil(rows.length / pages.length)
  // Row numbers begin again at 1 on each page: with 3 a page, the row at index 4 is row 2 of page
  // 2.
  const items = rows.map((row, at) => ({
    ...row,
    row_number: (at % perPage) + 1,
    page_number: Math.floor(at / perPage) + 1,
  }))
  // The message and the page counts cover only rows that have a page, so the returned `items` are
  // longer by the missing products.
  return {
    status: 'success',
    message: `${items.length} rows read`,
    session_id: crypto.randomUUID(),
    image_urls: pages,
    page_row_counts: pages.map((_, at) => items.filter(({ page_number }) => page_number === at + 1).length),
    items: [
      ...items,
      ...missing.map(({ product }) => ({
        ...named(product.name, product.size),
        product_id: product.id,
        matched_display_name: product.displayName ?? product.name,
        status: 'missing',
      })),
    ],
    processing_details: { total_time_ms: 12_345, ai_model: 'register-reader' },
    validation: {
      matched_items: read.length,
      auto_created_items: 2,
      warnings: ['Page 1 looked like a 375ml page', 'Row 6 is faint'],
    },
    stock_column: column,
    suggested_stock_column: column === 'closing' ? 'opening' : 'closing',
    size_mismatch_skipped_pages: [{ page_number: 1, detected_size: '375ml', detected_size_ml: 375, skipped_count: 2 }],
    filter_context: { size: range },
    all_products: goods.map(({ product, bottles }) => ({
      product_id: product.id,
      name: product.displayName ?? product.name,
      brand_name: product.brand,
      size: product.size,
      mrp: product.mrp ?? 0,
      current_stock: bottles,
    })),
    audit,
  }
}

function figures(opening: number, receipt: number, sale: number, column: string) {
  const total = opening + receipt
  const closing = total - sale
  // For 9, 0 and 2, "opening" gives 9 and "closing" gives 7. A name that isn't listed, such as
  // "rate", falls back to the opening.
  const quantity = { opening, total, closing }[column] ?? opening
  return { opening, receipt, total, sale, closing_stock: closing, stock_quantity: quantity }
}

const named = (name: string, size: string) => ({
  original_printed_brand: name.toUpperCase(),
  original_ai_brand: name.toUpperCase(),
  brand_name: name,
  size,
  size_ml: sizeMl(size),
})
