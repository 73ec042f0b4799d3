/*
 * Sends requests about bank accounts and their entries through `ApiClient` and turns the JSON
 * answers into typed records. Reading calls hand the client a reader; writing calls add the
 * request's id to the body and pass the answer through `written`, which insists on getting the
 * saved record back. `BankAccounts` builds its lists, forms and repeated tries on these calls.
 */
import { InApp } from '#core/InApp.ts'
import { type JsonFields, objectOf, type Read } from '#core/json/JsonFields.ts'
import { AppLogger } from '#core/logging/AppLogger.ts'
import type { EntryId } from '#core/pending/EntryId.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import { apiPath } from '#core/server/apiPath.ts'
import { withRequestId } from '#core/server/withRequestId.ts'
import { type BankTransaction, type RecordBankTransactionRequest, readBankTransaction } from './BankTransaction.ts'
import {
  type CreateBankAccountRequest,
  readBankAccountSummary,
  readTenantBankAccount,
  type TenantBankAccount,
  type UpdateBankAccountRequest,
} from './TenantBankAccount.ts'

const ACCOUNTS = '/api/finance/bank-accounts'
/** How many entries of an account are shown. */
export const NEWEST = 50

/** Some answers have the account in `bank_account`, others are the account itself. */
const accountIn = objectOf((answer: JsonFields) =>
  answer.value('bank_account') === undefined
    ? readTenantBankAccount(answer)
    : answer.object('bank_account', readTenantBankAccount),
)

/** The bank accounts on the server. No call throws, and none waits for a network. */
export class BankService extends InApp {
  readonly #server = this.app.get(ApiClient)

  getBankAccounts = () =>
    this.#server.get(ACCOUNTS, {
      read: objectOf((answer: JsonFields) => answer.requiredList(readTenantBankAccount, 'bank_accounts')),
    })

  getBankAccount = (id: string) => this.#server.get(apiPath`/api/finance/bank-accounts/${id}`, { read: accountIn })

  getBankAccountSummary = (id: string) =>
    this.#server.get(apiPath`/api/finance/bank-accounts/${id}/summary`, { read: objectOf(readBankAccountSummary) })

  /**
   * A list as long as its limit may have been cut off. `BankAccounts` compares the length with
   * NEWEST and may ask again with 1000, so the default here and that check must use the same
   * number.
   */
  getBankTransactions = (id: string, limit = NEWEST) =>
    this.#server.get(apiPath`/api/finance/bank-accounts/${id}/transactions`, {
      query: { limit: String(limit) },
      read: objectOf((answer: JsonFields) => answer.requiredList(readBankTransaction, 'transactions')),
    })

  createBankAccount(body: CreateBankAccountRequest, id: EntryId): Promise<ApiResponse<TenantBankAccount>> {
    // No reader is given to the client: `written` reads the raw answer itself, so that it decides
    // what an unreadable record means.
    return written(
      this.#server.post(ACCOUNTS, { body: withRequestId(body, id) }),
      'bank_account',
      readTenantBankAccount,
    )
  }

  updateBankAccount(
    account: string,
    body: UpdateBankAccountRequest,
    id: EntryId,
  ): Promise<ApiResponse<TenantBankAccount>> {
    // `account` is the bank account's id and goes into the path; `id` belongs to this request and
    // goes into the body.
    const answer = this.#server.put(apiPath`/api/finance/bank-accounts/${account}`, { body: withRequestId(body, id) })
    return written(answer, 'bank_account', readTenantBankAccount)
  }

  recordBankTransaction(
    account: string,
    body: RecordBankTransactionRequest,
    id: EntryId,
  ): Promise<ApiResponse<BankTransaction>> {
    const answer = this.#server.post(apiPath`/api/finance/bank-accounts/${account}/transactions`, {
      body: withRequestId(body, id),
    })
    return written(answer, 'transaction', readBankTransaction)
  }
}

/** A success whose record is missing or can't be read proves nothing. */
async function written<T>(asked: Promise<ApiResponse>, key: string, read: Read<T>): Promise<ApiResponse<T>> {
  const response = await asked
  // The raw `data` is split off, so that it can't pass for a `T` in the answers built below.
  const { data, ...answer } = response
  // A refusal keeps its other fields, such as status and message, for the caller to act on.
  if (!response.success) return new ApiResponse<T>(answer)
  try {
    const record = objectOf((fields: JsonFields) => fields.object(key, read))(data)
    // A missing record falls through to the failure at the end, just as one does whose reading
    // throws; only the latter is logged.
    if (record !== undefined) return new ApiResponse<T>({ ...answer, data: record })
  } catch (error) {
    AppLogger.error('What was saved at the bank came back unreadable', error)
  }
  // Without a status this counts as no answer, so that the caller looks whether the entry was saved.
  return new ApiResponse<T>({ success: false, reason: 'unreadable' })
}
