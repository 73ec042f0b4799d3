import { observableRef, reaction, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { endAll } from '#core/async/endAll.ts'
import { DelayedSave } from '#core/drafts/DelayedSave.ts'
import { Work } from '#core/drafts/Work.ts'
import { InApp } from '#core/InApp.ts'
import { AppLogger } from '#core/logging/AppLogger.ts'
import { makeState } from '#core/makeState.ts'
import { toPaise } from '#core/money/rupees.ts'
import { ComparedSave } from '#core/pending/ComparedSave.ts'
import { type BookingDay, FormDay } from '#core/pending/FormDay.ts'
import { SentOnce } from '#core/pending/SentOnce.ts'
import { footerCheck } from '#data/stock/purchases/footerCheck.ts'
import { type CreateStockPurchaseRequest, purchaseTotals } from '#data/stock/purchases/newPurchase.ts'
import type { PurchaseSave } from '#data/stock/purchases/StockPurchaseProvider.ts'
import { sendPurchase } from '#data/stock/purchases/sendPurchase.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import type { SlipInput } from './screens.ts'
import { slipTexts } from './texts/index.ts'
import { type SlipProduct, type SlipVendor, type TypedBill, typedSlips } from './typedSlips.ts'

const PER_CASE = 12
const MARKED_MS = 2000
const PAUSE_MS = 500
/** Where the total comes from, as the server keeps it: nobody has read it from a photo. */
const BY_HAND = 'haath se'

/** One line of the bill. */
export class PurchaseLine {
  readonly key = crypto.randomUUID()
  readonly product: SlipProduct
  readonly perCase = PER_CASE
  cases = 0
  bottles = 0
  /** Of one bottle, in rupees. */
  rate: number

  constructor(product: SlipProduct) {
    this.product = product
    this.rate = Math.max(0, product.costPrice ?? 0)
    makeState(this, { key: false, product: false, perCase: false })
  }

  get isRated(): boolean {
    return this.rate > 0
  }

  get amount(): number {
    return this.isRated ? toPaise(this.bottles * this.rate) / 100 : 0
  }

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
export class SlipState extends InApp {
  lines: readonly PurchaseLine[] = []
  vendor: SlipVendor | undefined = undefined
  invoiceNo = ''
  footer: number | undefined = undefined
  /** The line that the user was sent to. */
  marked: PurchaseLine | undefined = undefined
  readonly input: SlipInput
  readonly work: Work
  readonly #sure: PurchaseSave
  readonly #drafts: ReturnType<typeof typedSlips>
  readonly #keeping: DelayedSave
  readonly #key: string
  readonly #isSameSession: () => boolean
  readonly #day: FormDay
  readonly #once: SentOnce
  #isOver = false

  constructor(app: App, input: SlipInput) {
    super(app)
    this.#drafts = typedSlips(app)
    this.#key = `${app.session.getUserId()}:${input.shopId}`
    this.#once = new SentOnce(app, `typed-bill|${this.#key}`)
    this.#sure = new ComparedSave(app, { once: this.#once })
    this.#sure.keep = () => this.#keep().catch(() => {})
    this.#isSameSession = app.session.sameAsNow()
    this.input = input
    this.#day = new FormDay(app).begin()
    this.work = new Work(() => this.typed)
    makeState(this, { input: false, lines: observableRef, vendor: observableRef, marked: observableRef })
    this.#keeping = new DelayedSave(PAUSE_MS, () => this.#keep(), app.platform.clock, this.work)
  }

  /** The answer ends it, and keeps what was typed last. */
  start(): () => void {
    void this.bringBack()
    const stopHearing = reaction(
      () => this.typed,
      () => this.#keeping.soon(),
    )
    return endAll([stopHearing, this.#keeping.saveOnLeaving(this.app.platform.lifecycle)])
  }

  /** What was typed when the app ended, or when he went back. One that was on its way stays as it was. */
  async bringBack(): Promise<void> {
    void this.#drafts.dropExpired().catch(() => {})
    const typed = await this.#drafts.get(this.#key).catch(() => undefined)
    // He has begun anew meanwhile.
    if (!typed || !this.isEmpty) return
    const { id, day, lines, vendor, invoiceNo, footer, before } = typed
    this.#once.bringBack({ id, isSent: before !== undefined })
    runInAction(() => {
      Object.assign(this, { vendor, invoiceNo, footer })
      this.lines = lines.map(({ product, ...counts }) => Object.assign(new PurchaseLine(product), counts))
      this.#day.choose(day)
      if (!before) return
      this.#sure.resume(
        id,
        before.map((id) => ({ id })),
      )
    })
  }

  get saving() {
    return this.#sure.saving
  }

  get day(): BookingDay {
    return this.#day.day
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

  get isAllRated(): boolean {
    return this.lines.length > 0 && this.lines.every(({ isRated }) => isRated)
  }

  get isVerified(): boolean {
    return this.isAllRated && this.check.state === 'match'
  }

  get canSave(): boolean {
    return this.vendor !== undefined && this.hasBottles && this.isVerified
  }

  /** One line of the bill may have none, and nothing was bought without any. */
  private get hasBottles(): boolean {
    return this.lines.some(({ bottles }) => bottles > 0)
  }

  /** Why it can't be saved yet, or that it can. */
  get gateHint(): string {
    const { lines, check } = this
    const t = this.app.get(Bhasha).of(slipTexts)
    if (lines.length === 0) return t.needsLines
    if (!this.isAllRated) return t.needsRates
    if (!this.hasBottles) return t.needsBottles
    if (!this.vendor) return t.needsSupplier
    if (check.state !== 'match') return t.needsMatch
    return check.tcs ? t.isFreeWithTcs : t.isFree
  }

  /** The first without a rate, else the very first. */
  get lineToFix(): PurchaseLine | undefined {
    return this.lines.find(({ isRated }) => !isRated) ?? this.lines[0]
  }

  add(product: SlipProduct): PurchaseLine {
    const line = new PurchaseLine(product)
    this.lines = [...this.lines, line]
    return line
  }
  remove(line: PurchaseLine) {
    this.lines = this.lines.filter((one) => one !== line)
  }
  setVendor(vendor: SlipVendor) {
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
    this.app.platform.clock.after(MARKED_MS, () => this.unmark(line))
  }

  async save() {
    const sent = await sendPurchase(this.app, this.#sure, this.#request())
    if (sent.end === 'saved') {
      this.#keeping.cancel()
      await this.#drafts.removeEntry(this.#key, this.#once.id).catch(() => {})
    } else if (sent.end === 'refused') {
      this.#keeping.soon()
      // An app that ends now would bring it back locked, as one that may be booked.
      await this.#keeping.now().catch(() => {})
    }
    return sent
  }

  /** A colleague has entered the same bill: nothing of it comes back. */
  forget() {
    this.#isOver = true
    this.#keeping.cancel()
    void this.#drafts.removeEntry(this.#key, this.#once.id).catch(() => {})
  }

  private get isEmpty(): boolean {
    const { lines, vendor, invoiceNo, footer } = this
    return lines.length === 0 && !vendor && !invoiceNo && footer === undefined
  }

  private get typed(): Omit<TypedBill, 'id' | 'before' | 'savedAt'> {
    const { day, vendor, invoiceNo, footer } = this
    return {
      ...{ day, invoiceNo, footer, vendor: vendor && { id: vendor.id, name: vendor.name } },
      lines: this.lines.map(({ product, cases, bottles, rate }) => ({ product: shown(product), cases, bottles, rate })),
    }
  }

  async #keep(): Promise<void> {
    const { saving, before } = this.#sure
    if (!this.#isSameSession() || this.#isOver || saving.state === 'saved' || this.#once.isSentElsewhere) return
    if (this.isEmpty) return this.#drafts.remove(this.#key)
    const sentAfter = saving.locked ? before?.map(({ id }) => id) : undefined
    const savedAt = this.app.platform.clock.now()
    await this.#drafts
      .save(this.#key, { id: this.#once.id, ...this.typed, before: sentAfter, savedAt })
      .catch((error) => {
        AppLogger.error('The phone can’t keep a bill that is typed', error)
        throw error
      })
  }

  private unmark(line: PurchaseLine) {
    if (this.marked === line) this.marked = undefined
  }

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
      receiptDate: this.day,
      receiptNumber: invoiceNo || undefined,
      printedTotal: footer,
      receiptNotes: footer === undefined ? undefined : `parcha footer ${footer.toFixed(2)} (${BY_HAND})`,
    }
  }
}

const shown = ({ id, name, displayName, boldStart, boldLength, size, costPrice }: SlipProduct): SlipProduct => ({
  ...{ id, name, displayName, boldStart, boldLength, size, costPrice },
})
