import { observableRef, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { Load } from '#core/async/Load.ts'
import { InApp } from '#core/InApp.ts'
import type { JsonFields } from '#core/json/JsonFields.ts'
import { makeState } from '#core/makeState.ts'
import { formatPaiseRupees, formatSignedRupees } from '#core/money/amountText.ts'
import { toPaise } from '#core/money/rupees.ts'
import { Entry } from '#core/pending/Entry.ts'
import type { BookingDay, FormDay } from '#core/pending/FormDay.ts'
import type { SureSave } from '#core/pending/SureSave.ts'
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
import {
  type DepositBody,
  isValidDeposit,
  MOST_RUPEES,
  submitBody,
} from '#data/money/cash/deposits/SubmitCashRequest.ts'
import { cashTexts } from '#data/money/cash/texts/index.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import type { PickedPhoto } from '#kit/photos/pickImage.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import type { JamaInput } from './doors.ts'
import { olderDeposits, type TypedCounts } from './olderDeposits.ts'

interface DepositInput extends JamaInput {
  /** Names another form than the usual one: what is typed there is kept separately. */
  readonly form?: string
  /** A rejected deposit, with whose values the form begins. */
  readonly again?: CashSubmission | undefined
}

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
  readonly entry: Entry<DepositBody>
  /**
   * The slip's photo and its address on the server. Uploaded again it would get another, and pass for a new deposit.
   */
  private uploaded: { readonly photo: PickedPhoto | undefined; readonly url: string } | undefined = undefined
  readonly #banks = this.app.get(BankAccounts)
  readonly #deposits = this.app.get(DepositClient)

  constructor(app: App, { shopId, shopName, form, again }: DepositInput) {
    super(app)
    const { shops, dukaanein } = app.get(ShopSelectionProvider)
    const id = shopId || (shops.length === 1 ? shops[0]!.id : '')
    this.shop = { id, name: shopName ?? dukaanein.get(id) ?? '' }
    this.mustPickShop = !id
    this.balance = new Load(app, () => app.get(CashClient).getBalance())
    this.takenToBank = new Load(app, () => this.#deposits.getTakenToBank())
    if (again) {
      this.counts = Object.fromEntries([...again.notes].map(([note, count]) => [note, String(count)]))
      this.slipNumber = again.slipNumber
      this.remark = again.remark
    }
    const kind = [form, again?.id].filter((one) => one !== undefined).join(':')
    this.entry = new Entry(app, {
      // One that may have arrived comes first, whichever shop or form it was begun for: the same slip would be sent again.
      form: 'deposit',
      typed: {
        read: () => ({ ...this.#typed, kind }),
        bringBack: (typed, [photo]) => this.#bringBack(typed, photo),
        photosIn: (typed) => typed.texts('photos'),
        isWhole: () => this.photo?.path !== '',
      },
      waits: (typed) => typed.text('kind') === kind && (this.mustPickShop || typed.text('shopId') === this.shop.id),
      day: { whenSent: true, kept: again?.depositDay },
      request: this.#request,
      older: [olderDeposits],
      ...this.#deposits.booking,
    })
    makeState<this, 'uploaded'>(this, {
      ...{ balance: false, takenToBank: false, entry: false },
      ...{ shop: observableRef, counts: observableRef, photo: observableRef, uploaded: observableRef },
    })
  }

  get saving(): SureSave {
    return this.entry.saving
  }

  async load(): Promise<void> {
    const loads = [this.balance, this.takenToBank, this.#banks.list]
    await Promise.all([...loads.map((load) => load.load()), this.entry.ready])
  }

  get isLoading(): boolean {
    const isComing = ({ value, hasFailed }: Load<unknown>) => value === undefined && !hasFailed
    return !this.entry.isReady || [this.balance, this.takenToBank, this.#banks.list].some(isComing)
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
  }

  change(
    fields: Partial<Pick<this, 'shop' | 'source' | 'amount' | 'slipNumber' | 'remark'>> & {
      day?: IsoDay
      photo?: PickedPhoto | undefined
    },
  ) {
    Object.assign(this, fields)
  }

  /** Fills in all counts at once, for example for all the cash that the user holds. */
  countAll(notes: CountedNotes) {
    this.counts = Object.fromEntries([...notes].map(([note, count]) => [note, String(count)]))
  }

  count(note: Note, typed: string) {
    this.counts = { ...this.counts, [note]: typed }
  }

  get day(): BookingDay {
    return this.entry.day.day
  }
  set day(day: IsoDay) {
    this.entry.day.choose(day)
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
    return (await this.entry.save()) === 'saved' ? total : undefined
  }

  private get notes(): CountedNotes {
    return notesFrom((note) => countIn(this.counts[note] ?? ''))
  }

  get #typed() {
    const { source, counts, amount, slipNumber, remark, shop, chosen, photo, uploaded } = this
    const photoUrl = uploaded?.photo === photo ? uploaded?.url : undefined
    const photos = photo?.path ? [photo.path] : []
    return { source, counts, amount, slipNumber, remark, shopId: shop.id, accountId: chosen, photos, photoUrl }
  }

  #bringBack(typed: JsonFields, photo: PickedPhoto | undefined) {
    const [shopId = '', url] = [typed.text('shopId'), typed.text('photoUrl')]
    const name = this.app.get(ShopSelectionProvider).dukaanein.get(shopId) ?? ''
    if (shopId !== this.shop.id) this.shop = { id: shopId, name }
    this.source = typed.text('source') === 'receipt' ? 'receipt' : 'counted'
    this.counts = typed.object('counts', ({ json }) => json as TypedCounts) ?? {}
    this.amount = typed.text('amount') ?? ''
    this.slipNumber = typed.text('slipNumber') ?? ''
    this.remark = typed.text('remark') ?? ''
    this.chosen = typed.text('accountId')
    this.photo = photo
    this.uploaded = url === undefined ? undefined : { photo, url }
  }

  readonly #request = async ({ day }: FormDay, wasSent: boolean): Promise<DepositBody | ApiResponse> => {
    const { photo } = this
    if (!wasSent && this.uploaded?.photo !== photo) {
      const { success, data: url, statusCode } = await this.#deposits.uploadReceipt(photo!.photo)
      if (!success || !url) {
        return new ApiResponse({ success: false, code: NO_SLIP, statusCode, mayHaveArrived: false })
      }
      runInAction(() => {
        this.uploaded = { photo, url }
      })
    }
    runInAction(() => {
      // Another one may be the main account by the time at which it comes back.
      this.chosen = this.account?.id ?? this.chosen
    })
    const deposit = {
      shopId: this.shop.id,
      totalAmount: this.total,
      amountSource: this.source,
      notes: this.source === 'counted' ? this.notes : new Map(),
      bankAccountId: this.chosen,
      slipNumber: this.slipNumber,
      day,
      receiptPhotoUrl: this.uploaded?.url ?? '',
      remark: this.remark,
    }
    return isValidDeposit(deposit) ? submitBody(deposit) : ApiResponse.notSent()
  }
}
