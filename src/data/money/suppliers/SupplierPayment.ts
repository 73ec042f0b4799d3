import { observableRef, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { InApp } from '#core/InApp.ts'
import { JsonFields, type JsonObject } from '#core/json/JsonFields.ts'
import { AppLogger } from '#core/logging/AppLogger.ts'
import { makeState } from '#core/makeState.ts'
import { formatRupees, toPaise } from '#core/money/rupees.ts'
import { readTypedRupees } from '#core/money/typedAmount.ts'
import { AsideEntry } from '#core/pending/AsideEntry.ts'
import type { SentTry } from '#core/pending/Booking.ts'
import { Entry } from '#core/pending/Entry.ts'
import { type EntryId, keptEntryId } from '#core/pending/EntryId.ts'
import { EntryKeeping } from '#core/pending/EntryKeeping.ts'
import { EntryShelf } from '#core/pending/EntryShelf.ts'
import type { EntryPlace, KeptEntry } from '#core/pending/KeptEntry.ts'
import type { SureSave } from '#core/pending/SureSave.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import { PENDING_WRITES_BOX } from '#core/session/PuraniAppSafai.ts'
import { CashNews } from '#data/money/cash/CashNews.ts'
import { paymentsAround } from './paymentsAround.ts'
import {
  type PaymentMethod,
  SupplierPaymentAttempt,
  type SupplierPaymentScope,
  supplierPaymentScopeOf,
} from './SupplierPaymentAttempt.ts'
import { VendorProvider } from './VendorProvider.ts'
import { MAY_NOT_PAY, VendorService } from './VendorService.ts'

export interface TypedPayment {
  readonly amount: string
  readonly method: string
  readonly reference: string
  readonly note: string
}

interface PaymentToMake extends Omit<TypedPayment, 'amount'> {
  readonly paise: number
}

/** A payment whose proof is missing, or that can't be sent any more. */
export type Unfinished = Pick<SupplierPaymentAttempt['fields'], 'amountPaise' | 'state' | 'conflictCode'>

type Kept = KeptEntry<PaymentToMake, readonly string[]>

const EMPTY: TypedPayment = { amount: '', method: 'Cash' satisfies PaymentMethod, reference: '', note: '' }

/** The codes of what wasn't sent: the phone couldn't keep it; another window has paid, or is paying, the same supplier. */
export const NOT_KEPT = 'payment_not_kept'
export const PAID_ELSEWHERE = 'payment_elsewhere'

/**
 * The only way to pay a supplier. A payment lies on the phone before it leaves, goes out again only as it was, and is
 * forgotten only on proof. As long as one lies there, the same person begins no other one to this supplier.
 */
export class SupplierPayment extends InApp {
  typed = EMPTY
  /** What lies there and must never go out again: the server knows its number otherwise, or the phone can't read it. */
  barred: SupplierPaymentAttempt | 'unreadable' | undefined = undefined
  readonly entry: Entry<PaymentToMake>
  /** It is booked, and the phone couldn't delete its copy. */
  isCopyKept = false
  /** The server says that he may not pay any more. His earlier try may have arrived all the same. */
  isDenied = false
  readonly #scope: SupplierPaymentScope | undefined
  readonly #key: string
  readonly #newestKey: string
  readonly #box = this.app.platform.boxes.open(PENDING_WRITES_BOX)
  readonly #preferences = this.app.platform.preferences
  readonly #service = this.app.get(VendorService)
  readonly #vendors = this.app.get(VendorProvider)
  readonly #shelf: EntryShelf<PaymentToMake, readonly string[]>
  readonly #aside: AsideEntry<PaymentToMake, readonly string[]>
  readonly #place: EntryPlace<PaymentToMake, readonly string[]>
  /** As it was last written. */
  #kept: Kept | undefined
  #hindrance = NOT_KEPT
  /** The newest payment of all windows that has ended, as far as this form knows. */
  #newest: string | undefined
  /** The one that has left this phone. */
  #sent: EntryId | undefined

  constructor(app: App, vendorId: string) {
    super(app)
    const { session } = app
    this.#scope = supplierPaymentScopeOf(session.getTenantId(), session.getUserId(), vendorId)
    const name = this.#scope && [this.#scope.tenantId, this.#scope.userId, vendorId].join('|')
    this.#key = `v2.supplier_payment_attempt.v1|${name}`
    this.#newestKey = `v2.supplier_payment_newest|${name}`
    const form = `supplier-payment|${vendorId}`
    this.#shelf = new EntryShelf(app, { form, older: [], read: undefined, photosIn: undefined })
    this.#aside = new AsideEntry(app, this.#shelf)
    this.#place = {
      key: this.#key,
      write: (kept, id) => (kept?.isInDoubt ? this.#put(kept) : this.#delete(id)),
      idThere: async () => {
        const lying = await this.#read()
        return lying instanceof SupplierPaymentAttempt ? keptEntryId(lying.id) : undefined
      },
      putAside: this.#putAside,
    }
    this.entry = new Entry(app, {
      form,
      typed: {
        read: () => this.typed as unknown as JsonObject,
        bringBack: ({ json }) => {
          this.typed = { ...EMPTY, ...json }
        },
        // What may have arrived only goes out again as it was.
        isWhole: () => false,
      },
      waits: false,
      day: 'none',
      request: this.#request,
      // The ledger has it under its own id.
      before: async () => [],
      look: this.#look,
      around: this.#around,
      send: this.#send,
      onSaved: this.#note,
      place: this.#place,
    })
    makeState(this, { typed: observableRef, barred: observableRef, entry: false, isCopyKept: false, isDenied: false })
  }

  get saving(): SureSave {
    return this.entry.saving
  }

  get work() {
    return this.entry.work
  }

  get paise(): number | undefined {
    return toPaise(readTypedRupees(this.typed.amount) ?? 0) || undefined
  }

  /** What the phone keeps. */
  get unfinished(): Unfinished | 'unreadable' | undefined {
    const { barred, paise = 0, saving } = this
    if (barred) return barred === 'unreadable' ? barred : barred.fields
    return saving.state === 'unknown' ? { amountPaise: paise, state: 'pending' } : undefined
  }

  get hasAside(): boolean {
    return this.#aside.lying !== undefined
  }

  /** false after another sign-in, even of the same person: the form has to be opened anew. */
  get isCurrent(): boolean {
    return this.#scope !== undefined && this.saving.isCurrent
  }

  keepOnLeaving = () => this.entry.keepOnLeaving()

  change(typed: Partial<TypedPayment>) {
    this.typed = { ...this.typed, ...typed }
  }

  /**
   * Finds what the phone keeps, and whether the ledger has it by now. Waits until no window is sending it any more: otherwise
   * a page would warn of a payment that is booked a second later. true: it was there, and the form is empty.
   */
  async find(): Promise<boolean> {
    if (!this.isCurrent) return false
    const known = this.#preferences.getString(this.#newestKey)
    const read = async () => ({ lying: await this.#read() })
    const { lying } = (await new EntryKeeping(this.app, this.#place).alone(read)) ?? (await read())
    const { aside } = lying ? { aside: undefined } : await this.#shelf.first(() => false)
    if (!this.isCurrent) return false
    // Whoever sees the old balance would pay again.
    if (this.#catchUp(known)) void this.#vendors.reload(this.#scope!.vendorId)
    runInAction(() => {
      this.#aside.lying = aside
      this.#show(lying)
    })
    if ((await this.entry.look()) !== true || (await this.entry.save()) !== 'saved') return false
    this.beginAnew()
    return true
  }

  /** The next one, over an empty form. */
  beginAnew() {
    this.typed = EMPTY
    this.entry.beginAnew()
  }

  /** "Write it after all". */
  async takeAside(): Promise<void> {
    const aside = await this.#aside.take()
    if (!aside || !this.isCurrent) return
    const { key, kept } = aside
    await this.#shelf.placeAt(key).write(undefined, kept.id)
    runInAction(() => {
      this.typed = { ...EMPTY, ...kept.typed }
    })
    this.#sent = kept.tries.length > 0 ? kept.id : undefined
    this.entry.goOn(kept)
  }

  #show(lying: SupplierPaymentAttempt | 'unreadable' | undefined) {
    if (lying instanceof SupplierPaymentAttempt) {
      const { id, amountPaise: paise, paymentMethod: method, referenceNo: reference, description: note } = lying.fields
      const { createdAt: since } = lying.fields
      this.typed = { amount: formatRupees(lying.rupees, { paise: 'whenNeeded', sign: '' }), method, reference, note }
      const shown = { typed: this.typed as unknown as JsonObject, day: {} }
      const tries = [{ ...shown, request: { paise, method, reference, note }, before: [], since }]
      this.#kept = { id: keptEntryId(id), ...shown, tries, isInDoubt: true, savedAt: since }
      this.#sent = this.#kept.id
      // One that must never go out again ends like any other, once the ledger shows it.
      this.entry.goOn(this.#kept)
    }
    const isPending = lying instanceof SupplierPaymentAttempt && lying.state === 'pending'
    this.barred = isPending ? undefined : lying
  }

  #request = (): PaymentToMake | ApiResponse => {
    const { paise, typed } = this
    // Another window has paid since this one looked: its form may be about the same bill.
    if (this.#catchUp()) return ApiResponse.notSent(PAID_ELSEWHERE)
    if (!paise || !this.#scope) return ApiResponse.notSent()
    return { paise, method: typed.method, reference: typed.reference.trim(), note: typed.note.trim() }
  }

  /** Where he can't see the ledger, nothing else could ever end it: sent again it counts once. */
  #look = async (sent: PaymentToMake, { id, since }: SentTry) => {
    const attempt = this.#attemptOf(id, sent, since)
    const { data, statusCode } = await this.#service.getVendorTransactions(attempt.fields.scope.vendorId)
    if (!data) return statusCode === 403 || statusCode === 404 ? false : undefined
    const isThere = data.some((entry) => attempt.matchesTransaction(entry))
    if (isThere) runInAction(() => (this.barred = undefined))
    return isThere
  }

  #around = async ({ paise, reference }: PaymentToMake) => {
    const { vendorId } = this.#scope!
    const payment = { id: this.entry.id, vendorId, amount: paise / 100, reference }
    const around = await paymentsAround(this.app, payment)
    // Whatever he answers, he should see a colleague's in the ledger.
    const isEqual = ({ amount = 0, isOwn }: { amount?: number | undefined; isOwn?: boolean | undefined }) =>
      !isOwn && toPaise(amount) === paise
    if (!(around instanceof ApiResponse) && around.there.some(isEqual)) void this.#vendors.reload(vendorId)
    return around
  }

  #send = async (sent: PaymentToMake, id: EntryId, { since }: SentTry): Promise<ApiResponse> => {
    if (!this.entry.isKept || this.barred) return ApiResponse.notSent(this.#hindrance)
    const attempt = this.#attemptOf(id, sent, since)
    const wasSent = this.#sent === id
    this.#sent = id
    const { outcome, code } = await this.#service.postSupplierPayment(attempt)
    this.isDenied = code === MAY_NOT_PAY
    if (outcome === 'confirmed') return ApiResponse.done()
    const unclear = new ApiResponse({ success: false, code })
    if (outcome === 'conflict' || outcome === 'unverified') {
      await this.#bar(attempt.withState(outcome === 'conflict' ? 'conflicted' : outcome, code))
      return unclear
    }
    if (outcome === 'ambiguous') return unclear
    // He may not pay any more, and can't see either what has become of his earlier try.
    const isHidden =
      wasSent &&
      code === MAY_NOT_PAY &&
      !(await this.#service.getVendorTransactions(attempt.fields.scope.vendorId)).data
    return isHidden ? unclear : new ApiResponse({ success: false, statusCode: 400, code })
  }

  #attemptOf = (id: EntryId, { paise, method, reference, note }: PaymentToMake, since: Date) =>
    new SupplierPaymentAttempt({
      ...{
        id,
        scope: this.#scope!,
        amountPaise: paise,
        paymentMethod: method,
        referenceNo: reference,
        description: note,
      },
      ...{ createdAt: since, state: 'pending' },
    })

  async #bar(attempt: SupplierPaymentAttempt): Promise<void> {
    await this.#box.put(this.#key, JSON.stringify(attempt)).catch((error) => {
      AppLogger.error('A payment that mustn’t go out again lies there as if it could', error)
    })
    runInAction(() => {
      this.barred = attempt
    })
  }

  async #read(): Promise<SupplierPaymentAttempt | 'unreadable' | undefined> {
    try {
      const text = await this.#box.get(this.#key)
      if (text === undefined) return undefined
      return SupplierPaymentAttempt.fromStored(new JsonFields(JSON.parse(`${text}`)), this.#scope!) ?? 'unreadable'
    } catch {
      return 'unreadable'
    }
  }

  async #put(kept: Kept): Promise<void> {
    const lying = await this.#read()
    const isFree = lying === undefined || (lying !== 'unreadable' && lying.id === kept.id)
    this.#hindrance = isFree ? NOT_KEPT : PAID_ELSEWHERE
    if (!isFree) throw new Error('Another payment to this supplier lies there')
    const { request, since } = kept.tries.at(-1)!
    const text = JSON.stringify(this.#attemptOf(kept.id, request!, since))
    await this.#box.put(this.#key, text)
    if ((await this.#box.get(this.#key)) !== text) throw new Error('The phone hasn’t kept a payment')
    this.#kept = kept
  }

  /** Only its own: that of another window may be on its way. */
  async #delete(id: EntryId): Promise<void> {
    const lying = await this.#read()
    if (!(lying instanceof SupplierPaymentAttempt) || (lying.id !== id && lying.id !== this.#kept?.id)) return
    this.isCopyKept = true
    await this.#box.delete(this.#key)
    this.isCopyKept = false
  }

  #putAside = async (there: readonly string[]): Promise<void> => {
    const { id } = this.entry
    const savedAt = this.app.platform.clock.now()
    const tries = this.#kept?.id === id ? this.#kept.tries : []
    const typed = this.typed as unknown as JsonObject
    await this.#aside.drop()
    await this.#shelf.newPlace().write({ id, typed, day: {}, tries, isInDoubt: false, there, savedAt }, id)
    await this.#delete(id)
  }

  /** Once it has ended: a form that opened while it was on its way would count as up to date, and pay again. */
  #note = () => {
    this.#preferences.setString(this.#newestKey, this.entry.id)
    this.#catchUp()
    this.app.get(CashNews).raise()
    void this.#vendors.reload(this.#scope!.vendorId)
  }

  /** Whether a payment has ended of which this form didn't know. Now it does. */
  #catchUp(known = this.#newest): boolean {
    this.#newest = this.#preferences.getString(this.#newestKey)
    return this.#newest !== known
  }
}
