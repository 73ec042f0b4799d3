import { isJsonObject, type JsonFields, listOf } from '#core/json/JsonFields.ts'

/** One person asks another to hand over a shop's cash. */
export type V2NakadMaang = Readonly<ReturnType<typeof readCashRequest>>

const textOf = (fields: JsonFields, ...keys: string[]) => (fields.anyText(...keys) ?? '').trim()

export const readCashRequest = (request: JsonFields) => ({
  id: textOf(request, 'id'),
  requesterId: textOf(request, 'requester_id'),
  /** Who is to hand it over. */
  requestedFromId: textOf(request, 'requested_from_id'),
  requesterName: request.object('requester', personName, 'skip') ?? '',
  requestedFromName: request.object('requested_from', personName, 'skip') ?? '',
  /** In rupees. */
  amount: request.anyNumber('amount') ?? 0,
  /** "pending", "approved", "rejected", "expired" … */
  status: textOf(request, 'status').toLowerCase(),
  reason: textOf(request, 'reason'),
  expiresAt: request.anyDateTime('expires_at'),
  requestDate: request.anyDateTime('request_date', 'created_at'),
  shopId: textOf(request, 'shop_id'),
  shopName: request.object('shop', (shop) => textOf(shop, 'name'), 'skip') ?? '',
})

const personName = (person: JsonFields): string =>
  `${textOf(person, 'first_name')} ${textOf(person, 'last_name')}`.trim() ||
  textOf(person, 'name') ||
  textOf(person, 'username')

/** From an answer's `requests`, or `cash_requests` where there are none. */
export function readCashRequests(json: unknown): V2NakadMaang[] {
  const answer = isJsonObject(json) ? json : {}
  const list = answer.requests ?? answer.cash_requests
  return listOf(readCashRequest, 'skip')(Array.isArray(list) ? list : []).filter(({ id }) => id)
}

/** A request runs out by itself, before the server has said so. */
export const effectiveStatus = ({ status, expiresAt }: V2NakadMaang, now: Date): string =>
  status === 'pending' && expiresAt && expiresAt <= now ? 'expired' : status

/** Those that this user is to answer. */
export const openRequestsFor = (requests: readonly V2NakadMaang[], userId: string, now: Date): V2NakadMaang[] =>
  requests.filter(
    (request) => userId && request.requestedFromId === userId && effectiveStatus(request, now) === 'pending',
  )
