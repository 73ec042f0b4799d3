import type { JsonObject } from '#core/json/JsonFields.ts'
import { typedCount } from '#core/text/typedCount.ts'
import { sizeInName, usualSizeAtEnd } from '#data/stock/stock/bottleSize.ts'
import type { ManualEntry } from './ManualEntry.ts'
import type { ReviewProduct } from './ReviewProduct.ts'

/** For what the rows were read. */
interface ItemsOf {
  readonly categoryName: string
  /** '' for all. */
  readonly size: string
}

/** What isn't known is left out. */
const positive = (value: number) => (value > 0 ? value : undefined)

/** Whoever renames a row may mean another bottle of the brand. `size`: for which the rows were read. */
export const sizeOf = ({ name, hasOtherName, size: own }: ReviewProduct, size: string): string =>
  (hasOtherName && (sizeInName(name) || usualSizeAtEnd(name))) || own || sizeInName(name) || size

/** One row as the server puts it into the books. */
export function applyItem(row: ReviewProduct, { categoryName, size }: ItemsOf): JsonObject {
  const { item, name, hasOtherName, quantity = 0, officialName, front, back, frontCheck, figures } = row
  // What was read fills in a price that the shop lacks. One that was put right goes by itself.
  const isPriced = row.isOwn && (row.isPriced || row.mrp !== row.readMrp)
  return {
    // Under its old id another product would get these bottles.
    product_id: row.isOwn ? row.key : '',
    quantity,
    brand_name: name,
    size: sizeOf(row, size),
    // The shop's own price would set back a newer one of a colleague.
    rate: isPriced ? undefined : positive(row.rate),
    mrp: isPriced ? undefined : positive(row.mrp),
    opening_stock: quantity,
    receipt: figures.receipt,
    sale: figures.sale,
    closing_stock: figures.closing,
    total: positive(figures.total),
    official_brand_name: hasOtherName ? name : officialName || name,
    category_name: categoryName,
    edited_name: hasOtherName ? name : '',
    ocr_text: row.shortcut.trim() || item.brandName,
    original_ai_brand: item.originalAiBrand?.trim() ? item.originalAiBrand : item.brandName,
    was_corrected: row.isEdited,
    original_product_id: row.firstKey ?? '',
    original_ai_opening: figures.opening,
    original_ai_receipt: figures.receipt,
    original_ai_sale: figures.sale,
    original_ai_closing: figures.closing,
    original_ai_rate: positive(item.rate),
    field_confidence: Object.keys(item.fieldConfidence).length > 0 ? item.fieldConfidence : undefined,
    row_number: positive(item.rowNumber),
    page_number: positive(item.pageNumber),
    verified_via_image: front.isVerified,
    verified_image_url: front.url || undefined,
    gemini_agreed: frontCheck?.hasAgreed,
    gemini_confidence: positive(frontCheck?.confidence ?? 0),
    verified_via_image_front: front.isVerified,
    verified_via_image_back: back.isVerified,
    front_image_url: front.url || undefined,
    back_image_url: back.url || undefined,
    back_image_mrp: positive(row.backMrp),
    operator_vouched_at_submit: true,
  }
}

/** Goods that the register lacks. */
export function manualItem(entry: ManualEntry, of: ItemsOf): JsonObject {
  const { bottles, price, picked } = entry
  const name = entry.name.trim()
  const mrp = positive(typedCount(price) ?? 0)
  return {
    product_id: '',
    brand_name: name,
    official_brand_name: name,
    edited_name: name,
    category_name: of.categoryName,
    size: entry.sizeOf(of.size),
    quantity: bottles,
    mrp,
    rate: mrp,
    was_corrected: true,
    original_product_id: '',
    ocr_text: '',
    opening_stock: bottles,
    receipt: 0,
    sale: 0,
    closing_stock: 0,
    operator_vouched_at_submit: true,
    saas_brand_id: picked?.brandId,
    saas_variant_id: picked?.variantId || undefined,
  }
}
