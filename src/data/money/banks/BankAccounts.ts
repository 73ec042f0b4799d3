import type { App } from '#core/App.ts'
import { Load } from '#core/async/Load.ts'
import { InApp } from '#core/InApp.ts'
import { toPaise } from '#core/money/rupees.ts'
import type { EntryId } from '#core/pending/EntryId.ts'
import { type EqualEntry, isColleagues, soonOrNever } from '#core/pending/EqualEntry.ts'
import { LastingSave } from '#core/pending/LastingSave.ts'
import type { SureSave } from '#core/pending/SureSave.ts'
import { notReadFirst, uponNow } from '#core/pending/uponNow.ts'
import { businessToday, DAY_MS } from '#core/time/businessDay.ts'
import { DepositClient } from '#data/money/cash/deposits/DepositClient.ts'
import { BankService, NEWEST } from './BankService.ts'
import { type BankTransaction, type RecordBankTransactionRequest, readRequest } from './BankTransaction.ts'
import { changeOf, entryType, hasChange } from './bankRules.ts'
import type {
  BankAccountSummary,
  CreateBankAccountRequest,
  TenantBankAccount,
  UpdateBankAccountRequest,
} from './TenantBankAccount.ts'

/** Servers may write a number with other spaces and dashes. An account that isn't recognised would be added twice. */
const plain = (code: string) => code.replace(/[\s-]/g, '').toUpperCase()

export type BankEntrySave = LastingSave<RecordBankTransactionRequest>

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
  readonly #session = this.app.session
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

  /** Adds an account once. If a colleague has just added the same one, that counts as saved, too. */
  newAccount = (): LastingSave<CreateBankAccountRequest> =>
    new LastingSave(this.app, {
      form: 'bank-account',
      place: '',
      // A list that is just being read may lack an account that was added before this one.
      known: this.list.isLoading ? undefined : this.list.fresh?.map(({ id }) => id),
      read: (json) => ({
        ...(json.json as unknown as CreateBankAccountRequest),
        account_number: json.required('text', 'account_number'),
      }),
      send: (request, id) => this.#service.createBankAccount(request, id),
      look: async (request) => {
        const { data } = await this.#service.getBankAccounts()
        const isSame = ({ accountNumber, ifscCode }: TenantBankAccount) =>
          plain(accountNumber) === plain(request.account_number) && plain(ifscCode) === plain(request.ifsc_code)
        return data?.filter(isSame).map(({ id, createdAt: at }) => ({ id, at, by: this.#session.getUserId() }))
      },
    })

  createAccount = (sure: LastingSave<CreateBankAccountRequest>, request: CreateBankAccountRequest) =>
    this.#told(sure.save(async () => request))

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
    return this.#told(saving.save(send, look), id)
  }

  /** One entry of money in or out of an account. `known`: the ids of the entries that were in its form's list. */
  newEntry(id: string, type: string, known: Iterable<string> | undefined): BankEntrySave {
    return new LastingSave(this.app, {
      form: 'bank-entry',
      place: `${id}|${type}`,
      known,
      read: readRequest,
      send: (request, requestId) => this.#service.recordBankTransaction(id, request, requestId),
      look: (request, since) => this.#entriesLike(id, request, since),
      equal: (request, since) => this.#colleagues(id, request, since),
    })
  }

  /** Books the entry once, and asks first whether a colleague's equal one is the same. */
  async record(sure: BankEntrySave, id: string, request: RecordBankTransactionRequest) {
    const read = async () => (await sure.saving.unlessAnother(() => this.#colleagues(id, request))) ?? request
    return this.#told(sure.save(read), id)
  }

  /** A colleague's entry of the same day and amount, unless the references name two different slips. */
  async #colleagues(account: string, request: RecordBankTransactionRequest, since = new Date(0)) {
    const { transaction_type: type, bank_reference_no: reference } = request
    const day = businessToday(request.transaction_date)
    const slip = { totalAmount: request.amount, day, slipNumber: reference ?? '' }
    const [entries, sent] = await Promise.all([
      soonOrNever(this.app.platform.clock, this.#service.getBankTransactions(account)),
      // A salesman's slip is booked as soon as it is approved, in the name of whoever approves it. So it is no
      // colleague's entry in the list, and would be entered twice.
      type === 'deposit' ? this.app.get(DepositClient).equalOf(slip) : undefined,
    ])
    const isNew = ({ createdAt = since }: { createdAt?: Date | undefined }) => createdAt >= since
    const found = entries?.find(
      (one) =>
        isNew(one) &&
        isColleagues(one.createdBy, this.#session.getUserId()) &&
        entryType(one.transactionType) === type &&
        toPaise(one.amount) === toPaise(request.amount) &&
        businessToday(one.transactionDate ?? one.createdAt ?? new Date(0)) === day &&
        (!reference || !one.bankReferenceNo || plain(one.bankReferenceNo) === plain(reference)),
    )
    if (!found) return isNew({ createdAt: sent?.at }) ? sent : undefined
    const { id, amount, bankReferenceNo, description, createdAt: at } = found
    const kind = type === 'deposit' ? type : 'bankEntry'
    return { kind, id, amount, details: [bankReferenceNo, description], at } satisfies EqualEntry
  }

  async #entriesLike(id: string, request: RecordBankTransactionRequest, since: Date) {
    const time = request.transaction_date.getTime()
    const dayBefore = since.getTime() - DAY_MS
    const isSame = (one: BankTransaction) =>
      !one.referenceId &&
      entryType(one.transactionType) === request.transaction_type &&
      toPaise(one.amount) === toPaise(request.amount) &&
      (one.bankReferenceNo ?? '') === (request.bank_reference_no ?? '') &&
      // Some servers keep only the day, and an entry that isn't recognised would be booked twice.
      Math.abs((one.transactionDate?.getTime() ?? time) - time) < DAY_MS &&
      // The form had only the newest entries in its list: an older equal one would be taken for this one.
      (one.createdAt?.getTime() ?? dayBefore) >= dayBefore
    let { data } = await this.#service.getBankTransactions(id)
    // Whether the list reaches back beyond this entry. The date alone doesn't say so: an entry can be dated back.
    const isEarlier = ({ transactionDate: date, createdAt: at }: BankTransaction) =>
      (date?.getTime() ?? time) < time && (at?.getTime() ?? 0) < dayBefore
    const isBehind = !data?.some((one) => isSame(one) || isEarlier(one))
    // An entry that is dated in an earlier month may not be among the newest ones.
    if (data && data.length >= NEWEST && isBehind) data = (await this.#service.getBankTransactions(id, 1000)).data
    return data?.filter(isSame).map(({ id, createdBy: by, createdAt: at }) => ({ id, by, at }))
  }

  async #told<End>(save: Promise<End>, id?: string): Promise<End> {
    const end = await save
    if (end === 'saved') void this.reload(id)
    return end
  }
}
