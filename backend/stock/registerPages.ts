import { sizeMl } from '#data/stock/stock/bottleSize.ts'
import { chance } from '../demo.ts'
import { USUAL } from './demoGoods.ts'
import { type OddPage, UNSURE } from './ScannedRows.ts'

const BEER = ['Beer', 'Lager', 'RTD']

interface Register {
  /** "beer" or "non_beer" */
  readonly category: string
  /** "180ml", "" for all. */
  readonly size: string
  readonly column: string
  /** One text for each page: it decides what the page holds. */
  readonly pages: readonly string[]
  readonly odd?: readonly (OddPage | '')[]
}

/** The page of a larger set on which two names are unclear, and their rows. */
const UNSURE_PAGE = 2
const UNSURE_ROWS = [1, 5]

/** What the server reads from photographed pages of a stock register. */
export function readRegister({ category, size, column, pages, odd = [] }: Register) {
  const goods = USUAL.filter(
    (one) => BEER.includes(one.category) === (category === 'beer') && (!size || sizeMl(one.size) === sizeMl(size)),
  )
  const rows = pages.map((page, at) => {
    if (odd[at]) return []
    const next = chance(`${page} ${category} ${size}`)
    const shuffled = goods.map((product) => ({ product, place: next() })).sort((a, b) => a.place - b.place)
    return shuffled.slice(0, 10 + Math.floor(next() * 6)).map(({ product }, row) => {
      const opening = 6 + Math.floor(next() * 90)
      const receipt = next() < 0.3 ? 12 : 0
      const sale = Math.floor(next() * opening)
      // On each page stand a name that nobody can read, and goods that the server finds nowhere.
      const [isUnreadable, isUnknown] = [row === 3, row === 7]
      const isUnsure = at === UNSURE_PAGE && UNSURE_ROWS.includes(row)
      const name = isUnreadable ? '' : isUnsure ? product.name.slice(0, -2) : product.name
      return {
        row_number: row + 1,
        page_number: at + 1,
        original_printed_brand: name.toUpperCase(),
        brand_name: name,
        size: product.size,
        size_ml: sizeMl(product.size),
        opening,
        receipt,
        total: opening + receipt,
        sale,
        closing_stock: opening + receipt - sale,
        stock_quantity: opening,
        rate: product.mrp ?? 0,
        ...(isUnreadable || isUnknown
          ? { status: 'not_found', needs_review: true }
          : { product_id: product.id, matched_brand_name: product.brand, status: 'matched', match_confidence: 0.93 }),
        ...(isUnsure && { needs_review: true, review_reason: UNSURE, warnings: [UNSURE] }),
        master_mrp: product.mrp ?? 0,
        field_confidence: { brand_name: isUnreadable ? 0.2 : 0.95, opening: 0.9 },
      }
    })
  })
  const items = rows.flat()
  const other = sizeMl(size) === 180 ? 375 : 180
  return {
    status: 'success',
    message: `${items.length} rows read`,
    session_id: crypto.randomUUID(),
    page_row_counts: rows.map(({ length }) => length),
    items,
    stock_column: column || 'opening',
    size_mismatch_skipped_pages: pages.flatMap((_, at) =>
      odd[at] === 'other_size'
        ? [{ page_number: at + 1, detected_size: `${other}ml`, detected_size_ml: other, skipped_count: 12 }]
        : [],
    ),
    filter_context: { category_name: category, size },
  }
}
