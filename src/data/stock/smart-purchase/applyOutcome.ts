import { isJsonObject, JsonFields } from '#core/json/JsonFields.ts'
import type { ApiResponse } from '#core/server/ApiResponse.ts'
import { failureOf } from '#core/server/failureOf.ts'
import { isRefusal } from '#core/server/isRefusal.ts'
import type { Answered, ServerReply } from '#core/server/ServerRequest.ts'

export type SmartPurchaseApplyResponse = Readonly<ReturnType<typeof readSaved>>
const readSaved = (json: JsonFields) => ({
  purchaseNumber: json.anyText('purchase_number') ?? '',
  itemsCreated: json.anyWhole('items_created') ?? 0,
  /** Products that the shop has only now. */
  autoCreatedCount: json.anyWhole('auto_created_count') ?? 0,
  skippedItems: json.list('skipped_items', readSkipped, 'skip') as readonly SkippedPurchaseItem[],
  skippedCount: json.anyWhole('skipped_count') ?? 0,
})

/** A row that was sent, and isn't booked. */
export type SkippedPurchaseItem = Readonly<ReturnType<typeof readSkipped>>
const readSkipped = (json: JsonFields) => ({
  brandName: json.anyText('brand_name') ?? '',
  /** "no_product", "bad_product_id", "zero_bottles", or words of the server. */
  reason: json.anyText('reason') ?? '',
})

/** A row with warnings that nobody has confirmed. */
export type SmartPurchaseRejectedRow = Readonly<ReturnType<typeof readRejected>>
const readRejected = (json: JsonFields) => ({
  /** Among the rows that were sent, from 1. */
  position: json.anyWhole('position') ?? 0,
  productId: json.anyText('product_id'),
  productName: json.anyText('product_name') ?? '',
  unconfirmedWarnings: json.texts('unconfirmed_warnings') as readonly string[],
  /** Positions, too. */
  duplicatePartnerPositions: json
    .texts('duplicate_partner_positions')
    .map(Number)
    .filter((position) => Number.isInteger(position) && position >= 1) as readonly number[],
  /** In rupees, of one bottle. */
  costPrice: json.anyNumber('cost_price') ?? 0,
  bottles: json.anyWhole('bottles') ?? 0,
  amount: json.anyNumber('amount') ?? 0,
  sizeMl: json.anyWhole('size_ml') ?? 0,
  suggestedFix: json.anyText('suggested_fix') ?? '',
})

/** A product whose bottles aren't booked before its label was photographed. */
export type ImageRequiredProduct = Readonly<ReturnType<typeof readImageRequired>>
const readImageRequired = (json: JsonFields) => ({
  productId: json.anyText('product_id') ?? '',
  name: json.anyText('name') ?? '',
  missingFront: json.value('missing_front') !== false,
  missingBack: json.isTrue('missing_back'),
})

/**
 * chadhChuka: the bill is entered. chadhRaha: it is being entered. numberPehle: another one has its number. dukaanAlag:
 * it was photographed for another shop.
 */
export type KharidInkaarKism = 'chadhChuka' | 'chadhRaha' | 'numberPehle' | 'dukaanAlag' | 'anjaan'

/** The purchase as a whole was refused. */
export interface KharidInkaar {
  readonly kism: KharidInkaarKism
  /** Of the purchase that is there. */
  readonly purchaseNumber?: string | undefined
  readonly purchaseDate?: string | undefined
  /** The server's own words. */
  readonly hint?: string | undefined
}

/**
 * How a booking ended. unknown: it may be booked. unconfirmed: the server says so, but doesn't name the purchase. manual:
 * the server doesn't know the bill, so it can only be entered by hand.
 */
export type ApplyOutcome =
  | { readonly end: 'booked'; readonly saved: SmartPurchaseApplyResponse }
  | { readonly end: 'unknown' }
  | { readonly end: 'unconfirmed' }
  | { readonly end: 'refusal'; readonly inkaar: KharidInkaar }
  | { readonly end: 'photos'; readonly products: readonly ImageRequiredProduct[] }
  | { readonly end: 'rows'; readonly rows: readonly SmartPurchaseRejectedRow[] }
  | { readonly end: 'manual' }
  | { readonly end: 'error'; readonly failure: ApiResponse }

/** Only then has the server looked at the purchase itself. Who is turned away before that learns nothing of an earlier try. */
const ABOUT_THE_PURCHASE = [400, 409, 422]

/** `isRepeat`: an earlier try may be booked. */
export function applyOutcome(reply: ServerReply, isRepeat: boolean): ApplyOutcome {
  if (!reply.answered) return isRepeat || reply.mayHaveArrived ? { end: 'unknown' } : errorOutcome(reply)
  const { status, json } = reply
  if (status === 200 || status === 201) return savedOutcome(json)
  if (!isRefusal(status)) return { end: 'unknown' }
  if (status === 404) return { end: 'manual' }
  const isAboutIt = isJsonObject(json) && ABOUT_THE_PURCHASE.includes(status)
  if (isRepeat && !isAboutIt) return { end: 'unknown' }
  return isAboutIt ? refusedOutcome(reply, new JsonFields(json)) : errorOutcome(reply)
}

const errorOutcome = (reply: ServerReply): ApplyOutcome => ({ end: 'error', failure: failureOf(reply) })

function savedOutcome(json: unknown): ApplyOutcome {
  const id = isJsonObject(json) ? json.purchase_id : undefined
  if (typeof id !== 'string' || !id.trim()) return { end: 'unconfirmed' }
  try {
    return { end: 'booked', saved: readSaved(new JsonFields(json)) }
  } catch {
    // It is booked, whatever else the answer says.
    return {
      end: 'booked',
      saved: readSaved(new JsonFields({ purchase_number: new JsonFields(json).anyText('purchase_number') })),
    }
  }
}

function refusedOutcome(reply: Answered, json: JsonFields): ApplyOutcome {
  const [code, hint] = [json.nonEmptyText('error'), json.nonEmptyText('hint')]
  if (reply.status === 422) {
    const rows = readable(() => json.list('rejected_rows', readRejected, 'skip'))
    return rows.length > 0 ? { end: 'rows', rows } : errorOutcome(reply)
  }
  if (reply.status === 400) {
    const isOfOtherShop = code === 'job_shop_mismatch'
    return isOfOtherShop ? { end: 'refusal', inkaar: { kism: 'dukaanAlag', hint } } : errorOutcome(reply)
  }
  const products =
    code === 'image_required' ? readable(() => json.list('image_required_products', readImageRequired, 'skip')) : []
  if (products.length > 0) return { end: 'photos', products }
  const there = {
    purchaseNumber: json.nonEmptyText('purchase_number'),
    purchaseDate: json.nonEmptyText('purchase_date'),
    hint: hint ?? json.nonEmptyText('message'),
  }
  return { end: 'refusal', inkaar: { kism: kismOf(code, json.nonEmptyText('reason'), there), ...there } }
}

function kismOf(
  code = 'duplicate_receipt',
  reason = 'same_invoice',
  there: Omit<KharidInkaar, 'kism'>,
): KharidInkaarKism {
  if (code !== 'duplicate_receipt') return 'anjaan'
  if (reason === 'same_job') return there.purchaseNumber ? 'chadhChuka' : 'chadhRaha'
  return reason === 'same_invoice' ? 'numberPehle' : 'anjaan'
}

/** What can't be read is still a refusal. */
function readable<T>(read: () => readonly T[]): readonly T[] {
  try {
    return read()
  } catch {
    return []
  }
}
