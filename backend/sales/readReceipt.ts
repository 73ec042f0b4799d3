/*
 * Makes up the lines read from a receipt out of goods that the shop really stocks. Each kind of
 * match is paired with one product of a different brand, and the kind's own values then override
 * the plain ones.
 */
import type { Shelves } from '../stock/Shelves.ts'

export interface ReceiptLine {
  readonly id: string
  readonly extracted_text: string
  readonly brand_text: string
  readonly size_text: string
  readonly selling_price: number
  readonly row_number: number
  readonly match_confidence: number
  readonly match_method: string | null
  /**
   * This field and the next two can be written, because the person's confirmation changes them in
   * place.
   */
  matched_product_id: string | null
  quantity: number | null
  is_confirmed: boolean
}

/** What can be said of a line, one kind on each. */
const KINDS: readonly Partial<ReceiptLine>[] = [
  { match_method: 'exact', match_confidence: 99 },
  { match_method: 'fuzzy', match_confidence: 94.9 },
  { match_method: 'fuzzy', match_confidence: 40 },
  { match_method: 'alias', match_confidence: 88 },
  { match_method: null, match_confidence: 0, matched_product_id: null },
  { match_method: 'exact', match_confidence: 97, quantity: null },
  { match_method: 'exact', match_confidence: 100, is_confirmed: true },
  { match_method: 'pattern', match_confidence: 76 },
]

/** A receipt with bottles that the shop has, so that its sale can be approved. */
export function readReceipt(shelves: Shelves, shopId: string): ReceiptLine[] {
  const brands = new Set<string>()
  const goods = shelves.of(shopId).filter(({ product: { brand, mrp }, bottles }) => {
    // The bottles needed are as many as there are kinds, which is 8 and well above the 3 that a
    // line asks for at most. The set lets only the first fitting product of each brand through.
    if (!mrp || bottles < KINDS.length || !brand || brands.has(brand)) return false
    brands.add(brand)
    return true
  })
  return KINDS.flatMap((kind, at) => {
    const product = goods[at]?.product
    // A shop with fewer fitting brands gets fewer lines, and the last kinds are left out.
    if (!product) return []
    // Quantities run 1, 2, 3 and start again. The sixth line is written as 3 in its text, yet its
    // kind sets the quantity to null.
    const [quantity, price] = [(at % 3) + 1, product.mrp!]
    return {
      id: crypto.randomUUID(),
      extracted_text: `${product.brand.toUpperCase()} ${product.size} ${quantity} x ${price}`,
      brand_text: product.brand,
      size_text: product.size,
      quantity,
      selling_price: price,
      row_number: at + 1,
      match_confidence: 0,
      match_method: null,
      matched_product_id: product.id,
      is_confirmed: false,
      ...kind,
    }
  })
}
