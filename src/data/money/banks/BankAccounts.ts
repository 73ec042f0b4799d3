import type { App } from '#core/App.ts'
import { Load } from '#core/async/Load.ts'
import { SingleFlight } from '#core/async/SingleFlight.ts'
import { InApp } from '#core/InApp.ts'
import { toPaise } from '#core/money/rupees.ts'
import type { Booking } from '#core/pending/Booking.ts'
import type { EntryId } from '#core/pending/EntryId.ts'
import { knownByList } from '#core/pending/knownByList.ts'
import type { SureSave } from '#core/pending/SureSave.ts'
import { notReadFirst, uponNow } from '#core/pending/uponNow.ts'
import type { ApiResponse } from '#core/server/ApiResponse.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import { isSameWording } from '#core/text/isSameWording.ts'
import { DAY_MS } from '#core/time/businessDay.ts'
import { BankService, NEWEST } from './BankService.ts'
import { type BankTransaction, type RecordBankTransactionRequest, readRequest } from './BankTransaction.ts'
import { bankEntriesAround } from './bankEntriesAround.ts'
import { changeOf, entryType, hasChange, isOverdraft } from './bankRules.ts'
import type {
  BankAccountSummary,
  CreateBankAccountRequest,
  TenantBankAccount,
  UpdateBankAccountRequest,
} from './TenantBankAccount.ts'

/** Servers may write a number with other spaces and dashes. An account that isn't recognised would be added twice. */
const plain = (code: string) => code.replace(/[\s-]/g, '').toUpperCase()

/** All that is known of one account. */
export interface BankAccountPage {
  readonly account: Load<TenantBankAccount>
  readonly summary: Load<BankAccountSummary>
  readonly entries: Load<readonly BankTransaction[]>
}

/** The firm's bank accounts, for every screen that shows them. All changes are made here, so that no list stays old. */
export class BankAccounts extends InApp {
  readonly list: Load<readonly TenantBankAccount[]>
  readonly #pages = new Map<string, BankAccountPage>()
  readonly #service = this.app.get(BankService)

  constructor(app: App) {
    super(app)
    this.list = new Load(app, (kept) => kept.get(BankService).getBankAccounts())
    app.session.onChange(() => this.#pages.clear())
  }

  /** The same account is the same object, so that its page shows at once what is known of it. */
  of(id: string): BankAccountPage {
    const page = this.#pages.get(id) ?? {
      account: new Load(this.app, (kept) => kept.get(BankService).getBankAccount(id)),
      summary: new Load(this.app, (kept) => kept.get(BankService).getBankAccountSummary(id)),
      entries: new Load(this.app, (kept) => kept.get(BankService).getBankTransactions(id)),
    }
    this.#pages.set(id, page)
    return page
  }

  /** The account's page, and the list behind it. */
  reload = async (id?: string): Promise<void> => {
    const { account, summary, entries } = id === undefined ? {} : this.of(id)
    await Promise.all([this.list, account, summary, entries].map((load) => load?.load()))
  }

  /** If a colleague has just added the same one, that counts as saved, too. */
  readonly newAccount: Booking<CreateBankAccountRequest> = {
    ...knownByList(async (request) => {
      const { data } = await this.#service.getBankAccounts()
      return data?.filter((one) => isOf(one, request)).map(({ id, createdAt: at }) => ({ id, at }))
    }),
    send: (request, id) => this.#service.createBankAccount(request, id),
    onSaved: () => void this.reload(),
  }

  /** `seen`: the account as the form began with it. */
  async updateAccount(saving: SureSave, seen: TenantBankAccount, typed: UpdateBankAccountRequest) {
    const { id } = seen
    let request = typed
    const send = async (requestId: EntryId) => {
      const answer = await this.#service.getBankAccount(id)
      if (!answer.data) return notReadFirst(answer)
      request = uponNow(typed, changeOf(seen), changeOf(answer.data))
      return this.#service.updateBankAccount(id, request, requestId)
    }
    const look = async () => {
      const { data } = await this.#service.getBankAccount(id)
      return data && { isDone: hasChange(data, request) }
    }
    const end = await saving.save(send, look)
    if (end === 'saved') void this.reload(id)
    return end
  }

