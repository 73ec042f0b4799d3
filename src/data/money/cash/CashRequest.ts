import { isJsonObject, type JsonFields, listOf } from '#core/json/JsonFields.ts'
import { type CashPerson, readCashPerson } from './cashPeople.ts'

/** One person asks another to hand over a shop's cash. */
export type CashRequest = Readonly<ReturnType<typeof readCashRequest>>

const textOf = (request: JsonFields, ...keys: string[]) => request.nonEmptyText(...keys) ?? ''

/** Some servers send a person as an object, others as an id and a name beside each other. */
const personOf = (request: JsonFields, key: string, ids: string[], names: string[]): CashPerson => {
  const person = request.object(key, readCashPerson, 'skip')
  return {
    id: textOf(request, ...ids) || person?.id || '',
    name: person?.name || textOf(request, ...names),
    role: person?.role ?? '',
  }
}

const ASKED = ['requested_from_id', 'executive_id', 'requested_from_user_id']

const readCashRequest = (request: JsonFields) => ({
  id: textOf(request, 'id'),
  requester: personOf(request, 'requester', ['requester_id'], ['requester_name']),
  /** The person who is asked for the cash. */
  requestedFrom: personOf(request, 'requested_from', ASKED, ['requested_from_name', 'executive_name']),
  /** In rupees. */
  amount: request.anyNumber('amount') ?? 0,
  /** "pending", "approved", "rejected", "expired" … */
  status: (textOf(request, 'status') || 'pending').toLowerCase(),
  reason: textOf(request, 'reason', 'notes'),
  requestDate: firstDate(request, 'request_date', 'collected_at', 'created_at'),
  createdAt: firstDate(request, 'created_at'),
  expiresAt: firstDate(request, 'expires_at', 'deadline_at'),
  approvedAt: firstDate(request, 'approved_at'),
  approvedById: textOf(request, 'approved_by_id', 'approved_by'),
  rejectedAt: firstDate(request, 'rejected_at'),
  rejectReason: textOf(request, 'reject_reason'),
  shopId: textOf(request, 'shop_id'),
  shopName: request.object('shop', (shop) => textOf(shop, 'name'), 'skip') ?? textOf(request, 'shop_name'),
})

/** The first of these dates that can be read. */
function firstDate(request: JsonFields, ...keys: string[]): Date | undefined {
  for (const key of keys) {
    const date = request.anyDateTime(key)
    if (date) return date
  }
  return undefined
}

/** The requests of an answer, under whichever key the server has put them. Entries that can't be read are left out. */
export function readCashRequests(json: unknown): CashRequest[] {
  const answer = isJsonObject(json) ? json : {}
  const list = answer.requests ?? answer.cash_requests ?? answer.collections
  // Without an amount it would ask somebody to accept ₹0.
  const read = listOf((one) => (one.anyNumber('amount') === undefined ? [] : readCashRequest(one)), 'skip')
  return read(Array.isArray(list) ? list : [])
    .flat()
    .filter(({ id }) => id)
}

/** A request expires at its time, even if the server still calls it pending. */
export const effectiveStatus = ({ status, expiresAt }: CashRequest, now: Date): string =>
  status === 'pending' && expiresAt && expiresAt <= now ? 'expired' : status

/** The requests that this user still has to answer. */
export const openRequestsFor = (requests: readonly CashRequest[], userId: string, now: Date): CashRequest[] =>
  requests.filter(
    (request) => userId && request.requestedFrom.id === userId && effectiveStatus(request, now) === 'pending',
  )

/** "1:05", and "75:00" for more than an hour. undefined once the request has expired, and if it never does. */
export function timeLeft({ expiresAt }: { readonly expiresAt?: Date | undefined }, now: Date): string | undefined {
  const seconds = expiresAt ? Math.floor((expiresAt.getTime() - now.getTime()) / 1000) : -1
  if (!expiresAt || expiresAt <= now) return undefined
  return `${Math.floor(seconds / 60)}:${String(seconds % 60).padStart(2, '0')}`
}
