import type { JsonObject } from '#core/json/JsonFields.ts'
import { toPaise } from '#core/money/rupees.ts'
import type { BookingDay } from '#core/pending/FormDay.ts'
import { daysBetween } from '#core/time/businessDay.ts'
import { type ParchaFile, placesOfKept } from './ParchaFile.ts'
import { printedDay } from './printedDay.ts'
import { billOrGatePassName, isNewToShop, isPriceSaid, rowValues } from './rowValues.ts'
import type { PurchaseReviewData } from './SmartPurchaseDraft.ts'
import type { SmartPurchaseItem } from './SmartPurchaseItem.ts'
import type { SmartPurchaseResult } from './SmartPurchaseResult.ts'
import { writtenForm } from './writtenForm.ts'

/** A bill as it stands after the check. */
export interface CheckedPurchase {
  readonly jobId: string | undefined
  readonly shopId: string
  /** Which was chosen when it was photographed. */
  readonly day: BookingDay
  readonly result: SmartPurchaseResult | undefined
  /** Goods that the user has added to the bill's rows. */
  readonly added: readonly SmartPurchaseItem[]
  readonly review: PurchaseReviewData
  readonly bills: readonly ParchaFile[]
  readonly gatePasses: readonly ParchaFile[]
}

/** Only such rows are sent. A product that the shop lacks is made by the server, when it knows from what. */
export function isEligible(row: SmartPurchaseItem): boolean {
  const { quantity = 0, resolvedProductId } = rowValues(row)
  if (row.userSkipped || quantity <= 0) return false
  return Boolean(resolvedProductId) || (row.onboardingPayload !== undefined && isNewToShop(row))
}

/** In the order in which they are sent. */
export const eligibleRows = ({ result, added }: Pick<CheckedPurchase, 'result' | 'added'>) =>
  [...(result?.items ?? []), ...added].filter(isEligible)

export const invoiceNumberOf = ({ review, result }: Pick<CheckedPurchase, 'review' | 'result'>): string | undefined =>
  review.billNumber || result?.invoiceNumber

/** Without one nobody is owed anything. */
export const vendorIdOf = ({ review, result }: Pick<CheckedPurchase, 'review' | 'result'>): string | undefined =>
  review.vendorId || result?.matchedVendorId || undefined

/** As the firm calls him, else as the bill does. */
export const vendorNameOf = ({ review, result }: Pick<CheckedPurchase, 'review' | 'result'>): string | undefined =>
  review.vendorName || result?.matchedVendorName || result?.detectedVendor?.name

/** What the server gets. The same bill gives the same: it is recognised by its job. */
export function applyRequest(purchase: CheckedPurchase): JsonObject {
  const { jobId, shopId, day, result, review, bills, gatePasses } = purchase
  return {
    ...filled({ job_id: jobId }),
    shop_id: shopId,
    ...filled({
      vendor_id: vendorIdOf(purchase),
      invoice_number: invoiceNumberOf(purchase),
      // Else it would be booked on the day on which it is sent, and its page has promised another one.
      invoice_date: isBillsDay(result?.invoiceDate, day) ? result?.invoiceDate : day,
    }),
    items: eligibleRows(purchase).map(applyItem),
    ...filled({
      receipt_images: result?.imageUrls,
      total_amount: result?.totalAmount,
      tax_amount: result?.taxAmount,
      user_confirmed_reconciliations: review.confirmedReconciliations,
      quality_override_indices_bills: placesOfKept(bills),
      quality_override_indices_gate_passes: placesOfKept(gatePasses),
    }),
  }
}

const HALF_A_YEAR = 183

/** Of a year that was misread, the purchase would stand in no list that anybody opens. */
function isBillsDay(printed: string | undefined, chosen: BookingDay): boolean {
  const day = printedDay(printed)
  return day !== undefined && Math.abs(daysBetween(day, chosen)) < HALF_A_YEAR
}

function applyItem(row: SmartPurchaseItem): JsonObject {
  const { quantity = 0, worth, cameFree, costPerBottle, dutyPerBottle, resolvedProductId } = rowValues(row)
  // No more than came on the bill, whose quantity may have been corrected since: the shelf would lose bottles by a purchase.
  const leakage = Math.min(row.userLeakageQty, quantity)
  const short = Math.min(row.userShortReceivedQty, quantity - leakage)
  return {
    product_id: resolvedProductId ?? '',
    brand_name: billOrGatePassName(row),
    size_text: row.size,
    size_ml: row.sizeMl,
    cases: row.quantityUnit === 'cases' ? row.quantityRaw : 0,
    bottles: quantity,
    quantity_unit: row.quantityUnit,
    bottles_per_case: row.bottlesPerCase,
    cost_price: costPerBottle,
    // Of an added row it is reckoned, and may end in noise.
    amount: toPaise(worth) / 100,
    ...filled({
      batch_number: row.batchNumber,
      duty_fee: toPaise(dutyPerBottle) / 100,
      ocr_text: row.ocrText,
      original_ai_brand: row.brandName,
      original_ai_rate: row.ratePerBottle,
      original_ai_qty: row.quantityBottles,
      original_product_id: row.productId,
      was_corrected: wasCorrected(row),
      // Else the server asks for each such row whether it is meant.
      user_confirmed_warnings: [...new Set([...row.confirmedWarnings, ...(cameFree ? ['zero_cost'] : [])])],
      leakage_qty: leakage,
      short_received_qty: short,
      shortage_reason: row.userShortageReason,
      shortage_note: row.userShortageNote,
    }),
    ...(!resolvedProductId &&
      row.onboardingPayload && {
        ...filled({ onboarding_tier: row.onboardingTier }),
        onboarding_payload: writtenForm(row.onboardingPayload),
      }),
  }
}

const wasCorrected = (row: SmartPurchaseItem): boolean =>
  row.userQuantity !== undefined ||
  isPriceSaid(row) ||
  row.userAddedProductId !== undefined ||
  row.userSelectedIndex >= 0 ||
  row.promotedGatePassBrand ||
  row.confirmedWarnings.has('variant_mismatch')

/** Without what says nothing: empty texts and lists, `false`, and amounts that aren't above 0. */
const filled = (fields: JsonObject): JsonObject =>
  Object.fromEntries(
    Object.entries(fields).filter(([, value]) => {
      if (typeof value === 'number') return value > 0
      return Array.isArray(value) ? value.length > 0 : Boolean(value)
    }),
  )
