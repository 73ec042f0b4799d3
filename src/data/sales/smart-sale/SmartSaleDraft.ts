import { isJsonObject, JsonFields, type JsonObject } from '#core/json/JsonFields.ts'
import { keptEntryId } from '#core/pending/EntryId.ts'
import { type BookingDay, readBookingDay } from '#core/pending/FormDay.ts'
import { type KeptEntry, readKeptEntry } from '#core/pending/KeptEntry.ts'
import { phoneToday } from '#core/time/businessDay.ts'
import { localMidnight } from '#core/time/wireTime.ts'
import { sizeKey } from '#data/stock/stock/bottleSize.ts'
import type { ReadSaleRequest } from './readSaleBooking.ts'
import type { SaleCategory } from './SmartSaleService.ts'

/** What the user has said about the rows, and how the sale was paid. */
export interface SaleReview {
  /** 0: the rows, 1: the payment, 2: the last look. */
  readonly step: number
  /** In rupees. */
  readonly cash: number
  readonly card: number
  readonly upi: number
  readonly credit: number
  readonly expenses: readonly JsonObject[]
  readonly notes: string
  /** Bottles, by the row's place in the result. */
  readonly quantities: Readonly<Record<string, number>>
  /** Whatever else the review needs to go on. Only the review reads it. */
  readonly snapshot: JsonObject | undefined
}

export const NO_REVIEW: SaleReview = {
  step: 0,
  cash: 0,
  card: 0,
  upi: 0,
  credit: 0,
  expenses: [],
  notes: '',
  quantities: {},
  snapshot: undefined,
}

/** From which photos the rows were read, and under which size. */
export interface ReadFrom {
  readonly photos: string
  readonly size: string | undefined
}

/** One sale that isn't booked yet, as it lies on the phone. */
export interface SmartSaleDraft {
  readonly key: string
  readonly userId: string
  readonly shopId: string
  readonly shopName: string
  readonly day: BookingDay
  readonly category: SaleCategory
  readonly size: string | undefined
  /** As the server has sent it. */
  readonly resultJson: JsonObject | undefined
  readonly readFrom: ReadFrom | undefined
  readonly review: SaleReview
  readonly photoPaths: readonly string[]
  /** Places of photos that were kept although they are hard to read. */
  readonly keptAnyway: readonly number[]
  readonly savedAt: Date
  /** Its user has called it the same as what is there: it waits for a day among the saved drafts, and is no day's next sale. */
  readonly isAside?: boolean
}

/** "750 ML" and "750ml" are the same bottles. Empty for no size. */
export const draftSize = (size = ''): string => sizeKey(size).replace(/[^a-z0-9]+/g, '_')

export type SaleSelection = Pick<SmartSaleDraft, 'shopId' | 'day' | 'category' | 'size'>

/** Without the category, the beer of a day would replace its spirits. */
export function draftKey(userId: string, { shopId, day, category, size }: SaleSelection): string {
  const bottles = draftSize(size)
  return `${userId}:${shopId}:${day}:${category}${bottles && `:${bottles}`}`
}

/** Rows, or something that was said of the sale. */
export const hasContent = ({ resultJson, review }: Pick<SmartSaleDraft, 'resultJson' | 'review'>): boolean =>
  resultJson !== undefined ||
  [review.cash, review.card, review.upi, review.credit].some((amount) => amount > 0) ||
  Object.keys(review.quantities).length > 0 ||
  review.expenses.length > 0 ||
  review.notes !== ''

/** Nobody knows yet whether this sale is booked: its draft neither expires nor makes room for another reading. */
export const isUnconfirmed = ({ snapshot }: SaleReview): boolean => Boolean(snapshot?.entry ?? snapshot?.sent_payload)

export type SentReadSale = KeptEntry<ReadSaleRequest, readonly string[]>

