import { InApp } from '#core/InApp.ts'
import { textOnly } from '#core/json/convert.ts'
import { isJsonObject, type JsonObject, listOf, objectOf } from '#core/json/JsonFields.ts'
import { AppLogger } from '#core/logging/AppLogger.ts'
import type { EntryId } from '#core/pending/EntryId.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { ApiResponse, asObject } from '#core/server/ApiResponse.ts'
import { apiPath } from '#core/server/apiPath.ts'
import { withRequestId } from '#core/server/withRequestId.ts'
import { thrownText } from '#core/text/thrownText.ts'
import type { SupplierPaymentAttempt } from './SupplierPaymentAttempt.ts'
import {
  readVendor,
  readVendorBankAccount,
  type Vendor,
  type VendorBankAccount,
  type VendorBankAccountRequest,
  type VendorRequest,
} from './Vendor.ts'
import { readVendorTransaction, type VendorTransaction } from './VendorTransaction.ts'

const VENDORS = '/api/finance/vendors'
/** How many lines of a ledger come with one answer. */
export const LEDGER_PAGE = 50

export interface VendorQuery {
  /** Asks past any cache on the way to the server. */
  readonly forceRefresh?: boolean
  readonly includeInactive?: boolean
}

/** How the server has answered a payment. Only the first three say what has become of it. */
export interface PaymentAnswer {
  readonly outcome: 'confirmed' | 'rejected' | 'conflict' | 'ambiguous' | 'unverified'
  readonly code?: string | undefined
}

/** The suppliers on the server. No call throws. */
export class VendorService extends InApp {
  readonly #server = this.app.get(ApiClient)
  readonly #clock = this.app.platform.clock

  getVendors({ forceRefresh, includeInactive }: VendorQuery = {}): Promise<ApiResponse<Vendor[]>> {
    const query = {
      ...(includeInactive && { include_inactive: 'true' }),
      ...(forceRefresh && { _t: String(this.#clock.now().getTime()) }),
    }
    const read = (data: unknown) => listOf(readVendor)(listIn(data, 'vendors') ?? [])
    return readAs(this.#server.get(VENDORS, { query }), read)
  }

  getVendorDetails(id: string): Promise<ApiResponse<Vendor>> {
    const answer = this.#server.get(apiPath`/api/finance/vendors/${id}`)
    return readAs(answer, objectOf(readVendor))
  }

  /** The newest fifty, or a later page. */
  getVendorTransactions(id: string, page = 1): Promise<ApiResponse<VendorTransaction[]>> {
    const query = { page: String(page), limit: String(LEDGER_PAGE) }
    const answer = this.#server.get(apiPath`/api/finance/vendors/${id}/transactions`, { query })
    const read = (data: unknown) => listOf(readVendorTransaction)(listIn(data, 'transactions'))
    return readAs(answer, read)
  }

  createVendor(body: VendorRequest, id: EntryId): Promise<ApiResponse<Vendor>> {
    const answer = this.#server.post(VENDORS, { body: withRequestId(body, id) })
    return readAs(answer, objectOf(readVendor))
  }

  /** What the body leaves out stays as it is. */
  updateVendor(vendor: string, body: VendorRequest, id: EntryId): Promise<ApiResponse<Vendor>> {
    const answer = this.#server.put(apiPath`/api/finance/vendors/${vendor}`, { body: withRequestId(body, id) })
    return readAs(answer, objectOf(readVendor))
  }

  addBankAccount(vendor: string, body: VendorBankAccountRequest, id: EntryId): Promise<ApiResponse<VendorBankAccount>> {
    const answer = this.#server.post(apiPath`/api/finance/vendors/${vendor}/bank-accounts`, {
      body: withRequestId(body, id),
    })
    return readAs(answer, objectOf(readVendorBankAccount))
  }

  /** Only `SupplierPayment` may call it: the payment must lie on the phone first. */
  async postSupplierPayment(attempt: SupplierPaymentAttempt): Promise<PaymentAnswer> {
    const { success, statusCode, code, data } = await this.#server.post(`${VENDORS}/transactions`, {
      body: attempt.requestBody,
    })
    const answer = asObject(data)
    if (!success) return failedPayment(statusCode, code ?? textOnly(answer?.code))
    if (answer && attempt.matchesAcknowledgment(answer)) return { outcome: 'confirmed' }
    const isOther = answer && textOnly(answer.id) && answer.id !== attempt.id && attempt.hasAmountOf(answer)
    AppLogger.error('A supplier payment was acknowledged, but not as it was sent', isOther ? 'another id' : 'malformed')
    return { outcome: isOther ? 'unverified' : 'ambiguous' }
  }
}

/** The `code` of a payment that the server refuses to this person. */
export const MAY_NOT_PAY = 'may_not_pay'

const REFUSALS: Readonly<Record<string, PaymentAnswer['outcome']>> = {
  '400 vendor_transaction_invalid': 'rejected',
  '404 vendor_not_found': 'rejected',
  '409 client_request_conflict': 'conflict',
  '409 client_request_removed': 'conflict',
}

/** 401 and faults prove nothing. A 403 is about this try: an earlier one may have arrived. */
const failedPayment = (status: number | undefined, code: string | undefined): PaymentAnswer =>
  status === 403
    ? { outcome: 'rejected', code: MAY_NOT_PAY }
    : { outcome: REFUSALS[`${status} ${code}`] ?? 'ambiguous', code }

/** Some answers are the list itself, others have it under a key. */
const listIn = (data: unknown, key: string): unknown =>
  isJsonObject(data) ? ((data as JsonObject)[key] ?? data.data) : data

/** The status stays: only a 404 means that a supplier is gone. */
async function readAs<T>(asked: Promise<ApiResponse>, read: (data: unknown) => T): Promise<ApiResponse<T>> {
  const { success, data, ...answer } = await asked
  if (!success || data === undefined) return new ApiResponse<T>({ ...answer, success: false })
  try {
    return new ApiResponse<T>({ ...answer, success, data: read(data) })
  } catch (error) {
    AppLogger.error('An answer about suppliers can’t be read', error)
    return new ApiResponse<T>({ success: false, reason: 'unreadable', error: thrownText(error) })
  }
}
