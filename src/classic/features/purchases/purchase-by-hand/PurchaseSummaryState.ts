import { observableRef } from 'mobx'
import type { App } from '#core/App.ts'
import { Work } from '#core/drafts/Work.ts'
import { InApp } from '#core/InApp.ts'
import { AppLogger } from '#core/logging/AppLogger.ts'
import { makeState } from '#core/makeState.ts'
import { formatExactRupees } from '#core/money/rupees.ts'
import { ComparedSave } from '#core/pending/ComparedSave.ts'
import type { SentOnce } from '#core/pending/SentOnce.ts'
import { SENT_ELSEWHERE } from '#core/pending/SureSave.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import type { Vendor } from '#data/money/suppliers/Vendor.ts'
import { purchaseTotals } from '#data/stock/purchases/newPurchase.ts'
import type { PurchaseSave } from '#data/stock/purchases/StockPurchaseProvider.ts'
import { type BillPhoto, sendPurchase } from '#data/stock/purchases/sendPurchase.ts'
import { hasTax, isAsPrinted } from '#data/stock/smart-purchase/billFoot.ts'
import { hasUnverifiedApply } from '#data/stock/smart-purchase/SmartPurchaseDraft.ts'
import { SmartPurchaseDraftService } from '#data/stock/smart-purchase/SmartPurchaseDraftService.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { type PurchaseSummaryItem, type SummaryInput, worthOfLine } from './screens.ts'
import { countTexts } from './texts/index.ts'

/** sent: it may arrive at any moment. open: the server hasn't got it. */
export type DeliveryStand = 'sent' | 'open' | 'booked'

interface Counted {
  /**
   * Remembers how it stands, for an app that ends meanwhile. It may answer why nothing is sent. `known`: the purchases that
   * equal it already.
   */
  readonly note: (stand: DeliveryStand, known?: readonly string[]) => Promise<ApiResponse | undefined>
  readonly once: SentOnce
  /** Whatever is said here is a part of it. */
  readonly work: Work
  /** What is corrected here counts there, too: he may go back for a product that he has forgotten. */
  readonly count: (productId: string, quantity: number) => void
  readonly setPhotos: (photos: readonly BillPhoto[]) => unknown
  readonly say: (said: SaidOfDelivery) => unknown
}

/** What is said of a delivery besides its products and its bill. */
export type SaidOfDelivery = Pick<PurchaseSummaryState, 'vendor' | 'number' | 'notes' | 'gatePass' | 'hasTcs'>

/** A delivery before it is sent: its products, its bill and who has brought it. */
export class PurchaseSummaryState extends InApp {
  items: readonly PurchaseSummaryItem[]
  vendor: Pick<Vendor, 'id' | 'name'> | undefined = undefined
  number = ''
  notes = ''
  /** Some suppliers print no tax: their bill is owed as it is. */
  hasTcs = true
  bill: readonly BillPhoto[]
  gatePass: readonly BillPhoto[] = []
  /** What everybody waits for; "" when nothing is on its way. */
  progress = ''
  readonly input: SummaryInput
  readonly work: Work
  readonly #sure: PurchaseSave
  readonly #isSameSession: () => boolean
  readonly #counted: Partial<Counted>
  /** The bill's draft says that it is on its way from here. */
  #isNoted = false
  #isThere = false

  /** `said`: before he went back to the products, or the app ended. */
  constructor(app: App, input: SummaryInput, counted: Partial<Counted> = {}, said?: SaidOfDelivery) {
    super(app)
    const { note, once } = counted
    this.#counted = counted
    this.#sure = new ComparedSave(app, { once })
    this.#sure.keep = async () => {
      // The note of an earlier try has gone with its refusal: what lies there now is another window's.
      this.#isNoted = false
      if (await this.#isSentElsewhere()) return ApiResponse.notSent(SENT_ELSEWHERE)
      await this.#noteForBill((drafts, key) => drafts.noteByHand(key, true))
      this.#isNoted = true
      return note?.(
        'sent',
        this.#sure.before?.map(({ id }) => id),
      )
    }
    this.#isSameSession = app.session.sameAsNow()
    this.input = input
    this.items = input.items
    this.bill = input.photos
    Object.assign(this, said)
    makeState(this, {
      input: false,
      items: observableRef,
      vendor: observableRef,
      bill: observableRef,
      gatePass: observableRef,
    })
    this.work = counted.work ?? new Work(() => ({ number: this.number, notes: this.notes, hasTcs: this.hasTcs }))
  }

  get saving() {
    return this.#sure.saving
  }

  get locked(): boolean {
    return this.progress !== '' || this.saving.locked
  }

