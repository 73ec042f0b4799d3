import { chance } from '../demo.ts'
import { USUAL } from './demoGoods.ts'

export const BEER = ['Beer', 'Lager', 'RTD']

interface Register {
  /** "beer" or "non_beer" */
  readonly category: string
  /** In millilitres, "" for all. */
  readonly size: string
  readonly column: string
  /** One text for each page: it decides what the page holds. */
  readonly pages: readonly string[]
}

/** What the server reads from photographed pages of a stock register. */
export function readRegister({ category, size, column, pages }: Register) {
  const goods = USUAL.filter(
    (one) =>
      BEER.includes(one.category) === (category === 'beer') && (!size || Number.parseInt(one.size, 10) === +size),
  )
  const rows = pages.map((page, at) => {
    const next = chance(`${page} ${category} ${size}`)
    const shuffled = goods.map((product) => ({ product, place: next() })).sort((a, b) => a.place - b.place)
    return shuffled.slice(0, 10 + Math.floor(next() * 6)).map(({ product }, row) => {
      const opening = 6 + Math.floor(next() * 90)
      const receipt = next() < 0.3 ? 12 : 0
      const sale = Math.floor(next() * opening)
      // On each page stand a name that nobody can read, and goods that the server finds nowhere.
      const [isUnreadable, isUnknown] = [row === 3, row === 7]
      const name = isUnreadable ? '' : product.name
      return {
        row_number: row + 1,
        page_number: at + 1,
        original_printed_brand: name.toUpperCase(),
        brand_name: name,
        size: product.size,
        size_ml: Number.parseInt(product.size, 10),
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
        master_mrp: product.mrp ?? 0,
        field_confidence: { brand_name: isUnreadable ? 0.2 : 0.95, opening: 0.9 },
      }
    })
  })
  const items = rows.flat()
  return {
    status: 'success',
    message: `${items.length} rows read`,
    session_id: crypto.randomUUID(),
    page_row_counts: rows.map(({ length }) => length),
    items,
    stock_column: column || 'opening',
    filter_context: { category_name: category, size },
  }
}