/** What has left of it, and may still arrive. */
export function sentIn({ snapshot }: SaleReview, { day, savedAt }: Pick<SmartSaleDraft, 'day' | 'savedAt'>) {
  const json = new JsonFields(snapshot ?? {})
  const sent = json.object('entry', (entry) => readKeptEntry<ReadSaleRequest, readonly string[]>(entry))
  // Versions before kept the text alone. Can be deleted in 2028.
  const payload = json.anyText('sent_payload')
  if (sent || !payload) return sent
  const about = { typed: {}, day: { chosen: day } }
  const one = { ...about, request: { payload, day }, before: undefined, since: savedAt }
  const id = keptEntryId(json.anyText('idempotency_key') ?? savedAt.toISOString())
  return { ...about, id, tries: [one], isInDoubt: true, savedAt } satisfies SentReadSale
}

/** `now` stands in for times that are missing. */
export const readSmartSaleDraft = (json: JsonFields, now: Date): SmartSaleDraft => {
  const size = json.anyText('size')?.trim() || undefined
  const [resultJson, snapshot, photos] = [json.value('result_json'), json.value('screen_state_snapshot'), 'read_photos']
  const result = isJsonObject(resultJson) && Object.keys(resultJson).length > 0 ? resultJson : undefined
  return {
    key: json.anyText('key') ?? '',
    userId: json.anyText('user_id') ?? '',
    shopId: json.anyText('shop_id') ?? '',
    shopName: json.anyText('shop_name') ?? '',
    day: readBookingDay(json.anyText('sale_date')?.slice(0, 10)) ?? readBookingDay(phoneToday(now))!,
    category: json.anyText('category') === 'beer' ? 'beer' : 'non_beer',
    size,
    resultJson: result,
    readFrom: result && {
      photos: json.anyText(photos) ?? '',
      size: json.value(photos) === undefined ? size : json.anyText('read_size') || undefined,
    },
    review: {
      step: json.anyWhole('current_step') ?? 0,
      cash: paidIn(json, 'cash_amount'),
      card: paidIn(json, 'card_amount'),
      upi: paidIn(json, 'upi_amount'),
      credit: paidIn(json, 'credit_amount'),
      expenses: json.list('expenses', (expense) => expense.json),
      notes: json.anyText('notes') ?? '',
      quantities:
        json.object('edited_quantities', (rows) =>
          Object.fromEntries(
            Object.keys(rows.json).flatMap((row) => {
              const quantity = rows.anyWhole(row)
              return quantity === undefined ? [] : [[row, quantity]]
            }),
          ),
        ) ?? {},
      snapshot: isJsonObject(snapshot) ? snapshot : undefined,
    },
    photoPaths: json.texts('image_paths'),
    keptAnyway: json.value('kept_anyway') === undefined ? [] : json.texts('kept_anyway').map(Number),
    savedAt: json.anyDateTime('updated_at') ?? now,
    isAside: json.isTrue('is_aside'),
  }
}

/** What was typed there and is no amount lies on the disk as null. As 0 it would pass for paid in another way. */
const paidIn = (json: JsonFields, key: string): number =>
  json.json[key] === null ? Number.NaN : (json.anyNumber(key) ?? 0)

/** As it is written to the disk. */
export const storedForm = (draft: SmartSaleDraft): JsonObject => ({
  key: draft.key,
  user_id: draft.userId,
  shop_id: draft.shopId,
  shop_name: draft.shopName,
  sale_date: localMidnight(draft.day),
  category: draft.category,
  size: draft.size ?? null,
  result_json: draft.resultJson ?? null,
  current_step: draft.review.step,
  cash_amount: draft.review.cash,
  card_amount: draft.review.card,
  upi_amount: draft.review.upi,
  credit_amount: draft.review.credit,
  edited_quantities: draft.review.quantities,
  expenses: draft.review.expenses,
  notes: draft.review.notes,
  created_at: draft.savedAt.toISOString(),
  updated_at: draft.savedAt.toISOString(),
  image_paths: draft.photoPaths,
  status: draft.resultJson ? 'ready' : 'draft',
  ...(draft.review.snapshot && { screen_state_snapshot: draft.review.snapshot }),
  snapshot_version: draft.review.snapshot ? 2 : 1,
  kept_anyway: draft.keptAnyway,
  ...(draft.isAside && { is_aside: true }),
  ...(draft.readFrom && { read_photos: draft.readFrom.photos, read_size: draft.readFrom.size ?? '' }),
})