  /** Money in or out of an account. */
  newEntry(id: string): Booking<RecordBankTransactionRequest> {
    // Asked for twice at once. On a bad line each call more is one more that fails, and then nothing is sent.
    const asked = new SingleFlight<string, ApiResponse<BankTransaction[]>>()
    const list = (request: RecordBankTransactionRequest, since = this.app.get(ServerClock).now()) =>
      asked.run(id, () => this.#entriesBackTo(id, request.transaction_date, since))
    const listed = async (request: RecordBankTransactionRequest, since?: Date) =>
      (await list(request, since)).data
        ?.filter((one) => isEntryOf(one, request))
        .map(({ id, createdBy: by, createdAt: at }) => ({ id, by, at }))
    return {
      before: async (request) => (await listed(request))?.map(({ id }) => id),
      look: (request, first) => {
        const dayBefore = new Date(first.since.getTime() - DAY_MS)
        // Only the newest entries were read before: an older equal one would be taken for this one.
        const since = async () =>
          (await listed(request, first.since))?.filter(({ at = dayBefore }) => at.getTime() >= dayBefore.getTime())
        return knownByList(since).look(request, first)
      },
      around: (request, first) => bankEntriesAround(this.app, request, () => list(request, first?.since)),
      send: (request, requestId) => this.#service.recordBankTransaction(id, request, requestId),
      read: readRequest,
      onSaved: () => void this.reload(id),
    }
  }

  /** An entry that is dated in an earlier month may not be among the newest ones. `since`: when its first try left. */
  async #entriesBackTo(id: string, date: Date, since: Date): Promise<ApiResponse<BankTransaction[]>> {
    const newest = await this.#service.getBankTransactions(id)
    // The date alone doesn't say whether the list reaches back beyond it: an entry can be dated back.
    const isEarlier = ({ transactionDate = date, createdAt }: BankTransaction) =>
      transactionDate < date && (createdAt?.getTime() ?? 0) < since.getTime() - DAY_MS
    const isWhole = !newest.data || newest.data.length < NEWEST || newest.data.some(isEarlier)
    return isWhole ? newest : this.#service.getBankTransactions(id, 1000)
  }
}

const isEntryOf = (one: BankTransaction, sent: RecordBankTransactionRequest) =>
  !one.referenceId &&
  entryType(one.transactionType) === sent.transaction_type &&
  toPaise(one.amount) === toPaise(sent.amount) &&
  (one.bankReferenceNo ?? '') === (sent.bank_reference_no ?? '') &&
  isSameWording(one.description ?? '', sent.description ?? '') &&
  // Some servers keep only the day, and an entry that isn't recognised would be booked twice.
  Math.abs((one.transactionDate ?? sent.transaction_date).getTime() - sent.transaction_date.getTime()) < DAY_MS

/** A server may tell another balance of an overdraft, and make the first account the main one. */
const isOf = (one: TenantBankAccount, sent: CreateBankAccountRequest) =>
  plain(one.accountNumber) === plain(sent.account_number) &&
  plain(one.ifscCode) === plain(sent.ifsc_code) &&
  isSameWording(one.bankName, sent.bank_name) &&
  isSameWording(one.accountHolderName, sent.account_holder_name) &&
  isSameWording(one.branchName ?? '', sent.branch_name ?? '') &&
  isSameWording(one.notes ?? '', sent.notes ?? '') &&
  one.accountType === sent.account_type &&
  one.odLimit === sent.od_limit &&
  (isOverdraft(one.accountType) || toPaise(one.currentBalance) === toPaise(sent.opening_balance))
