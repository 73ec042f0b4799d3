/*
 * Flattens one item read from a page into the row that is submitted. Opening, receipt, sale,
 * closing stock and rate go in twice, plainly and under original_ai_, and the two copies are equal
 * here. Any category but exactly 'beer' becomes English.
 */
import type { JsonObject } from '#core/json/JsonFields.ts'
import type { SmartStockItem } from '#data/stock/stock-setup/SmartStockResult.ts'

/** A row of the register as the desk takes it, before anybody has looked at it. */
export function deskRow(item: SmartStockItem, category: string): JsonObject {
  // The row's quantity is the opening stock, not the item's own quantity: an item with quantity 12
  // and opening 4 goes out with 4.
  const { opening, receipt, sale, total, closingStock, rate } = item
  const brand = item.brandName.trim()
  // The fallbacks step in for null and undefined, so an official name that is an empty string
  // stays empty.
  return {
    product_id: item.productId?.trim() ?? '',
    quantity: opening,
    brand_name: brand,
    size: item.size,
    rate,
    mrp: item.masterMrp,
    opening_stock: opening,
    receipt,
    sale,
    closing_stock: closingStock,
    total,
    official_brand_name: item.officialBrandName ?? item.matchedBrandName ?? brand,
    category_name: category === 'beer' ? 'Beer' : 'English',
    edited_name: '',
    ocr_text: item.originalPrintedBrand ?? brand,
    original_ai_brand: item.originalAiBrand ?? brand,
    was_corrected: false,
    original_product_id: '',
    original_ai_opening: opening,
    original_ai_receipt: receipt,
    original_ai_sale: sale,
    original_ai_closing: closingStock,
    original_ai_rate: rate,
    ...(Object.keys(item.fieldConfidence).length > 0 && { field_confidence: item.fieldConfidence }),
    row_number: item.rowNumber,
    page_number: item.pageNumber,
    verified_via_image: false,
    verified_via_image_front: false,
    verified_via_image_back: false,
    operator_vouched_at_submit: false,
    submitted_by: 'app_background',
  }
}
