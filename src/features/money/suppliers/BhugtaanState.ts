import { observableRef, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { may } from '#core/access/permissions.ts'
import { Work } from '#core/drafts/Work.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import { formatPaise } from '#core/money/amountText.ts'
import { formatRupees, toPaise } from '#core/money/rupees.ts'
import { readTypedRupees } from '#core/money/typedAmount.ts'
import type { IsAnother } from '#core/pending/EqualEntry.ts'
import type {
  PaymentMethod,
  SupplierPaymentAttempt,
  SupplierPaymentScope,
} from '#data/money/suppliers/SupplierPaymentAttempt.ts'
import { rejectionOf, type SeenLedger, SupplierPayments } from '#data/money/suppliers/SupplierPayments.ts'
import { supplierTexts } from '#data/money/suppliers/texts/index.ts'
import { VendorProvider } from '#data/money/suppliers/VendorProvider.ts'
import { MAY_NOT_PAY } from '#data/money/suppliers/VendorService.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { attemptNoticeText } from './attemptNoticeText.ts'
import { supplierScreenTexts } from './texts/index.ts'

interface Typed {
  readonly amount: string
  readonly method: string
  readonly reference: string
  readonly note: string
}

const EMPTY: Typed = { amount: '', method: 'Cash' satisfies PaymentMethod, reference: '', note: '' }

/** A payment to one supplier, from the form to the proof that it is booked; or one that still waits for its proof. */
export class BhugtaanState extends InApp {
  typed = EMPTY
  error = ''
  /** The unfinished payment that the phone keeps. The form shows it, and nothing of it can be changed. */
  attempt: SupplierPaymentAttempt | undefined = undefined
  /** false until the phone's unfinished payment is found, or there is none: then the form can be filled in. */
  hasLooked = false
  readonly work: Work
  private step: 'checking' | 'ready' | 'submitting' = 'checking'
  private blocked = false
  private isOpen = false
  readonly #vendorId: string
  readonly #scope: SupplierPaymentScope | undefined
  readonly #seen: SeenLedger
  /** The user has said that this payment is another one than a colleague's equal one. */
  #isSure = false
  readonly #isSameSession: () => boolean
  readonly #session = this.app.session
  readonly #bhasha = this.app.get(Bhasha)
  readonly #payments = this.app.get(SupplierPayments)
  readonly #vendors = this.app.get(VendorProvider)

  constructor(app: App, vendorId: string) {
    super(app)
    this.#vendorId = vendorId
    this.#scope = this.#payments.scopeOf(vendorId)
    this.#seen = this.#payments.seenOf(vendorId)
    this.#isSameSession = app.session.sameAsNow()
    // An attempt lies on the phone.
    this.work = new Work(() => ({ ...(this.attempt ? EMPTY : this.typed) }))
    makeState(this, { typed: observableRef, attempt: observableRef })
  }

  /** Looks for an unfinished payment on the phone. Answers what to call when the form closes. */
  start(): () => void {
    this.isOpen = true
    void this.look()
    return () => runInAction(() => (this.isOpen = false))
  }

  change(typed: Partial<Typed>) {
    if (this.isFixed) return
    this.typed = { ...this.typed, ...typed }
    if (typed.amount === undefined) return
    // The user hasn't said yet whether a payment of the new amount is another one than a colleague's.
    this.#isSure = false
    // These messages are about the amount before: the user would take the new one for recorded. Any other is still true.
    const ofBefore = [this.#bhasha.of(supplierScreenTexts).validAmount, this.#bhasha.of(supplierTexts).alreadyRecorded]
    if (ofBefore.includes(this.error)) this.error = ''
  }

  /**
   * Whether the fields are locked: the payment is being sent, or may have arrived. Also while an older one is looked for:
   * what it was would be written over what is typed.
   */
  get isFixed(): boolean {
    return this.isBusy || this.attempt !== undefined
  }

  get isBusy(): boolean {
    return this.step !== 'ready'
  }

  get isSubmitting(): boolean {
    return this.step === 'submitting'
  }

  /**
   * Whether there is no form: it would be about another person's payment, or pay one again that the phone can't read.
   */
  get isLocked(): boolean {
    return !this.isCurrent || this.blocked
  }

  get maySubmit(): boolean {
    return !this.isBusy && !this.isLocked && (this.attempt?.state ?? 'pending') === 'pending'
  }

  get notice(): string | undefined {
    const t = this.#bhasha.of(supplierTexts)
    if (!this.isCurrent) return t.signInChanged
    if (this.blocked) return t.savedPaymentUnreadable
    return this.attempt && attemptNoticeText(t, this.attempt)
  }

  /** undefined for what is no amount to pay. */
  get paise(): number | undefined {
    return toPaise(readTypedRupees(this.typed.amount) ?? 0) || undefined
  }

  /** Records the payment. Answers the words to show when it is booked, and deleted from the phone. */
  async likho(isAnother: IsAnother = async () => false): Promise<string | undefined> {
    if (!this.maySubmit) return undefined
    if (!may(this.#session.getUserRole(), 'paySuppliers')) return this.say(this.#bhasha.of(supplierTexts).cannotPay)
    const attempt = this.attempt ?? this.newAttempt()
    if (!attempt) return this.say(this.#bhasha.of(supplierScreenTexts).validAmount)
    this.step = 'submitting'
    this.error = ''
    const isNew = !this.attempt
    if (isNew && !(await this.begin(attempt))) return undefined
    const seen = this.#isSure ? undefined : this.#seen
    const { outcome, storeUpdated, code, equal } = await this.#payments.pay(attempt, seen, !isNew)
    // On a slow line the user may have left before the ledger loaded. He is asked about an equal payment all the same,
    // and told how his own ends.
    if (!this.isOpen && !equal && !this.#isSure) return undefined
    const recorded = this.end(attempt, outcome, storeUpdated, code)
    const said = equal && this.isCurrent ? await isAnother(equal) : undefined
    if (said === false && this.attempt) await this.drop(this.attempt)
    if (!said) return recorded
    this.#isSure = true
    return this.likho(isAnother)
  }

  private newAttempt(): SupplierPaymentAttempt | undefined {
    const { paise, typed } = this
    if (paise === undefined || !this.#scope) return undefined
    return this.#payments.newAttempt(this.#scope, { ...typed, paise })
  }

  private async begin(attempt: SupplierPaymentAttempt): Promise<boolean> {
    const t = this.#bhasha.of(supplierTexts)
    const begun = await this.#payments.begin(attempt)
    if (begun === 'started') {
      if (!this.isOpen && !this.#isSure) return false
      if (this.isCurrent) this.show(attempt)
      else this.rest()
      return this.isCurrent
    }
    if (begun === 'occupied') await this.look('', t.changedOnDevice)
    else await this.look(begun === 'noLock' ? t.browserCannotLock : t.notSavedSoNotSent)
    return false
  }

  private end(
    attempt: SupplierPaymentAttempt,
    outcome: Awaited<ReturnType<SupplierPayments['pay']>>['outcome'],
    isStored: boolean | undefined,
    code: string | undefined,
  ): string | undefined {
    const t = this.#bhasha.of(supplierTexts)
    const amount = formatPaise(attempt.fields.amountPaise)
    this.rest()
    if (!this.isCurrent) return undefined
    switch (outcome) {
      case 'confirmed':
        return isStored ? t.paymentRecorded(amount) : this.say(t.recordedCopyKept(amount))
      case 'rejected':
        if (isStored) this.attempt = undefined
        return this.say(t[rejectionOf(code)])
      case 'doubtful':
        if (isStored) this.attempt = undefined
        return undefined
      case 'conflict':
        this.attempt = attempt.withState('conflicted', code)
        return undefined
      case 'unverified':
        this.attempt = attempt.withState('unverified')
        return undefined
      case 'ambiguous':
        return this.say(code === MAY_NOT_PAY ? t.cannotPay : t.notConfirmed)
      case 'sessionChanged':
        return this.say(t.signInChanged)
      case 'noLock':
        return this.say(t.browserCannotLock)
      case 'stale':
        void this.look(t.changedOnDevice)
        return undefined
    }
  }

  /** `ifNothing`: the message if the phone keeps no payment any more, because another window has dealt with it. */
  private async look(message = '', ifNothing = message): Promise<void> {
    this.step = 'checking'
    const stored = this.#scope && this.isCurrent ? await this.#payments.look(this.#scope) : 'none'
    if (!this.isOpen) return
    const t = this.#bhasha.of(supplierTexts)
    const known = { settled: t.alreadyRecorded, changed: t.changedOnDevice, none: ifNothing, blocked: message }
    const error = typeof stored === 'string' ? known[stored] : message
    if (stored === 'none' && error === t.changedOnDevice) void this.#vendors.reload(this.#vendorId)
    runInAction(() => {
      this.step = 'ready'
      this.hasLooked = true
      if (!this.isCurrent) return
      this.blocked = stored === 'blocked'
      this.error = error
      if (typeof stored === 'object') this.show(stored.found)
      else if (this.attempt || stored === 'settled' || error === t.changedOnDevice) this.forget()
    })
  }

  /** Empties the form once the payment is settled: with its values still there, one more tap would pay again. */
  private forget() {
    this.attempt = undefined
    this.typed = EMPTY
  }

  private show(attempt: SupplierPaymentAttempt) {
    const { paymentMethod: method, referenceNo: reference, description: note } = attempt.fields
    this.attempt = attempt
    this.typed = { amount: formatRupees(attempt.rupees, { paise: 'whenNeeded', sign: '' }), method, reference, note }
  }

  private async drop(attempt: SupplierPaymentAttempt): Promise<void> {
    if ((await this.#payments.drop(attempt)) === true) runInAction(() => this.forget())
  }

  private rest() {
    this.step = 'ready'
  }

  private say(error: string): undefined {
    this.error = error
  }

  /** false after another sign-in, even of the same person: the form has to be opened anew. */
  private get isCurrent(): boolean {
    return this.#scope !== undefined && this.#isSameSession()
  }
}
