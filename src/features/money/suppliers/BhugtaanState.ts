import { runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { may } from '#core/access/permissions.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import { formatPaise } from '#core/money/amountText.ts'
import { NO_LOCK, SENT_ELSEWHERE, type SureSave } from '#core/pending/SureSave.ts'
import type { ApiResponse } from '#core/server/ApiResponse.ts'
import {
  NOT_KEPT,
  PAID_ELSEWHERE,
  SupplierPayment,
  type TypedPayment,
  type Unfinished,
} from '#data/money/suppliers/SupplierPayment.ts'
import { supplierTexts } from '#data/money/suppliers/texts/index.ts'
import { MAY_NOT_PAY } from '#data/money/suppliers/VendorService.ts'
import { formTexts } from '#kit/forms/texts/index.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { attemptNoticeText } from './attemptNoticeText.ts'
import { supplierScreenTexts } from './texts/index.ts'

/** A payment to one supplier, from the form to the proof that it is booked; or one that still waits for its proof. */
export class BhugtaanState extends InApp {
  error = ''
  /** false until the phone's unfinished payment is found, or there is none: then the form can be filled in. */
  hasLooked = false
  readonly payment: SupplierPayment
  /** What may have arrived is on its way once more. */
  private isAgain = false
  readonly #bhasha = this.app.get(Bhasha)

  constructor(app: App, vendorId: string) {
    super(app)
    this.payment = new SupplierPayment(app, vendorId)
    makeState(this, { payment: false })
  }

  /** Looks for an unfinished payment on the phone. */
  start() {
    void this.look()
  }

  get typed(): TypedPayment {
    return this.payment.typed
  }

  get saving(): SureSave {
    return this.payment.saving
  }

  change(typed: Partial<TypedPayment>) {
    if (this.isFixed) return
    this.payment.change(typed)
    if (typed.amount === undefined) return
    // These messages are about the amount before: the user would take the new one for recorded. Any other is still true.
    const ofBefore = [this.#bhasha.of(supplierScreenTexts).validAmount, this.#bhasha.of(supplierTexts).alreadyRecorded]
    if (ofBefore.includes(this.error)) this.error = ''
  }

  /** The unfinished payment that the phone keeps. The form shows it, and nothing of it can be changed. */
  get attempt(): Unfinished | undefined {
    const { unfinished, paise = 0 } = this.payment
    if (this.isSubmitting && this.isAgain) return { amountPaise: paise, state: 'pending' }
    return unfinished === 'unreadable' ? undefined : unfinished
  }

  /**
   * Whether the fields are locked: the payment is being sent, or may have arrived. Also while an older one is looked for:
   * what it was would be written over what is typed.
   */
  get isFixed(): boolean {
    return this.isBusy || this.saving.locked || this.payment.barred !== undefined
  }

  get isBusy(): boolean {
    return !this.hasLooked || this.isSubmitting
  }

  get isSubmitting(): boolean {
    return this.saving.state === 'saving'
  }

  /**
   * Whether there is no form: it would be about another person's payment, or pay one again that the phone can't read.
   */
  get isLocked(): boolean {
    return !this.payment.isCurrent || this.payment.barred === 'unreadable'
  }

  get maySubmit(): boolean {
    return !this.isBusy && !this.isLocked && !this.payment.barred
  }

  get notice(): string | undefined {
    const t = this.#bhasha.of(supplierTexts)
    if (!this.payment.isCurrent) return t.signInChanged
    if (this.payment.barred === 'unreadable') return t.savedPaymentUnreadable
    return this.attempt && attemptNoticeText(t, this.attempt)
  }

  /** Records the payment. Answers the words to show when it is booked, and deleted from the phone. */
  async likho(): Promise<string | undefined> {
    if (!this.maySubmit) return undefined
    const t = this.#bhasha.of(supplierTexts)
    const { payment } = this
    this.isAgain = this.saving.state === 'unknown'
    // What may have arrived is looked for whatever he may do by now.
    if (!this.isAgain) {
      if (!may(this.app.session.getUserRole(), 'paySuppliers')) return this.say(t.cannotPay)
      if (!payment.paise) return this.say(this.#bhasha.of(supplierScreenTexts).validAmount)
    }
    this.error = ''
    const amount = formatPaise(payment.paise ?? 0)
    const end = await payment.entry.save()
    if (end === 'saved') return payment.isCopyKept ? this.say(t.recordedCopyKept(amount)) : t.paymentRecorded(amount)
    if (end === 'unknown' && !payment.barred) return this.say(payment.isDenied ? t.cannotPay : t.notConfirmed)
    const { refusal } = this.saving
    return end === 'refused' && refusal ? this.refused(refusal) : undefined
  }

  private async refused({ code, statusCode, mayHaveArrived }: ApiResponse): Promise<undefined> {
    const t = this.#bhasha.of(supplierTexts)
    if (code === PAID_ELSEWHERE || code === SENT_ELSEWHERE) {
      // With its values still there, one more tap would pay again.
      this.payment.beginAnew()
      return this.look(t.changedOnDevice)
    }
    if (code === NOT_KEPT) return this.say(t.notSavedSoNotSent)
    if (code === NO_LOCK) return this.say(t.browserCannotLock)
    if (!mayHaveArrived) {
      return this.say(statusCode ? t.notRecorded : this.#bhasha.of(formTexts).notSavedNoNetwork)
    }
    return this.say(code === MAY_NOT_PAY ? t.cannotPay : code === 'vendor_not_found' ? t.supplierGone : t.notAccepted)
  }

  /** `ifNothing`: the message if the phone keeps no payment. */
  private async look(ifNothing = ''): Promise<undefined> {
    this.hasLooked = false
    const isSettled = await this.payment.find()
    runInAction(() => {
      this.hasLooked = true
      if (isSettled) this.error = this.#bhasha.of(supplierTexts).alreadyRecorded
      else this.error = this.attempt ? '' : ifNothing
    })
  }

  private say(error: string): undefined {
    this.error = error
  }
}
