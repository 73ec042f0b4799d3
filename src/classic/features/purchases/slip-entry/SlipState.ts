import { observableRef, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { InApp } from '#core/InApp.ts'
import type { JsonFields } from '#core/json/JsonFields.ts'
import { makeState } from '#core/makeState.ts'
import { toPaise } from '#core/money/rupees.ts'
import { Entry } from '#core/pending/Entry.ts'
import type { BookingDay, FormDay } from '#core/pending/FormDay.ts'
import { footerCheck } from '#data/stock/purchases/footerCheck.ts'
import { type CreateStockPurchaseRequest, purchaseTotals } from '#data/stock/purchases/newPurchase.ts'
import { PurchaseBooking } from '#data/stock/purchases/PurchaseBooking.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import type { SlipInput } from './screens.ts'
import { slipTexts } from './texts/index.ts'
import { hasBegun, olderSlips, readTypedBill, type SlipProduct, type SlipVendor, type TypedBill } from './typedSlips.ts'

const PER_CASE = 12
const MARKED_MS = 2000
/** Where the total comes from, as the server keeps it: nobody has read it from a photo. */
const BY_HAND = 'haath se'

/** One line of the bill. */
export class PurchaseLine {
  readonly key = crypto.randomUUID()
  readonly product: SlipProduct
  readonly perCase = PER_CASE
  cases = 0
  bottles = 0
  /** Of one bottle, in rupees. undefined: nobody has said it. 0 is said of what comes free. */
  rate: number | undefined

  constructor(product: SlipProduct) {
    this.product = product
    this.rate = product.costPrice && product.costPrice > 0 ? product.costPrice : undefined
    makeState(this, { key: false, product: false, perCase: false })
  }

  get isRated(): boolean {
    return this.rate !== undefined
  }

  get amount(): number {
    return toPaise(this.bottles * (this.rate ?? 0)) / 100
  }

  setCases(cases: number) {
    this.cases = Math.trunc(cases)
    this.bottles = this.cases * PER_CASE
  }

  /** Loose bottles leave the cases as they are. */
  setBottles(bottles: number) {
    this.bottles = Math.trunc(bottles)
  }

  setRate(rate: number | undefined) {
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
  readonly entry: Entry<CreateStockPurchaseRequest>
  readonly #bill = new PurchaseBooking(this.app)

  constructor(app: App, input: SlipInput) {
    super(app)
    this.input = input
    this.entry = new Entry(app, {
      form: `slip|${input.shopId}`,
      typed: { read: () => this.#typed, bringBack: this.#bringBack },
      waits: hasBegun,
      day: {},
      request: this.#request,
      older: [olderSlips(input.shopId)],
      ...this.#bill.booking,
    })
    makeState(this, {
      input: false,
      entry: false,
      lines: observableRef,
      vendor: observableRef,
      marked: observableRef,
    })
  }

  get saving() {
    return this.entry.saving
  }

  get day(): BookingDay {
    return this.entry.day.day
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

  /** `purchase`: as the server has it, where that can be read. */
  async save() {
    const end = await this.entry.save()
    return { end, purchase: end === 'saved' ? this.#bill.purchase : undefined }
  }

  get #typed(): TypedBill {
    const { vendor, invoiceNo, footer } = this
    return {
      ...{ invoiceNo, footer, vendor: vendor && { id: vendor.id, name: vendor.name } },
      lines: this.lines.map(({ product, cases, bottles, rate }) => ({ product: shown(product), cases, bottles, rate })),
    }
  }

  #bringBack = (typed: JsonFields) => {
    const { lines, ...bill } = readTypedBill(typed)
    runInAction(() => {
      Object.assign(this, bill)
      this.lines = lines.map(({ product, ...counts }) => Object.assign(new PurchaseLine(product), counts))
    })
  }

  private unmark(line: PurchaseLine) {
    if (this.marked === line) this.marked = undefined
  }

  #request = ({ day }: FormDay): CreateStockPurchaseRequest => {
    const { input, vendor, invoiceNo, footer } = this
    return {
      shopId: input.shopId,
      vendorId: vendor?.id,
      items: this.lines.map(({ product, bottles, rate = 0, amount }) => ({
        productId: product.id,
        quantity: bottles,
        unitPrice: rate,
        totalPrice: amount,
      })),
      receiptDate: day,
      receiptNumber: invoiceNo || undefined,
      printedTotal: footer,
      receiptNotes: footer === undefined ? undefined : `parcha footer ${footer.toFixed(2)} (${BY_HAND})`,
    }
  }
}

const shown = ({ id, name, displayName, boldStart, boldLength, size, costPrice }: SlipProduct): SlipProduct => ({
  ...{ id, name, displayName, boldStart, boldLength, size, costPrice },
})
