import type { JsonFields } from '#core/json/JsonFields.ts'

/** The sale of one shop on one day, as the server keeps it. */
export type DailySalesRecord = Readonly<ReturnType<typeof readDailySalesRecord>>

export const readDailySalesRecord = (record: JsonFields) => ({
  id: (record.anyText('id') ?? '').trim(),
  shopId: (record.anyText('shop_id') ?? '').trim(),
  /** "pending", "approved" … */
  status: (record.anyText('status') ?? '').trim().toLowerCase(),
})
