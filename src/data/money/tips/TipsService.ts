/*
 * Turns questions and orders about tips, pools and payouts into requests under `/api/tips`, and
 * the answers into typed records. A public method chooses the path, the query or body, and the
 * reader; `#get` and `#post` add the HTTP method, and `#call` sets the common prefix and hands
 * over to `serviceCall`. Lists are read through `membersOf`, single records through `objectOf`.
 * Nothing is remembered between calls, so whoever repeats a write has to bring the same `EntryId`
 * again.
 */
import { InApp } from '#core/InApp.ts'
import { JsonFields, listOf, objectOf, type Read } from '#core/json/JsonFields.ts'
import type { EntryId } from '#core/pending/EntryId.ts'
import { apiPath } from '#core/server/apiPath.ts'
import type { ServerRequest } from '#core/server/ServerRequest.ts'
import { ServerTransport } from '#core/server/ServerTransport.ts'
import { serviceCall } from '#core/server/serviceCall.ts'
import { withRequestId } from '#core/server/withRequestId.ts'
import { shopTime } from '#core/time/shopTime.ts'
import {
  type PayoutStatus,
  readTipEntry,
  readTipPayout,
  readTipPool,
  readTipPoolEmployee,
  readTipsSummary,
} from './tipRecords.ts'

export interface TipsQuery {
  /**
   * May be undefined outright, as `TipsState` passes it when it stands for no single shop. `asked`
   * then leaves the filter out.
   */
  readonly shopId?: string | undefined
  readonly from?: Date
  readonly to?: Date
}

export interface CreateTipRequest {
  readonly shopId: string
  /** In rupees. */
  readonly amount: number
  readonly addToPool: boolean
}

/**
 * Strings, because a query holds nothing else. A list asked with this ends at 50 rows; no further
 * page is fetched here.
 */
const PAGE = { limit: '50', offset: '0' }

/** The tips of a shop's staff. The server alone computes who gets what. Writes go through a `SureSave`. */
export class TipsService extends InApp {
  readonly #server = this.app.get(ServerTransport)

  /** Newest first. */
  getTips = (query: TipsQuery) => this.#get('', { ...asked(query), ...PAGE }, membersOf('tips', readTipEntry))

  createTip = ({ shopId, amount, addToPool }: CreateTipRequest, id: EntryId) =>
    this.#post('', objectOf(readTipEntry), withRequestId({ shop_id: shopId, amount, add_to_pool: addToPool }, id))

  /**
   * Without a shop the query is just `is_closed=false`.
   */
  getActivePools = (shopId?: string) =>
    this.#get('/pools', { ...asked({ shopId }), is_closed: 'false' }, membersOf('pools', readTipPool))

  closePool = (pool: string, id: EntryId) =>
    this.#post(apiPath`/pools/${pool}/close`, objectOf(readTipPool), withRequestId({}, id))

  getDistributionPreview = (id: string) =>
    this.#get(apiPath`/pools/${id}/distribution-preview`, {}, membersOf('employees', readTipPoolEmployee))

  getPayouts = (shopId?: string, status?: PayoutStatus) =>
    this.#get(
      '/payouts',
      { ...asked({ shopId }), ...(status && { status }), ...PAGE },
      membersOf('payouts', readTipPayout),
    )

  approvePayout = (payout: string, id: EntryId) =>
    this.#post(apiPath`/payouts/${payout}/approve`, objectOf(readTipPayout), withRequestId({}, id))
  markPayoutPaid = (payout: string, id: EntryId) =>
    this.#post(apiPath`/payouts/${payout}/pay`, objectOf(readTipPayout), withRequestId({}, id))
  /**
   * The reader drops the body, so success brings no payout record. Whoever needs the new status
   * has to load the payouts again.
   */
  cancelPayout = (payout: string, id: EntryId) =>
    this.#post(apiPath`/payouts/${payout}/cancel`, () => undefined, withRequestId({ reason: 'User cancelled' }, id))

  getTipsSummary = (query: TipsQuery) => this.#get('/summary', asked(query), objectOf(readTipsSummary))

  #get = <T>(path: string, query: Record<string, string>, read: (json: unknown) => T) =>
    this.#call({ method: 'GET', path, query }, read)

  #post = <T>(path: string, read: (json: unknown) => T, json: object) =>
    this.#call({ method: 'POST', path, json }, read)

  /**
   * An empty path gives `/api/tips` itself, and `/pools` gives `/api/tips/pools`.
   */
  #call = <T>(request: ServerRequest, read: (json: unknown) => T) =>
    serviceCall(this.#server, { ...request, path: `/api/tips${request.path}` }, { success: [200, 201, 204], read })
}

/**
 * Spreading undefined or an empty string adds no key, so a filter that isn't set is left out of
 * the query instead of going as the word "undefined".
 */
const asked = ({ shopId, from, to }: TipsQuery): Record<string, string> => ({
  ...(shopId && { shop_id: shopId }),
  ...(from && { start_date: shopTime(from) }),
  ...(to && { end_date: shopTime(to) }),
})

/** The bare list, or the object in which it stands. */
const membersOf =
  <T>(key: string, read: Read<T>) =>
  (json: unknown): T[] =>
    Array.isArray(json) ? listOf(read)(json) : new JsonFields(json).list(key, read)
