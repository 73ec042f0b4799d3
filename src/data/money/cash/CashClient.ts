import { InApp } from '#core/InApp.ts'
import { type JsonFields, objectOf, type Read } from '#core/json/JsonFields.ts'
import type { EntryId } from '#core/pending/EntryId.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import { apiPath } from '#core/server/apiPath.ts'
import { withRequestId } from '#core/server/withRequestId.ts'
import { readCashCollection } from './CashCollection.ts'
import { type CashHolding, readCashHolding } from './CashHolding.ts'
import { readCashRequests } from './CashRequest.ts'
import { readCashTransaction } from './CashTransaction.ts'
import { pendingRequests } from './pendingRequests.ts'
import { readTeamCashBalance } from './TeamCashBalance.ts'
import { readTenantUser } from './TenantUser.ts'

const CASH = '/api/finance/cash'

/** One entry that can't be read makes the whole list fail: nobody would notice the gap in a ledger. */
const membersOf = <T>(key: string, read: Read<T>) => objectOf((answer: JsonFields) => answer.list(key, read))

export interface NewCashRequest {
  readonly requestedFromId: string
  /** In rupees. */
  readonly amount: number
  readonly reason?: string | undefined
  readonly shopId?: string | undefined
}

export interface NewBalance {
  /** In rupees. */
  readonly newBalance: number
  readonly reason: string
  readonly notes?: string | undefined
}

/**
 * What the server can be asked about cash, and told. Nothing of it waits in a queue: what moves money goes through a
 * `SureSave`, and decisions through `cashDecision`.
 */
export class CashClient extends InApp {
  private readonly server = this.app.get(ApiClient)

  /** Requests that nobody has answered yet, made by the user or addressed to him. */
  getPendingRequests = (shopId?: string) => pendingRequests(this.server, shopId)

  /** The newest requests that the user has made ("sent"), or that are addressed to him ("received"). */
  getRequests = (filter: 'sent' | 'received', status?: string) =>
    this.server.get(`${CASH}/requests`, {
      query: { ...(status && { status }), filter, limit: '50' },
      read: readCashRequests,
    })

  createRequest = ({ requestedFromId, amount, reason, shopId }: NewCashRequest, id: EntryId) =>
    this.server.post(`${CASH}/request`, {
      body: withRequestId(
        {
          requested_from_id: requestedFromId,
          amount,
          ...(reason && { reason }),
          ...(shopId && { shop_id: shopId }),
        },
        id,
      ),
    })

  approveRequest = (request: string, id: EntryId) =>
    this.server.post(apiPath`/api/finance/cash/requests/${request}/approve`, { body: withRequestId({}, id) })

  /** Some servers read the reason from `reason`, others from `reject_reason`. */
  rejectRequest = (request: string, reason: string, id: EntryId) =>
    this.server.post(apiPath`/api/finance/cash/requests/${request}/reject`, {
      body: withRequestId({ reason, reject_reason: reason }, id),
    })

  /** Cash that was handed over in this shop, and isn't accepted yet. */
  getCollections = (shopId: string) =>
    this.server.get(`${CASH}/collections/pending`, {
      ...ofShop(shopId),
      read: membersOf('collections', readCashCollection),
    })

  approveCollection = (collection: string, id: EntryId) =>
    this.server.post(apiPath`/api/finance/cash/collections/${collection}/approve`, { body: withRequestId({}, id) })

  rejectCollection = (collection: string, reason: string, id: EntryId) =>
    this.server.post(apiPath`/api/finance/cash/collections/${collection}/reject`, {
      body: withRequestId({ reason }, id),
    })

  /** The user's own ledger, newest first. */
  getHistory = (limit: number, shopId?: string) =>
    this.server.get(`${CASH}/history`, {
      query: { ...(shopId && { shop_id: shopId }), limit: String(limit) },
      read: membersOf('transactions', readCashTransaction),
    })

  getTeamBalances = (shopId?: string) =>
    this.server.get(`${CASH}/team-balances`, {
      ...ofShop(shopId),
      read: membersOf('team_balances', readTeamCashBalance),
    })

  /** All that the user holds, in rupees. */
  getBalance = () =>
    this.server.get(`${CASH}/balance`, {
      read: objectOf((answer: JsonFields) => answer.number('user_balance', 'my_holding', 'balance') ?? 0),
    })

  /** What the user holds of one shop's cash. `null`: he has never held any, which is no failure. */
  async getHolding(shopId: string): Promise<ApiResponse<CashHolding | null>> {
    const response = await this.server.get(`${CASH}/holding`, {
      ...ofShop(shopId),
      read: objectOf(readCashHolding),
    })
    return response.statusCode === 404 ? ApiResponse.done(null) : response
  }

  getTenantUsers = () => this.server.get(`${CASH}/tenant-users`, { read: membersOf('users', readTenantUser) })

  /** For the admin: sets what somebody holds from now on, whatever he held before. */
  setBalance = (userId: string, { newBalance, reason, notes }: NewBalance, id: EntryId) =>
    this.server.post(`${CASH}/admin/set-balance`, {
      body: withRequestId({ user_id: userId, new_balance: newBalance, reason, ...(notes && { notes }) }, id),
      read: objectOf(readAdminBalanceResult),
    })

  /** `setBalance` for several people. An empty list resets everybody! Answers how many people were changed. */
  bulkReset = (userIds: readonly string[], { newBalance, reason, notes }: NewBalance, id: EntryId) =>
    this.server.post(`${CASH}/admin/bulk-reset`, {
      body: withRequestId({ user_ids: userIds, new_balance: newBalance, reason, ...(notes && { notes }) }, id),
      read: objectOf((answer: JsonFields) => answer.wholeNumber('affected_users') ?? 0),
    })
}

const ofShop = (shopId: string | undefined) => (shopId ? { query: { shop_id: shopId } } : {})

export type AdminBalanceResult = Readonly<ReturnType<typeof readAdminBalanceResult>>

const readAdminBalanceResult = (answer: JsonFields) => ({
  success: answer.flag('success') ?? true,
  message: answer.text('message'),
  previousBalance: answer.number('previous_balance') ?? 0,
  newBalance: answer.number('new_balance') ?? 0,
})
