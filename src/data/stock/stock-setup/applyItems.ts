/*
 * Turns a checked row of the register, or goods typed in by hand, into the JSON object that goes
 * out with an opening stock. The count leaves twice, as `quantity` and `opening_stock`, and so
 * does the first price, as `rate` and `mrp`. What was read stays beside what was settled, in the
 * `original_ai_` fields. A field that is undefined drops out when the object is turned into JSON.
 */
import type { JsonObject } from '#core/json/JsonFields.ts'
import type { ManualEntry } from './ManualEntry.ts'
import type { ReviewProduct } from './ReviewProduct.ts'

/** What isn't known is left out. */
const positive = (value: number) => (value > 0 ? value : undefined)

/** One row as the server puts it into the books. */
export function applyItem(row: ReviewProduct, categoryName: string): JsonObject {
  // A row that nobody has counted goes out with 0. `figures.opening` may differ from `quantity`:
  // it goes only into `original_ai_opening`.
  const { item, name, hasOtherName, quantity = 0, officialName, figures, said } = row
  // An empty `front` still counts as verified, because the flags test for undefined and the
  // addresses for text: '' gives `verified_via_image` true and no `verified_image_url`.
  const { front, back, frontCheck, shortcut, backMrp = 0 } = said
  const { first } = row.prices
  return {
    // Under its old id another product would get these bottles.
    product_id: row.isOwn ? row.key : '',
    quantity,
    brand_name: name,
    size: row.size,
    rate: first,
    mrp: first,
    opening_stock: quantity,
    receipt: figures.receipt,
    sale: figures.sale,
    closing_stock: figures.closing,
    total: positive(figures.total),
    official_brand_name: officialName || name,
    category_name: categoryName,
    edited_name: hasOtherName ? name : '',
    ocr_text: shortcut?.trim() || item.brandName,
    original_ai_brand: item.originalAiBrand?.trim() ? item.originalAiBrand : item.brandName,
    was_corrected: row.isEdited,
    original_product_id: row.isRenamed ? row.key : '',
    original_ai_opening: figures.opening,
    original_ai_receipt: figures.receipt,
    original_ai_sale: figures.sale,
    original_ai_closing: figures.closing,
    original_ai_rate: positive(item.rate),
    field_confidence: Object.keys(item.fieldConfidence).length > 0 ? item.fieldConfidence : undefined,
    row_number: positive(item.rowNumber),
    page_number: positive(item.pageNumber),
    verified_via_image: front !== undefined,
    verified_image_url: front || undefined,
    gemini_agreed: frontCheck?.hasAgreed,
    gemini_confidence: positive(frontCheck?.confidence ?? 0),
    verified_via_image_front: front !== undefined,
    verified_via_image_back: back !== undefined,
    front_image_url: front || undefined,
    back_image_url: back || undefined,
    back_image_mrp: positive(backMrp),
    operator_vouched_at_submit: true,
  }
}

/** Goods that the register lacks. */
export function manualItem(entry: ManualEntry, categoryName: string): JsonObject {
  const { quantity, size, said, prices } = entry
  // Trimmed once, since all three name fields must agree.
  const name = entry.name.trim()
  // A variant goes only along with its brand: brandId '' with variantId 'v7' sends neither.
  const brandId = said.picked?.brandId || undefined
  return {
    product_id: '',
    brand_name: name,
    official_brand_name: name,
    edited_name: name,
    category_name: categoryName,
    size,
    quantity,
    mrp: prices.first,
    rate: prices.first,
    was_corrected: true,
    original_product_id: '',
    ocr_text: '',
    opening_stock: quantity,
    receipt: 0,
    sale: 0,
    closing_stock: 0,
    operator_vouched_at_submit: true,
    saas_brand_id: brandId,
    saas_variant_id: (brandId && said.picked?.variantId) || undefined,
  }
}
