import { JsonFields, type JsonObject } from '#core/json/JsonFields.ts'

/** Somebody's work on the rows of one reading, until they are saved. */
export interface StockSetupDraft {
  readonly userId: string
  /** The server still has the rows themselves under it. */
  readonly jobId: string
  readonly shopId: string
  readonly shopName: string
  readonly size: string
  readonly category: string
  /** Only the review reads it. */
  readonly snapshot: JsonObject
  readonly updatedAt: Date
}

/** Where its photos lie on this phone, page by page; '' for one that was thrown away since. */
export const pagesOf = (snapshot: JsonObject): readonly string[] => new JsonFields(snapshot).texts('page_paths')

export const stockDraftKey = ({ userId, jobId }: Pick<StockSetupDraft, 'userId' | 'jobId'>): string =>
  `${userId}:${jobId}`

/** `now` stands in for a time that is missing. */
export const readStockSetupDraft = (json: JsonFields, now: Date): StockSetupDraft => ({
  userId: json.anyText('user_id') ?? '',
  jobId: json.anyText('job_id') ?? '',
  shopId: json.anyText('shop_id') ?? '',
  shopName: json.anyText('shop_name') ?? '',
  size: json.anyText('size') ?? '',
  category: json.anyText('category') ?? '',
  snapshot: json.object('screen_state_snapshot', (fields) => fields.json, 'skip') ?? {},
  updatedAt: json.anyDateTime('updated_at') ?? now,
})

/** As it is written to the disk. */
export const storedStockDraft = (draft: StockSetupDraft): JsonObject => ({
  key: stockDraftKey(draft),
  user_id: draft.userId,
  job_id: draft.jobId,
  shop_name: draft.shopName,
  shop_id: draft.shopId,
  size: draft.size,
  category: draft.category,
  screen_state_snapshot: draft.snapshot,
  updated_at: draft.updatedAt.toISOString(),
})
