/*
 * Asks the server about tips, tip pools and payouts, and turns its JSON answers into typed
 * records. The public members each hand a path, a query or body, a reader and a pair of words to
 * `#get` or `#post`. Both end in `#call`, which puts `/api/tips` in front and leaves the exchange
 * to `serviceCall`. Nothing is kept between calls but the transport, so no call here depends on an
 * earlier one.
 */
import type { App } from '#core/App.ts'
import { JsonFields, listOf, objectOf, type Read } from '#core/json/JsonFields.ts'
import { apiPath } from '#core/server/apiPath.ts'
import type { ServerRequest } from '#core/server/ServerRequest.ts'
import { ServerTransport } from '#core/server/ServerTransport.ts'
import { serviceCall } from '#core/server/serviceCall.ts'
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
   * May be present and undefined, since `getActivePools` and `getPayouts` pass on `{ shopId }`
   * even when they were given no shop.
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
 * Strings, because they go into the query as they are. Whoever spreads this asks for the first 50
 * entries and no more; pools and the summary are asked for without it.
 */
const PAGE = { limit: '50', offset: '0' }

/** The tips of a shop's staff. The server alone computes who gets what. Writes go through a `SureSave`. */
export class TipsService {
  readonly #server: ServerTransport

  constructor(app: App) {
    this.#server = app.get(ServerTransport)
  }

  /** Newest first. */
  getTips = (query: TipsQuery) =>
    this.#get('', { ...asked(query), ...PAGE }, membersOf('tips', readTipEntry), ['fetch tips', 'fetching tips'])

  createTip = ({ shopId, amount, addToPool }: CreateTipRequest) =>
    this.#post('', { shop_id: shopId, amount, add_to_pool: addToPool }, objectOf(readTipEntry), [
      'create tip',
      'creating tip',
    ])

  /**
   * `is_closed` is the text 'false', as query values are strings. The server does the filtering;
   * nothing is sorted out here afterwards.
   */
  getActivePools = (shopId?: string) =>
    this.#get('/pools', { ...asked({ shopId }), is_closed: 'false' }, membersOf('pools', readTipPool), [
      'fetch pools',
      'fetching pools',
    ])

  closePool = (id: string) =>
    this.#post(apiPath`/pools/${id}/close`, {}, objectOf(readTipPool), ['close pool', 'closing pool'])

  getDistributionPreview = (id: string) =>
    this.#get(apiPath`/pools/${id}/distribution-preview`, {}, membersOf('employees', readTipPoolEmployee), [
      'preview distribution',
      'previewing distribution',
    ])

  /**
   * Without a status the spread adds nothing, so the query doesn't narrow by status.
   */
  getPayouts = (shopId?: string, status?: PayoutStatus) =>
    this.#get(
      '/payouts',
      { ...asked({ shopId }), ...(status && { status }), ...PAGE },
      membersOf('payouts', readTipPayout),
      ['fetch payouts', 'fetching payouts'],
    )

  approvePayout = (id: string) =>
    this.#post(apiPath`/payouts/${id}/approve`, {}, objectOf(readTipPayout), ['approve payout', 'approving payout'])

  markPayoutPaid = (id: string) =>
    this.#post(apiPath`/payouts/${id}/pay`, {}, objectOf(readTipPayout), [
      'mark payout as paid',
      'marking payout as paid',
    ])

  /**
   * The reader drops whatever comes back, so a caller learns only whether it worked. The reason
   * sent is the same for every cancellation.
   */
  cancelPayout = (id: string) =>
    this.#post(apiPath`/payouts/${id}/cancel`, { reason: 'User cancelled' }, () => undefined, [
      'cancel payout',
      'cancelling payout',
    ])

  getTipsSummary = (query: TipsQuery) =>
    this.#get('/summary', asked(query), objectOf(readTipsSummary), ['fetch summary', 'fetching summary'])

  #get = <T>(path: string, query: Record<string, string>, read: (json: unknown) => T, what: Words) =>
    this.#call({ method: 'GET', path, query }, read, what)

  #post = <T>(path: string, json: object, read: (json: unknown) => T, what: Words) =>
    this.#call({ method: 'POST', path, json }, read, what)

  /**
   * The pair's order matters: 'fetch tips' becomes "Failed to fetch tips", 'fetching tips' becomes
   * "Error fetching tips: ". An empty path leads to `/api/tips` itself.
   */
  #call = <T>(request: ServerRequest, read: (json: unknown) => T, [refused, broken]: Words) =>
    serviceCall(
      this.#server,
      { ...request, path: `/api/tips${request.path}` },
      { success: [200, 201, 204], read, refused: `Failed to ${refused}`, broken: `Error ${broken}: ` },
    )
}

/** What couldn't be done, and what was being done when it broke. */
type Words = readonly [refused: string, broken: string]

/**
 * Leaves out what wasn't given, an empty shop id included: `{ shopId: 's1' }` becomes `{ shop_id:
 * 's1' }`, with no date keys.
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