  /** As it is booked: with the tax that comes on top, if any does. */
  get totals() {
    const totals = purchaseTotals(this.items.map(worthOfLine))
    const { subtotal } = totals
    const { foot } = this.input
    // The supplier may ask for another tax than the usual one, or for freight, or round the sum.
    if (foot && hasTax(foot) === this.hasTcs && isAsPrinted(foot.subtotal, subtotal)) {
      return { ...totals, tax: this.hasTcs ? foot.tax || totals.tax : 0, total: foot.total }
    }
    return this.hasTcs ? totals : { ...totals, tax: 0, total: subtotal }
  }

  /** What is odd about it, though it may be right. */
  get warnings(): readonly string[] {
    const t = this.app.get(Bhasha).of(countTexts)
    const free = this.items.filter(({ costPrice }) => costPrice <= 0).length
    const lines = Map.groupBy(this.items, ({ productId }) => productId)
    const twice = [...lines.values()].filter(({ length }) => length > 1).length
    const [{ subtotal }, printed] = [this.totals, this.input.foot?.subtotal]
    return [
      ...(this.input.mayBeBooked ? [t.wasSentBefore] : []),
      ...(free > 0 ? [t.withoutRate(free)] : []),
      ...(twice > 0 ? [t.moreThanOnce(twice)] : []),
      // A row whose bottles or product nobody could read is missing here.
      ...(printed !== undefined && !isAsPrinted(printed, subtotal)
        ? [t.notAsPrinted(formatExactRupees(subtotal), formatExactRupees(printed))]
        : []),
      ...(this.number.trim() ? [] : [t.numberMissing]),
    ]
  }

  setVendor(vendor: Pick<Vendor, 'id' | 'name'>) {
    this.say({ vendor })
  }
  setNumber(number: string) {
    this.say({ number })
  }
  setNotes(notes: string) {
    this.say({ notes })
  }
  setTcs(hasTcs: boolean) {
    this.say({ hasTcs })
  }
  setBill(photos: readonly BillPhoto[]) {
    if (this.locked) return
    this.bill = photos
    this.#counted.setPhotos?.(photos)
  }
  setGatePass(gatePass: readonly BillPhoto[]) {
    this.say({ gatePass })
  }

  private say(part: Partial<SaidOfDelivery>) {
    if (this.locked) return
    Object.assign(this, part)
    const { vendor, number, notes, gatePass, hasTcs } = this
    this.#counted.say?.({ vendor, number, notes, gatePass, hasTcs })
  }

  /** Without any bottle it goes. */
  setQuantity(item: PurchaseSummaryItem, quantity: number) {
    if (this.locked) return
    this.items = this.items.flatMap((one) => {
      if (one !== item) return one
      const amount = quantity === one.quantity ? one.amount : undefined
      return quantity > 0 ? { ...one, quantity, amount } : []
    })
    this.#counted.count?.(item.productId, quantity)
  }

  /** The user says that the bill is in the books already: nothing of it comes back. */
  forget() {
    this.#isThere = true
  }

  async submit() {
    const { shopId, day, printedDate } = this.input
    const request = {
      shopId,
      vendorId: this.vendor?.id,
      items: this.items.map((item) => {
        const { productId, quantity, costPrice: unitPrice, dutyFee } = item
        return { productId, quantity, unitPrice, totalPrice: worthOfLine(item), dutyFee }
      }),
      notes: this.notes.trim(),
      receiptNumber: this.number.trim(),
      receiptDate: day,
      printedDate,
      printedTotal: this.totals.total,
    }
    const t = this.app.get(Bhasha).of(countTexts)
    this.show(t.submitting)
    const sent = await sendPurchase(this.app, this.#sure, request, {
      photos: [...this.bill, ...this.gatePass],
      onUpload: (count) => this.show(count > 0 ? t.uploading(count) : t.submitting),
      isWanted: this.#isSameSession,
    })
    const isBooked = sent.end === 'saved' || this.#isThere
    if (sent.end !== 'unknown') await this.#counted.note?.(isBooked ? 'booked' : 'open')
    // Else the bill would be offered again, and booked twice.
    if (isBooked) await this.#noteForBill((drafts, key) => drafts.markSubmitted(key))
    else if (sent.end === 'refused' && this.#isNoted)
      await this.#noteForBill((drafts, key) => drafts.noteByHand(key, false))
    this.show('')
    return sent
  }

  /** Read from a bill, it may be open in another window, too. */
  async #isSentElsewhere(): Promise<boolean> {
    const { draftKey } = this.input
    const drafts = this.app.get(SmartPurchaseDraftService)
    const draft = draftKey && (await drafts.getDraft(draftKey).catch(() => undefined))
    return draft ? draft.status === 'submitted' || hasUnverifiedApply(draft) : false
  }

  async #noteForBill(note: (drafts: SmartPurchaseDraftService, key: string) => Promise<void>): Promise<void> {
    const { draftKey } = this.input
    if (!draftKey) return
    await note(this.app.get(SmartPurchaseDraftService), draftKey).catch((error) =>
      AppLogger.error('The phone can’t keep how a bill stands', error),
    )
  }

  private show(progress: string) {
    this.progress = progress
  }
}
