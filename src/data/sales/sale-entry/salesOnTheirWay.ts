import type { App } from '#core/App.ts'
import { isJsonObject, type JsonObject } from '#core/json/JsonFields.ts'
import { parseJson } from '#core/json/parseJson.ts'
import { PENDING_WRITES_BOX } from '#core/session/PuraniAppSafai.ts'
import type { IsoDay } from '#core/time/businessDay.ts'
import { SmartSaleDraftService } from '#data/sales/smart-sale/SmartSaleDraftService.ts'
import { SaleDrafts } from './SaleDrafts.ts'

export const saleOwner = ({ session }: App): string => `${session.getTenantId()}/${session.getUserId()}`

/** Where the checked readings of a day lie until the server has taken or refused them. */
export const appliesKey = ({ owner, shopId, day }: { owner: string; shopId: string; day: IsoDay }): string =>
  ['sale_apply', owner, shopId, day].join('|')

/**
 * This person's new sales of that day, typed or read from photos, of which nobody knows whether they have arrived: as they
 * were sent.
 */
export async function salesOnTheirWay(app: App, shopId: string, day: IsoDay): Promise<readonly JsonObject[]> {
  const typed = await app.get(SaleDrafts).onTheirWay()
  const isOfDay = (body: JsonObject) => body.shop_id === shopId && String(body.record_date).startsWith(day)
  const reviewed = await app.get(SmartSaleDraftService).own(`${shopId}:${day}`)
  const applied = await app.platform.boxes
    .open(PENDING_WRITES_BOX)
    .withPrefix(`${appliesKey({ owner: saleOwner(app), shopId, day })}|`)
    .catch(() => [])
  const attempts = applied.map(([, text]) => objectIn(text)).filter(({ isBooked }) => !isBooked)
  const read = [
    ...reviewed.map(({ review }) => review.snapshot?.sent_payload),
    ...attempts.map(({ payload }) => payload),
  ]
  return [...typed.filter(isOfDay), ...read.map(objectIn)]
}

/** Nothing for what can't be read. */
function objectIn(text: unknown): JsonObject {
  const json = typeof text === 'string' && parseJson(text)
  return isJsonObject(json) ? json : {}
}
