import { observableRef, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { endAll } from '#core/async/endAll.ts'
import { InApp } from '#core/InApp.ts'
import { isJsonObject, JsonFields, type JsonObject } from '#core/json/JsonFields.ts'
import { makeState } from '#core/makeState.ts'
import type { Product } from '#data/stock/products/Product.ts'
import { effectiveStock } from '#data/stock/products/shownProducts.ts'
import { vendorIdOf, vendorNameOf } from '#data/stock/smart-purchase/applyRequest.ts'
import { FIRST_ADDED_NUMBER } from '#data/stock/smart-purchase/billFoot.ts'
import type { ParchaFile } from '#data/stock/smart-purchase/ParchaFile.ts'
import {
  fetchParchaOrder,
  getShopLearnedRate,
  type PastPurchaseAnswer,
  type ShopLearnedRate,
} from '#data/stock/smart-purchase/reviewCalls.ts'
import { chosenMatch, isNewToShop, rowValues } from '#data/stock/smart-purchase/rowValues.ts'
import type { PurchaseReviewData } from '#data/stock/smart-purchase/SmartPurchaseDraft.ts'
import {
  type PurchaseAlternative,
  type RowChange,
  readPurchaseItem,
  restoreDecisions,
  type SmartPurchaseItem,
} from '#data/stock/smart-purchase/SmartPurchaseItem.ts'
import type { OrphanGatePassRow, SmartPurchaseResult } from '#data/stock/smart-purchase/SmartPurchaseResult.ts'
import { writtenForm } from '#data/stock/smart-purchase/writtenForm.ts'
import { sizeMl } from '#data/stock/stock/bottleSize.ts'
import type { Stock } from '#data/stock/stock/Stock.ts'
import { duplicateGroups, merged } from './duplicates.ts'
import { gatePassRow } from './gatePassRow.ts'
import { NewProducts } from './NewProducts.ts'
import { ReviewFilters } from './ReviewFilters.ts'
import {
  billOrder,
  filtered,
  latestSaleOrder,
  pageOfRow,
  progressOf,
  reviewCounts,
  type SortMode,
  sizeBuckets,
} from './reviewOrder.ts'
import { isSettled, isUncertain, sizeOf } from './rowChecks.ts'

/** The purchase that is checked, as its screen holds it. */
export interface ReviewedPurchase {
  readonly shop: { readonly id: string } | undefined
  /** "Beer", or any other. */
  readonly category: string
  /** The shop's, as the screen was opened with them. */
  readonly products: readonly Product[]
  readonly stock: ReadonlyMap<string, Stock>
  readonly bills: readonly ParchaFile[]
  readonly gatePasses: readonly ParchaFile[]
  readonly result: SmartPurchaseResult | undefined
  /** The phone keeps the rows, and what `changeReview` has changed. */
  setItems(rows: readonly SmartPurchaseItem[]): void
  readonly review: PurchaseReviewData
  changeReview(part: Partial<PurchaseReviewData>): void
  /** After each change of a row: its draft is the only place where it stays. */
  saveSoon(): void
  /** Nothing may change now, also by work that was begun before. */
  readonly isLocked?: boolean
}

/** One read bill while it is checked. Every change of a row goes through `change`, which also has it kept. */
export class PurchaseReview extends InApp {
  readonly of: ReviewedPurchase
  /** Goods that the reading has missed. */
  added: readonly SmartPurchaseItem[]
  sort: SortMode = 'bill'
  positions: ReadonlyMap<string, number> = new Map()
  isOrderLoading = false
  isShown = false
  /** By product. */
  rates: ReadonlyMap<string, ShopLearnedRate> = new Map()
  readonly filters = new ReviewFilters()
  readonly newProducts: NewProducts
  readonly #isCurrent: () => boolean
  readonly #goods: ReadonlyMap<string, Product>

  constructor(app: App, of: ReviewedPurchase) {
    super(app)
    this.#isCurrent = app.session.sameAsNow()
    this.of = of
    const kept = listIn(of.review.more, ADDED_ITEMS).filter(isJsonObject)
    this.added = kept.map((one) => readPurchaseItem(new JsonFields(one)))
    restoreDecisions(this.added, kept)
    this.#goods = new Map(of.products.map((product) => [product.id, product]))
    this.newProducts = new NewProducts(app, {
      shopId: this.shopId,
      products: of.products,
      tried: isJsonObject(of.review.more[TRIED]) ? of.review.more[TRIED] : {},
      keep: (tried) => this.keep({ [TRIED]: tried }),
    })
    makeState(this, {
      of: false,
      added: observableRef,
      positions: observableRef,
      rates: observableRef,
      filters: false,
      newProducts: false,
    })
  }

  /** '' until one is chosen. */
  get shopId(): string {
    return this.of.shop?.id ?? ''
  }

  /** Those of the bill, then those taken over from the gate pass. */
  get rows(): readonly SmartPurchaseItem[] {
    return this.of.result?.items ?? []
  }

  get about() {
    const { result, review } = this.of
    return {
      // Only from there can he be changed, also when the reading knows no more than his id.
      vendorName: vendorIdOf(this.of) ? vendorNameOf(this.of) || '—' : result?.matchedVendorName,
      billNumber: review.billNumber || result?.invoiceNumber,
      billDate: result?.invoiceDate,
    }
  }

  /** Of all rows, whatever filter is on. Rows that weren't found, or are sure, hold nothing up. */
  get isReady(): boolean {
    // A product that may be there already would be made once more with the bill.
    const isOpen = (row: SmartPurchaseItem) => isUncertain(row) || this.newProducts.stateOf(row) !== 'idle'
    // Missing goods are made for the review itself.
    return this.newProducts.stateOf(this) === 'idle' && this.rows.every((row) => isSettled(row) || !isOpen(row))
  }

  get counts() {
    return reviewCounts(this.rows)
  }

  get progress() {
    return progressOf(this.rows, this.added)
  }

  get buckets() {
    return sizeBuckets(this.rows, this.of.category, this.stockOf)
  }

  /** What the filters leave, in the order of the bill, or in that of the last sale. */
  get shown(): readonly SmartPurchaseItem[] {
    const rows = billOrder(filtered(this.rows, this.filters, this.of.category))
    return this.sort === 'parcha' ? latestSaleOrder(rows, this.positions) : rows
  }

  private get duplicates() {
    return duplicateGroups(this.rows)
  }

  /** The places, from 1, of other rows with this one's product. */
  twinsOf(row: SmartPurchaseItem): readonly number[] {
    return this.duplicates.get(row) ?? []
  }

  /** The shop's bottles of the product as which a row is booked; undefined when the shop hasn't got that product. */
  stockOf(row: SmartPurchaseItem): number | undefined {
    const { chosenProductId = '' } = rowValues(row)
    if (chosenProductId === (row.productId ?? '')) return isNewToShop(row) ? undefined : row.currentStock
    const [product, stock] = [this.#goods.get(chosenProductId), this.of.stock.get(chosenProductId)]
    return product ? effectiveStock({ product, stock }) : (stock?.quantity ?? chosenMatch(row)?.currentStock)
  }

  /** The size of that product where the bill says another one. */
  otherSizeOf(row: SmartPurchaseItem): string | undefined {
    const size = this.#goods.get(rowValues(row).chosenProductId ?? '')?.size ?? chosenMatch(row)?.size ?? ''
    const [booked, billed] = [sizeMl(size), sizeOf(row)]
    return booked > 0 && billed > 0 && booked !== billed ? size : undefined
  }

  /** Rows of the gate pass that the bill lacks. */
  get orphans(): readonly OrphanGatePassRow[] {
    return this.allOrphans.filter((one) => !this.isTaken(one))
  }

  /** Two pages may have the same row number. */
  placeOf(orphan: OrphanGatePassRow): number {
    return this.allOrphans.indexOf(orphan)
  }

  private get allOrphans(): readonly OrphanGatePassRow[] {
    return this.of.result?.validation?.orphanGatePassRows ?? []
  }

  private isTaken(orphan: OrphanGatePassRow): boolean {
    const { more } = this.of.review
    const wasTaken = listIn(more, TAKEN_NUMBERS).includes(orphan.gatePassRowNumber)
    return wasTaken || listIn(more, TAKEN_PLACES).includes(this.placeOf(orphan))
  }

  change(row: SmartPurchaseItem, change: RowChange) {
    if (this.of.isLocked) return
    Object.assign(row, change)
    if (this.added.includes(row)) this.keepAdded(this.added)
    this.of.saveSoon()
  }

  skip(row: SmartPurchaseItem) {
    this.change(row, { userSkipped: true, userSelectedIndex: -1 })
  }

  restore(row: SmartPurchaseItem) {
    this.change(row, { userSkipped: false })
  }

  /** Answers how many there were. */
  skipAll(rows: readonly SmartPurchaseItem[]): number {
    for (const row of rows) this.change(row, { userSkipped: true })
    return rows.length
  }

  /** One that the server has proposed. What was mapped by hand before gives way, or it would be booked instead. */
  pickAlternative(row: SmartPurchaseItem, index: number) {
    const none = { userAddedProductId: undefined, userAddedBrandName: undefined }
    this.change(row, { ...none, userSelectedIndex: index, userSkipped: false })
  }

  switchTo(row: SmartPurchaseItem, { productId, brandName }: PurchaseAlternative) {
    this.map(row, { productId, name: brandName })
  }

  map(row: SmartPurchaseItem, { productId, name }: { readonly productId: string; readonly name: string }) {
    this.change(row, { userAddedProductId: productId, userAddedBrandName: name, userSkipped: false })
  }

  /** As an older bill tells. false: it names no product, and the row keeps what it had. */
  resolve(row: SmartPurchaseItem, { productId, productName, brandResolved }: PastPurchaseAnswer): boolean {
    if (!productId) return false
    this.change(row, { userSelectedIndex: -1 })
    this.map(row, { productId, name: productName || brandResolved })
    return true
  }

  /** The row has no product again, however it got one. */
  unmap(row: SmartPurchaseItem) {
    this.pickAlternative(row, -1)
  }

  confirm(row: SmartPurchaseItem, warning: string) {
    this.change(row, { confirmedWarnings: new Set([...row.confirmedWarnings, warning]) })
  }

  /** `place` from 1. The other row is left out afterwards. */
  mergeInto(row: SmartPurchaseItem, place: number) {
    const other = this.rows[place - 1]
    if (!other || other === row) return
    this.change(row, merged(row, other))
    this.change(other, { userSkipped: true })
  }

  add(item: SmartPurchaseItem) {
    this.keepAdded([...this.added, item])
  }

  remove(item: SmartPurchaseItem) {
    this.keepAdded(this.added.filter((one) => one !== item))
  }

  private keepAdded(added: readonly SmartPurchaseItem[]) {
    if (this.of.isLocked) return
    this.added = added
    this.keep({ [ADDED_ITEMS]: added.map(writtenForm) })
  }

  private keep(part: JsonObject) {
    this.of.changeReview({ more: { ...this.of.review.more, ...part } })
  }

  /** Once: a row that was taken over before stays as it is. */
  takeOver(orphan: OrphanGatePassRow, { productId, name }: { readonly productId: string; readonly name: string }) {
    if (this.of.isLocked || this.isTaken(orphan)) return
    const { products, stock } = this.of
    const highest = Math.max(FIRST_ADDED_NUMBER - 1, ...this.rows.map(({ rowNumber }) => rowNumber))
    const row = gatePassRow(orphan, {
      productId,
      name,
      product: products.find(({ id }) => id === productId),
      stock: stock.get(productId)?.quantity,
      rowNumber: highest + 1,
    })
    this.of.setItems([...this.rows, row])
    this.keep({ [TAKEN_PLACES]: [...listIn(this.of.review.more, TAKEN_PLACES), this.placeOf(orphan)] })
  }

  /** All rows of that product show that it has its photo. */
  attachPhoto(productId: string) {
    for (const row of this.rows) {
      if ((rowValues(row).resolvedProductId ?? row.productId) === productId) row.photoAttached = true
    }
  }

  /** Which of the bill's photos shows the row. */
  pageOf(row: SmartPurchaseItem): number {
    return pageOfRow(row, this.rows, this.of.bills.length)
  }

  /** false when there is no last sale to go by. */
  async sortBy(mode: SortMode): Promise<boolean> {
    this.sort = mode
    if (mode !== 'parcha' || this.positions.size > 0 || this.isOrderLoading || !this.shopId) return true
    this.isOrderLoading = true
    const positions = await fetchParchaOrder(this.app, this.shopId)
    runInAction(() => {
      this.positions = positions
      this.isOrderLoading = false
    })
    return positions.size > 0 || !this.#isCurrent()
  }

  /** Called while it is on the screen; the answer ends it. Whatever is answered later changes nothing. */
  start(): () => void {
    this.isShown = true
    return endAll([this.hide, this.loadRates()])
  }

  private hide() {
    this.isShown = false
  }

  private learn(rate: ShopLearnedRate, productId: string) {
    this.rates = new Map([...this.rates, [productId, rate]])
  }

  /** What the shop has paid before, product after product. */
  private loadRates(): () => void {
    let isWanted = true
    const load = async () => {
      for (const productId of new Set(this.rows.map((row) => row.productId))) {
        if (!productId || this.rates.has(productId)) continue
        const rate = await getShopLearnedRate(this.app, this.shopId, productId)
        if (!isWanted || !this.#isCurrent()) return
        if (rate) this.learn(rate, productId)
      }
    }
    void load()
    return () => {
      isWanted = false
    }
  }
}

/** Under these keys a draft keeps what is more than the bill's own rows. */
const ADDED_ITEMS = 'added_items'
const TAKEN_PLACES = 'added_gate_pass_places'
/** Bills that were begun in an older version have these. */
const TAKEN_NUMBERS = 'added_gate_pass_rows'
const TRIED = 'tried_products'

const listIn = (json: JsonObject, key: string): readonly unknown[] => {
  const value = json[key]
  return Array.isArray(value) ? value : []
}
