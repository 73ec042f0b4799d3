import { observableRef, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { Load } from '#core/async/Load.ts'
import { DelayedSave } from '#core/drafts/DelayedSave.ts'
import { Work } from '#core/drafts/Work.ts'
import { InApp } from '#core/InApp.ts'
import { AppLogger } from '#core/logging/AppLogger.ts'
import { makeState } from '#core/makeState.ts'
import { formatPaiseRupees, formatSignedRupees } from '#core/money/amountText.ts'
import { toPaise } from '#core/money/rupees.ts'
import { type BookingDay, FormDay } from '#core/pending/FormDay.ts'
import { SentOnce } from '#core/pending/SentOnce.ts'
import { SENT_ELSEWHERE, SureSave } from '#core/pending/SureSave.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import type { IsoDay } from '#core/time/businessDay.ts'
import { BankAccounts } from '#data/money/banks/BankAccounts.ts'
import { isInUse } from '#data/money/banks/bankRules.ts'
import type { TenantBankAccount } from '#data/money/banks/TenantBankAccount.ts'
import { bankTexts } from '#data/money/banks/texts/index.ts'
import { CashClient } from '#data/money/cash/CashClient.ts'
import { type CountedNotes, type Note, notesFrom, rupeesOf } from '#data/money/cash/count/CountedNotes.ts'
import type { CashSubmission } from '#data/money/cash/deposits/CashSubmission.ts'
import { DepositClient } from '#data/money/cash/deposits/DepositClient.ts'
import { MOST_RUPEES, type SubmitCashRequest } from '#data/money/cash/deposits/SubmitCashRequest.ts'
import { cashTexts } from '#data/money/cash/texts/index.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import type { PickedPhoto } from '#kit/photos/pickImage.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import type { JamaInput } from './doors.ts'
import { shopIdOf, type TypedCounts, typedDeposits } from './typedDeposits.ts'

interface DepositInput extends JamaInput {
  /** Names another form than the usual one: what is typed there is kept separately. */
  readonly form?: string
  /** A rejected deposit, with whose values the form begins. */
  readonly again?: CashSubmission | undefined
}

const PAUSE_MS = 500

/** The slip's photo has not arrived, so nothing was sent. */
export const NO_SLIP = 'slip_not_uploaded'

/** What is no whole number counts as 0. */
export const countIn = (typed: string): number => (/^\d+$/.test(typed.trim()) ? Number(typed) : 0)

/** One deposit of a shop's cash, from the count of its notes or from the bank's receipt. */
export class JamaFormState extends InApp {
  source: 'counted' | 'receipt' = 'counted'
  /** As they were typed; they stay when the amount is from the receipt. */
  counts: TypedCounts = {}
  amount = ''
  slipNumber = ''
  remark = ''
  /**
   * The one for which the form was opened, else his only one: the cash stays with it, though he may be moved to another
   * shop meanwhile. With several in view he picks it, and an unfinished deposit brings its own.
   */
  shop: { readonly id: string; readonly name: string }
  readonly mustPickShop: boolean
  photo: PickedPhoto | undefined = undefined
  private chosen: string | undefined = undefined
  readonly balance: Load<number>
  /** What of the balance lies in the bank already, and waits for approval. In rupees. */
  readonly takenToBank: Load<number>
  readonly saving: SureSave
  readonly work: Work
  /**
   * The slip's photo and its address on the server. Uploaded again it would get another, and pass for a new deposit.
   */
  #uploaded: { readonly photo: PickedPhoto; readonly url: string } | undefined
  /** Whether this form has looked for a deposit that was begun before. Until then it stays closed. */
  private hasLookedBack = false
  #lookingBack: Promise<void> | undefined
  #isSent = false
  #isOver = false
  #key: string
  readonly #day: FormDay
  readonly #once: SentOnce
  readonly #typed: ReturnType<typeof typedDeposits>
  readonly #keeping: DelayedSave
  readonly #input: DepositInput
  readonly #banks = this.app.get(BankAccounts)
  readonly #deposits = this.app.get(DepositClient)

  constructor(app: App, input: DepositInput) {
    super(app)
    this.#input = input
    const { shops, dukaanein } = app.get(ShopSelectionProvider)
    const id = input.shopId || (shops.length === 1 ? shops[0]!.id : '')
    this.shop = { id, name: input.shopName ?? dukaanein.get(id) ?? '' }
    this.mustPickShop = !id
    this.balance = new Load(app, () => app.get(CashClient).getBalance())
    this.takenToBank = new Load(app, () => this.#deposits.getTakenToBank())
    const me = app.session.getUserId()
    this.#key = [me, this.shop.id, input.form, input.again?.id].filter((one) => one !== undefined).join(':')
    this.#once = new SentOnce(app, `deposit|${me}`)
    this.saving = new SureSave(app, undefined, this.#once)
    this.#day = new FormDay(app).begin()
    this.#typed = typedDeposits(app)
    this.work = new Work(() => {
      const { source, counts, amount, slipNumber, remark, day, shop, chosen, photo } = this
      return { source, counts, amount, slipNumber, remark, day, shopId: shop.id, chosen, photo: photo?.path }
    })
    makeState<this, 'request' | 'keep'>(this, {
      balance: false,
      takenToBank: false,
      saving: false,
      shop: observableRef,
      counts: observableRef,
      photo: observableRef,
      request: false,
      keep: false,
    })
    this.#keeping = new DelayedSave(PAUSE_MS, () => this.keep(), app.platform.clock, this.work)
  }

  async load(): Promise<void> {
    this.#lookingBack ??= this.bringBack()
    const loads = [this.balance, this.takenToBank, this.#banks.list]
    await Promise.all([...loads.map((load) => load.load()), this.#lookingBack])
  }

  saveOnLeaving(): () => void {
    return this.#keeping.saveOnLeaving(this.app.platform.lifecycle)
  }

  get isLoading(): boolean {
    const isComing = ({ value, hasFailed }: Load<unknown>) => value === undefined && !hasFailed
    return !this.hasLookedBack || [this.balance, this.takenToBank, this.#banks.list].some(isComing)
  }

  get accounts(): readonly TenantBankAccount[] {
    return this.#banks.list.value?.filter(isInUse) ?? []
  }

  /** Whether the list of accounts could not be loaded: nobody knows then whether there are any. */
  get areAccountsMissing(): boolean {
    const { value, hasFailed } = this.#banks.list
    return hasFailed && value === undefined
  }

  /** The account that the user has chosen, else the main one. */
  get account(): TenantBankAccount | undefined {
    const { accounts, chosen } = this
    return accounts.find(({ id }) => id === chosen) ?? accounts.find(({ isDefault }) => isDefault) ?? accounts[0]
  }

  choose(id: string) {
    if (!this.accounts.some((one) => one.id === id)) return
    this.chosen = id
    this.#keeping.soon()
  }

  change(
    fields: Partial<Pick<this, 'shop' | 'source' | 'amount' | 'slipNumber' | 'remark'>> & {
      day?: IsoDay
      photo?: PickedPhoto | undefined
    },
  ) {
    Object.assign(this, fields)
    this.#keeping.soon()
  }

  /** Fills in all counts at once, for example for all the cash that the user holds. */
  countAll(notes: CountedNotes) {
    this.counts = Object.fromEntries([...notes].map(([note, count]) => [note, String(count)]))
    this.#keeping.soon()
  }

  count(note: Note, typed: string) {
    this.counts = { ...this.counts, [note]: typed }
    this.#keeping.soon()
  }

  get day(): BookingDay {
    return this.#day.day
  }
  set day(day: IsoDay) {
    this.#day.choose(day)
  }

  /** In rupees. */
  get total(): number {
    return this.source === 'receipt' ? Number(this.amount.trim()) || 0 : rupeesOf(this.notes)
  }

  /** What is missing or wrong; "" when the deposit can be sent. */
  get problem(): string {
    const [cash, bank] = [this.app.get(Bhasha).of(cashTexts), this.app.get(Bhasha).of(bankTexts)]
    const { total } = this
    if (!this.shop.id) return cash.selectShopFirst
    if (this.source === 'receipt') {
      const isAmount = /^\d{1,10}(\.\d{1,2})?$/.test(this.amount.trim()) && total > 0 && total <= MOST_RUPEES
      if (!isAmount || !this.account || !this.slipNumber.trim()) return bank.depositFormIncomplete
    }
    if (total <= 0) return cash.countNotesFirst
    if (!this.photo) return cash.slipPhotoNeeded
    const held = this.balance.fresh
    if (held !== undefined && toPaise(total) > toPaise(held) + 1) {
      return cash.holdsLessThanDeposit(formatSignedRupees(held), formatPaiseRupees(total))
    }
    return ''
  }

  /** Answers the amount once the deposit is there. */
  async send(): Promise<number | undefined> {
    const { total } = this
    const end = await this.#deposits.submit(this.saving, this.request)
    if (end === 'saved') {
      this.#keeping.cancel()
      await this.#typed.removeEntry(this.#key, this.#once.id).catch(() => {})
      return total
    }
    if (end === 'refused') {
      this.#isSent = false
      this.#keeping.soon()
    }
    return undefined
  }

  /**
   * Deletes what was typed, once the user says that a colleague has recorded the same: the next deposit would begin
   * with its slip and day.
   */
  forget() {
    this.#isOver = true
    this.#keeping.cancel()
    void this.#typed.removeEntry(this.#key, this.#once.id).catch(() => {})
  }

  /** Brings back what was typed before the app ended or the user left. A deposit that was being sent is locked. */
  private async bringBack(): Promise<void> {
    void this.#typed.dropExpired().catch(() => {})
    const entries = await this.#typed.entries(`${this.app.session.getUserId()}:`).catch(() => [])
    const drafts = entries.toSorted(([, a], [, b]) => a.savedAt.getTime() - b.savedAt.getTime())
    const formOf = (key: string) => key.split(':').slice(2).join(':')
    const isMeant = ([key, draft]: (typeof drafts)[number]) =>
      formOf(key) === formOf(this.#key) && (this.mustPickShop || shopIdOf(key, draft) === this.shop.id)
    // One that may have arrived comes first, whichever shop or form it was begun for: the same slip would be sent again.
    const [key = this.#key, typed] = drafts.find(([, { isSent }]) => isSent) ?? drafts.findLast(isMeant) ?? []
    const file = typed?.photoPath && (await this.app.platform.files.read(typed.photoPath).catch(() => undefined))
    runInAction(() => {
      this.hasLookedBack = true
      if (!typed) return this.startAgain()
      const shopId = shopIdOf(key, typed)
      if (shopId !== this.shop.id) {
        this.shop = { id: shopId, name: this.app.get(ShopSelectionProvider).dukaanein.get(shopId) ?? '' }
      }
      this.#key = key
      this.#once.bringBack(typed)
      const { source, counts, amount, slipNumber, remark, day, accountId, photoPath, photoUrl } = typed
      Object.assign(this, { source, counts, amount, slipNumber, remark })
      if (day) this.day = day
      this.chosen = accountId
      this.photo = file ? { path: photoPath!, photo: file } : undefined
      if (this.photo && photoUrl) this.#uploaded = { photo: this.photo, url: photoUrl }
      this.#isSent = typed.isSent
      // `sending` notes that the deposit is sent from here. The window that sent it first may still be open, and would
      // send it again after a refusal.
      const sending = () => this.#once.sending()
      if (typed.isSent && photoUrl) this.#deposits.resume(this.saving, this.deposit(photoUrl, accountId), sending)
    })
  }

  private startAgain() {
    const { again } = this.#input
    if (!again) return
    this.counts = Object.fromEntries([...again.notes].map(([note, count]) => [note, String(count)]))
    this.slipNumber = again.slipNumber
    this.remark = again.remark
    if (again.depositDay) this.day = again.depositDay
  }

  private async keep(): Promise<void> {
    if (!this.saving.isCurrent || this.#isOver || this.#once.isSentElsewhere) return
    const { source, counts, amount, slipNumber, remark, day, photo } = this
    await this.#typed.save(this.#key, {
      id: this.#once.id,
      ...{ source, counts, amount, slipNumber, remark, day },
      shopId: this.shop.id,
      accountId: this.account?.id,
      photoPath: photo?.path,
      photoUrl: this.#uploaded?.photo === photo ? this.#uploaded?.url : undefined,
      isSent: this.#isSent,
      savedAt: this.app.platform.clock.now(),
    })
  }

  private get notes(): CountedNotes {
    return notesFrom((note) => countIn(this.counts[note] ?? ''))
  }

  private readonly request = async (): Promise<SubmitCashRequest | ApiResponse> => {
    if (this.#once.isSentElsewhere) return ApiResponse.notSent(SENT_ELSEWHERE)
    const deposit = this.deposit('', this.account?.id)
    const refusal = await this.saving.unlessAnother(async () => {
      const [colleagues, own] = await Promise.all([
        this.#deposits.equalOf(deposit),
        this.#deposits.ownEqualOf(deposit, this.balance.fresh),
      ])
      return colleagues ?? own
    })
    if (refusal) return refusal
    const photo = this.photo!
    if (this.#uploaded?.photo !== photo) {
      const { success, data: url, statusCode } = await this.#deposits.uploadReceipt(photo.photo)
      if (!success || !url) {
        return new ApiResponse({ success: false, code: NO_SLIP, statusCode, mayHaveArrived: false })
      }
      this.#uploaded = { photo, url }
    }
    this.#isSent = true
    this.#once.sending()
    this.#keeping.cancel()
    await this.keep().catch((error) => AppLogger.error('A deposit is sent that the phone can’t keep', error))
    return this.deposit(this.#uploaded.url, this.account?.id)
  }

  private deposit(receiptPhotoUrl: string, bankAccountId: string | undefined): SubmitCashRequest {
    return {
      shopId: this.shop.id,
      totalAmount: this.total,
      amountSource: this.source,
      notes: this.source === 'counted' ? this.notes : new Map(),
      bankAccountId,
      slipNumber: this.slipNumber,
      day: this.day,
      receiptPhotoUrl,
      remark: this.remark,
    }
  }
}
