/*
 * Holds a supplier's bill while it is typed and works out whether it may be saved. Each line makes
 * an amount from its bottles and rate; the amounts feed the totals and the comparison with the
 * footer, and that feeds isVerified, canSave and gateHint. These are all derived, so a change to a
 * line or the footer reaches them without a further call. save() sends the same amounts.
 */
import { makeAutoObservable, observableRef } from 'mobx'
import type { App } from '#core/App.ts'
import { ComparedSave } from '#core/pending/ComparedSave.ts'
import type { Product } from '#data/products/Product.ts'
import { footerCheck } from '#data/purchases/footerCheck.ts'
import { type CreateStockPurchaseRequest, purchaseTotals } from '#data/purchases/newPurchase.ts'
import type { PurchaseSave } from '#data/purchases/StockPurchaseProvider.ts'
import { sendPurchase } from '#data/purchases/sendPurchase.ts'
import type { Vendor } from '#data/suppliers/Vendor.ts'
import type { SlipInput } from './screens.ts'

const PER_CASE = 12
const MARKED_MS = 2000
/** Where the total comes from: nobody has read it from a photo. */
const BY_HAND = 'haath se'

/** One line of the bill. */
export class PurchaseLine {
  readonly key = crypto.randomUUID()
  readonly product: Product
  readonly perCase = PER_CASE
  cases = 0
  bottles = 0
  /** Of one bottle, in rupees. */
  rate: number

  constructor(product: Product) {
    this.product = product
    // A negative cost price becomes 0, which counts as no rate, so one has to be typed before the
    // bill can be saved.
    this.rate = Math.max(0, product.costPrice)
    makeAutoObservable(this, { key: false, product: false, perCase: false }, { autoBind: true })
  }

  get isRated(): boolean {
    return this.rate > 0
  }

  /**
   * Only bottles count, not cases: 3 cases set 36 bottles, and at a rate of 150 that is 5400.
   */
  get amount(): number {
    return this.isRated ? this.bottles * this.rate : 0
  }

  /**
   * Replaces the bottles too: 30 loose ones become 24 after setCases(2). A fraction is cut off, so
   * 2.7 counts as 2.
   */
  setCases(cases: number) {
    this.cases = Math.trunc(cases)
    this.bottles = this.cases * PER_CASE
  }

  /** Loose bottles leave the cases as they are. */
  setBottles(bottles: number) {
    this.bottles = Math.trunc(bottles)
  }

  setRate(rate: number) {
    this.rate = rate
  }
}

/** A bill that is typed. It can be saved once its lines come to the total at its foot. */
export class SlipState {
  lines: readonly PurchaseLine[] = []
  vendor: Vendor | undefined = undefined
  invoiceNo = ''
  footer: number | undefined = undefined
  /** The line that the user was sent to. */
  marked: PurchaseLine | undefined = undefined
  readonly input: SlipInput
  readonly #app: App
  readonly #sure: PurchaseSave

  constructor(app: App, input: SlipInput) {
    this.#app = app
    this.#sure = new ComparedSave(app)
    this.input = input
    // By reference, so `lines` has to be replaced and not changed in place, and a marked line can
    // be compared by identity.
    makeAutoObservable(
      this,
      { input: false, lines: observableRef, vendor: observableRef, marked: observableRef },
      { autoBind: true },
    )
  }

  get saving() {
    return this.#sure.saving
  }

  get amounts(): readonly number[] {
    return this.lines.map(({ amount }) => amount)
  }

  get totals() {
    return purchaseTotals(this.amounts)
  }

  get check() {
    return footerCheck(this.amounts, this.footer)
  }

  get footerSource(): string | undefined {
    return this.footer === undefined ? undefined : BY_HAND
  }

  /**
   * The length is asked for because `every` is true of an empty list.
   */
  get isAllRated(): boolean {
    return this.lines.length > 0 && this.lines.every(({ isRated }) => isRated)
  }

  get isVerified(): boolean {
    return this.isAllRated && this.check.state === 'match'
  }

  get canSave(): boolean {
    return this.vendor !== undefined && this.isVerified
  }

  /** Why it can't be saved yet, or that it can. */
  get gateHint(): string {
    // Goes through the conditions of canSave one by one, so the last line is reached only when
    // canSave is true. A new condition there needs its hint here.
    const { lines, check } = this
    if (lines.length === 0) return 'Pehle parche ki lines daalein'
    if (!this.isAllRated) return 'Har line ka rate bharne tak save band hai'
    if (!this.vendor) return 'Supplier chunne tak save band hai'
    if (check.state !== 'match') return 'Footer match hone tak save band hai'
    return check.tcs ? 'Footer TCS-sahit jod se mila — save khula' : 'Footer lines se mila — save khula'
  }

  /** The first without a rate, else the very first. */
  get lineToFix(): PurchaseLine | undefined {
    return this.lines.find(({ isRated }) => !isRated) ?? this.lines[0]
  }

  add(product: Product) {
    this.lines = [...this.lines, new PurchaseLine(product)]
  }
  remove(line: PurchaseLine) {
    this.lines = this.lines.filter((one) => one !== line)
  }
  setVendor(vendor: Vendor) {
    this.vendor = vendor
  }
  setInvoiceNo(text: string) {
    this.invoiceNo = text.trim()
  }
  setFooter(rupees: number) {
    this.footer = rupees
  }

  /** For a moment, unless another line has it by then. */
  mark(line: PurchaseLine) {
    this.marked = line
    this.#app.platform.clock.after(MARKED_MS, () => this.unmark(line))
  }

  save() {
    return sendPurchase(this.#app, this.#sure, this.#request())
  }

  /**
   * With A marked at 0 ms and B at 500, A's timer at 2000 finds B and leaves it; B goes at 2500.
   */
  private unmark(line: PurchaseLine) {
    if (this.marked === line) this.marked = undefined
  }

  /**
   * An empty invoice number is sent as undefined. A footer of 0 still gets its note, since only
   * undefined means that none was typed.
   */
  #request(): CreateStockPurchaseRequest {
    const { input, vendor, invoiceNo, footer } = this
    return {
      shopId: input.shopId,
      vendorId: vendor?.id,
      items: this.lines.map(({ product, bottles, rate, amount }) => ({
        productId: product.id,
        quantity: bottles,
        unitPrice: rate,
        totalPrice: amount,
      })),
      receiptDate: input.day,
      receiptNumber: invoiceNo || undefined,
      receiptNotes: footer === undefined ? undefined : `parcha footer ${footer.toFixed(2)} (${BY_HAND})`,
    }
  }
}
