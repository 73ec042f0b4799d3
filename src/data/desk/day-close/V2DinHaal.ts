import { asText } from '#core/json/convert.ts'
import { isJsonObject, JsonFields } from '#core/json/JsonFields.ts'
import type { ApiClient } from '#core/server/ApiClient.ts'
import type { IsoDay } from '#core/time/businessDay.ts'

/** How far a shop's day is on its way to being closed. */
export type V2DinHaal = Readonly<ReturnType<typeof readDinHaal>>

export function readDinHaal(day: JsonFields) {
  // Whoever counts reopenings must not take another kind for none.
  day.number('reopen_count')
  const missing = day.value('missing')
  return {
    status: day.anyText('status') ?? '',
    canClose: day.isTrue('can_close'),
    /** What the day still lacks, by name. */
    missing: (Array.isArray(missing) ? missing : []).flatMap((one) =>
      isJsonObject(one) ? asText(one.name) || [] : [],
    ),
    closedAt: day.anyDateTime('closed_at'),
    closedBy: day.anyText('closed_by_name') ?? '',
  }
}

export const dinHaal = (server: ApiClient, shopId: string, date: IsoDay) =>
  server.get('/api/sales/day-close', {
    query: { shop_id: shopId, date },
    read: (json) => readDinHaal(new JsonFields(isJsonObject(json) ? json : {})),
  })
