/*
 * Builds the JSON text that `finalize` posts for a reviewed reading. `soldRows` is called once,
 * and its rows give both the items and the total, so the two can't drift apart. Beside the booked
 * figures, a row that was read carries what the reading had said. The items' hash and the key lie
 * within the text, so whoever sends it must keep the string and not build it anew.
 */
import { sha256 } from '#core/ids/sha256.ts'
import type { JsonObject } from '#core/json/JsonFields.ts'
import { sumRupees } from '#core/money/rupees.ts'
import type { BookingDay } from '#core/pending/FormDay.ts'
import { isGuessed } from './rowRules.ts'
import type { SmartSaleResult } from './SmartSaleResult.ts'
import { expensesOf, paidOf, type SaleMoney } from './saleMoney.ts'
import { type ReviewedRows, type SoldRow, soldRows, totalOf } from './soldRows.ts'

interface SaleToBook {
  readonly review: ReviewedRows
  readonly payment: SaleMoney
  readonly result: SmartSaleResult
  readonly shop: { readonly id: string; readonly name: string }
  readonly day: BookingDay
  /** The same for every try. */
  readonly key: string
}

/** From here on the shop's price isn't just a rounded form of the one that was read. */
const OTHER_PRICE = 0.5

/** The booking as it is sent. This very text is kept until the server has answered: its hash and its key belong to it. */
export async function finalSale({ review, payment, result, shop, day, key }: SaleToBook): Promise<string> {
  const sold = soldRows(review)
  const items = sold.map((row) => itemOf(review, row))
  // The expenses go out twice, by themselves and within the cash: 800 in cash with 200 spent gives
  // a `cash_amount` of 1000.
  const [total, expenses] = [totalOf(sold), expensesOf(payment)]
  return JSON.stringify({
    shop_id: shop.id,
    shop_name: shop.name,
    date: day,
    items,
    total_amount: total,
    gross_amount: total,
    total_expense_amount: expenses,
    net_amount: paidOf(payment),
    // What was spent came out of the till: the server expects all that customers have paid in cash.
    cash_amount: sumRupees([payment.cash, expenses]),
    card_amount: payment.card,
    upi_amount: payment.upi,
    credit_amount: payment.credit,
    expenses: payment.expenses,
    notes: payment.notes.trim(),
    smart_sale_id: result.saleRecordId ?? null,
    size: review.size || null,
    image_urls: result.imageUrls,
    idempotency_key: key,
    client_payload_hash: await sha256(JSON.stringify(items)),
    original_rescue_product_ids: review.rows.filter(isGuessed).flatMap(({ productId }) => productId ?? []),
  })
}

function itemOf(review: ReviewedRows, sold: SoldRow): JsonObject {
  const { edits } = review
  const confirmed = edits.confirmedWarnings(sold.rowId)
  const warnings = confirmed.length > 0 && { user_confirmed_warnings: confirmed }
  // A row without `at` is looked up by its id in `edits.added` and goes out as it stands there: it
  // has no reading to be compared with.
  if (sold.at === undefined) {
    return { ...edits.added.find(({ client_row_id }) => client_row_id === sold.rowId), ...warnings }
  }
  const { at, quantity, rate, amount } = sold
  // `at` is the row's place in `review.rows` and also the key of the edits, so taking out or
  // moving a row there would hang them on another one.
  const row = review.rows[at]!
  const picked = edits.products.get(at)
  const hasOwnPrice = edits.prices.has(at) || Boolean(picked?.price)
  // A row read at 120 and sold at 120.4 goes without `mrp`, at 120.5 with it. A price of the row's
  // own brings it along, however small the difference.
  const isOtherPrice = hasOwnPrice || Math.abs(row.rate - rate) >= OTHER_PRICE
  // A shop price that differs isn't a correction by itself, while a picked product is, even with
  // the same quantity and rate.
  const isOther = quantity !== row.quantity || edits.prices.has(at) || edits.rescued.has(at) || picked !== undefined
  return {
    product_id: sold.productId ?? null,
    brand_name: sold.brandName,
    size: picked?.size ?? row.size ?? (review.size || null),
    category: row.category,
    quantity,
    rate,
    ...(isOtherPrice && { mrp: rate }),
    amount,
    leakage: edits.leakage.get(at) ?? 0,
    opening_stock: sold.opening,
    receipt: sold.receipt,
    total_stock: sold.total,
    closing_stock: sold.closing,
    ocr_text: row.ocrText ?? '',
    original_ai_brand: row.originalAiBrand ?? row.brandName,
    original_product_id: (picked ? row.productId : row.originalProductId) ?? '',
    was_corrected: row.wasCorrected || isOther,
    original_ai_quantity: row.quantity,
    ...(row.openingStock !== undefined && { original_ai_opening: row.openingStock }),
    original_ai_receipt: row.receipt,
    ...(row.closingStock !== undefined && { original_ai_closing: row.closingStock }),
    original_ai_rate: row.rate,
    original_ai_amount: row.amount,
    source: row.source ?? 'main',
    client_row_id: sold.rowId,
    ...(row.pageNumber !== undefined && { page_number: row.pageNumber }),
    ...(row.rowNumber !== undefined && { row_number: row.rowNumber }),
    ...warnings,
  }
}
