import { observableRef } from 'mobx'
import type { App } from '#core/App.ts'
import { InApp } from '#core/InApp.ts'
import { AppLogger } from '#core/logging/AppLogger.ts'
import { makeState } from '#core/makeState.ts'
import { formatExactRupees } from '#core/money/rupees.ts'
import type { Booking } from '#core/pending/Booking.ts'
import type { Entry } from '#core/pending/Entry.ts'
import type { FormDay } from '#core/pending/FormDay.ts'
import { SENT_ELSEWHERE } from '#core/pending/SureSave.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import type { Vendor } from '#data/money/suppliers/Vendor.ts'
import { type BillPhoto, uploadBill } from '#data/stock/purchases/billPhotos.ts'
import { type CreateStockPurchaseRequest, purchaseTotals } from '#data/stock/purchases/newPurchase.ts'
import { PurchaseBooking } from '#data/stock/purchases/PurchaseBooking.ts'
import { hasTax, isAsPrinted } from '#data/stock/smart-purchase/billFoot.ts'
import { hasUnverifiedApply } from '#data/stock/smart-purchase/SmartPurchaseDraft.ts'
import { SmartPurchaseDraftService } from '#data/stock/smart-purchase/SmartPurchaseDraftService.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { type ByHandInput, type PurchaseSummaryItem, worthOfLine } from './screens.ts'
import { countTexts } from './texts/index.ts'

/** Not all photos of the bill have arrived, so nothing was sent. */
export const NOT_UPLOADED = 'bill_not_uploaded'

/** What the page before this one holds: he may go back for a product that he has forgotten. */
export interface CountedGoods {
  readonly summaryItems: readonly PurchaseSummaryItem[]
  readonly photos: readonly BillPhoto[]
  readonly wantedPhotos: () => readonly BillPhoto[]
  readonly setPhotos: (photos: readonly BillPhoto[]) => unknown
  /** Ends when the phone has it. */
  readonly keepPhoto: (photo: BillPhoto) => Promise<void>
  /** false: some of what was counted can't be had now. */
  readonly completeGoods: () => Promise<boolean>
  readonly type: (productId: string, bottles: string) => void
  readonly entry: Entry<CreateStockPurchaseRequest>
}

/** What is said of a delivery besides its products and its bill. */
type SaidOfDelivery = Pick<PurchaseSummaryState, 'vendor' | 'number' | 'notes' | 'gatePass' | 'hasTcs'>

type SummaryAbout = Pick<ByHandInput, 'shop' | 'vendor' | 'number' | 'foot' | 'printedDate' | 'draftKey'>

/** A delivery before it is sent: its products, its bill and who has brought it. */
export class PurchaseSummaryState extends InApp {
  vendor: Pick<Vendor, 'id' | 'name'> | undefined
  number: string
  notes = ''
  /** Some suppliers print no tax: their bill is owed as it is. */
  hasTcs: boolean
  gatePass: readonly BillPhoto[] = []
  /** What everybody waits for; "" when nothing is on its way. */
  progress = ''
  readonly input: SummaryAbout
  readonly #counted: CountedGoods
  readonly #bill = new PurchaseBooking(this.app)
  /** The bill's draft says that it is on its way from here. */
  #isNoted = false

  /** It begins with what the bill's photos say already. */
  constructor(app: App, input: SummaryAbout, counted: CountedGoods) {
    super(app)
    const { vendor, number = '', foot } = input
    this.input = input
    this.#counted = counted
    this.vendor = vendor
    this.number = number
    this.hasTcs = !foot || hasTax(foot)
    makeState(this, { input: false, booking: false, vendor: observableRef, gatePass: observableRef })
  }

  get items(): readonly PurchaseSummaryItem[] {
    return this.#counted.summaryItems
  }

  /** What may have arrived has to be settled here, also where its goods can't be had any more. */
  get isEmpty(): boolean {
    return this.items.length === 0 && !this.locked
  }

  get bill(): readonly BillPhoto[] {
    return this.#counted.photos
  }

  get entry() {
    return this.#counted.entry
  }

  get saving() {
    return this.entry.saving
  }

  get locked(): boolean {
    return this.saving.locked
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
    if (!this.locked) this.#counted.setPhotos(photos)
  }
  async setGatePass(gatePass: readonly BillPhoto[]): Promise<void> {
    for (const photo of gatePass) await this.#counted.keepPhoto(photo)
    this.say({ gatePass })
  }

  /** Without any bottle it goes. */
  setQuantity({ productId }: PurchaseSummaryItem, quantity: number) {
    this.#counted.type(productId, quantity > 0 ? `${quantity}` : '')
  }

  private say(part: Partial<SaidOfDelivery>) {
    if (!this.locked) Object.assign(this, part)
  }

  /** `purchase`: as the server has it, where that can be read. */
  async submit() {
    const { saving } = this
    const end = await this.entry.save()
    this.show('')
    // Else the bill would be offered again, and booked twice.
    if (saving.there) await this.#noteForBill((drafts, key) => drafts.markSubmitted(key))
    else if (end === 'refused' && this.#isNoted) await this.#noteForBill((drafts, key) => drafts.noteByHand(key, false))
    if (end === 'refused') this.#isNoted = false
    return { end, purchase: end === 'saved' ? this.#bill.purchase : undefined }
  }

  readonly request = async (
    { day }: FormDay,
    wasSent: boolean,
  ): Promise<CreateStockPurchaseRequest | ApiResponse<number>> => {
    if (!wasSent && (await this.#isSentElsewhere())) return ApiResponse.notSent(SENT_ELSEWHERE)
    const isWhole = await this.#counted.completeGoods()
    if (!wasSent) {
      if (!isWhole) return ApiResponse.notSent()
      const t = this.app.get(Bhasha).of(countTexts)
      const missing = await uploadBill(this.app, this.#photos, (count) => this.show(t.uploading(count)))
      if (missing > 0)
        return new ApiResponse({ success: false, code: NOT_UPLOADED, data: missing, mayHaveArrived: false })
      this.show(t.submitting)
    }
    return {
      shopId: this.input.shop.id,
      vendorId: this.vendor?.id,
      items: this.items.map((item) => {
        const { productId, quantity, costPrice: unitPrice, dutyFee } = item
        return { productId, quantity, unitPrice, totalPrice: worthOfLine(item), dutyFee }
      }),
      notes: this.notes.trim(),
      receiptNumber: this.number.trim(),
      receiptDate: day,
      printedDate: this.input.printedDate,
      printedTotal: this.totals.total,
      receiptImages: this.#addresses,
    }
  }

  readonly booking: Booking<CreateStockPurchaseRequest> = {
    ...this.#bill.booking,
    send: async (request, id, first) => {
      // What an older version has left doesn't say where they are.
      const mustUpload = this.#photos.length > 0 && !request.receiptImages?.length
      if (mustUpload && (await uploadBill(this.app, this.#photos)) > 0) return ApiResponse.notSent()
      const receiptImages = mustUpload ? this.#addresses : request.receiptImages
      await this.#noteForBill((drafts, key) => drafts.noteByHand(key, true))
      this.#isNoted = true
      return this.#bill.booking.send({ ...request, receiptImages }, id, first)
    },
    onSaved: () => {
      this.#bill.booking.onSaved?.()
      void this.#noteForBill((drafts, key) => drafts.markSubmitted(key))
    },
  }

  get #photos(): readonly BillPhoto[] {
    return [...this.#counted.wantedPhotos(), ...this.gatePass]
  }

  get #addresses(): readonly string[] {
    return this.#photos.flatMap(({ address }) => address ?? [])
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
