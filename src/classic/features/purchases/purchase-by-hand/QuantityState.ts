import { type ObservableMap, observable, observableRef, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { InApp } from '#core/InApp.ts'
import type { JsonFields, JsonObject } from '#core/json/JsonFields.ts'
import { AppLogger } from '#core/logging/AppLogger.ts'
import { makeState } from '#core/makeState.ts'
import { sumRupees } from '#core/money/rupees.ts'
import { Entry } from '#core/pending/Entry.ts'
import type { BookingDay } from '#core/pending/FormDay.ts'
import type { KeptPhoto } from '#core/pending/KeptPhoto.ts'
import { compareText } from '#core/text/compareText.ts'
import { kindOf, sizeOfProduct } from '#data/stock/products/goodsKind.ts'
import type { Product } from '#data/stock/products/Product.ts'
import { ProductService } from '#data/stock/products/ProductService.ts'
import { type SizeRange, sizeRangeOf, sizeRangesFor } from '#data/stock/products/sizeRanges.ts'
import type { BillPhoto } from '#data/stock/purchases/billPhotos.ts'
import type { CreateStockPurchaseRequest } from '#data/stock/purchases/newPurchase.ts'
import { goodsText, searchGoods } from '#data/stock/stock/findGoods.ts'
import type { Stock } from '#data/stock/stock/Stock.ts'
import { olderDeliveries } from './olderDeliveries.ts'
import { type CountedGoods, PurchaseSummaryState } from './PurchaseSummaryState.ts'
import { photosOfBill } from './photosOfBill.ts'
import { type ByHandInput, type PurchaseSummaryItem, worthOfLine } from './screens.ts'

const MOST_DIGITS = 10
const LAST = 99

const HEADINGS = ['recentlyPurchased', 'inStock', 'previouslyPurchased'] as const

/** How many bottles of what have come, and which of the goods are in view. */
export class QuantityState extends InApp implements CountedGoods {
  products: readonly Product[]
  /** undefined when it couldn't be had. */
  private stock: ReadonlyMap<string, Stock> | undefined
  /** As typed, by product id. They count wherever their product stands, also out of view. */
  readonly typed: ObservableMap<string, string>
  search = ''
  /** The label of a range of sizes. */
  range: string | undefined = undefined
  areRangesShown = false
  photos: readonly BillPhoto[]
  /** They show once the draft on the disk names them. */
  private wanted: readonly BillPhoto[] | undefined = undefined
  /** For which day it was begun: only there it waits. */
  private countedFor: string
  readonly input: ByHandInput
  readonly entry: Entry<CreateStockPurchaseRequest>
  readonly #summary: PurchaseSummaryState
  /** All that were ever here, by their path on this phone; by their size where that can't keep them. */
  readonly #known = new Map<string, BillPhoto>()
  readonly #paths = new WeakMap<Blob, string>()
  readonly #isWanted: (one: Product) => boolean

  constructor(app: App, input: ByHandInput) {
    super(app)
    const { shop, category, day, products, quantities } = input
    this.input = input
    this.countedFor = day
    const isBeer = category === 'Beer'
    // A bill may name both kinds: what was read from it must not go.
    this.#isWanted = (one) => isBeer === isOfBeer(one) || Boolean(quantities?.has(one.id))
    this.products = products.filter(this.#isWanted)
    this.stock = input.stock.size > 0 ? input.stock : undefined
    this.photos = photosOfBill(input)
    this.typed = observable.map([...(quantities ?? [])].map(([id, quantity]) => [id, String(quantity)] as const))
    this.#summary = new PurchaseSummaryState(app, input, this)
    this.entry = new Entry(app, {
      // A bill that was read has a draft of its own.
      form: quantities ? 'none' : `delivery|${shop.id}`,
      typed: {
        read: () => this.#entered,
        bringBack: this.#bringBack,
        photosIn: (typed) => [...typed.texts('photos'), ...typed.texts('gatePass')].filter(isPath),
        isWhole: () => [...this.wantedPhotos(), ...this.#summary.gatePass].every((one) => isPath(this.#keyOf(one))),
      },
      waits: (typed) => typed.text('day') === this.countedFor && typed.text('category') === category,
      // The page may stay open.
      day: quantities ? { kept: day } : { chosen: day },
      request: this.#summary.request,
      older: [olderDeliveries(shop.id)],
      ...this.#summary.booking,
    })
    makeState<this, 'stock' | 'wanted'>(this, {
      input: false,
      entry: false,
      typed: false,
      products: observableRef,
      stock: observableRef,
      photos: observableRef,
      wanted: observableRef,
    })
  }

  get day(): BookingDay {
    return this.entry.day.day
  }

  get isLocked(): boolean {
    return this.entry.saving.locked
  }

  /** The shop may have got some of what was read only after its goods were loaded. Answers how many are still unknown. */
  async findMissing(): Promise<number> {
    await this.completeGoods()
    return this.#missing.size
  }

  /** What was counted may be of goods that aren't listed here. false: they can't be had now, and would be left out. */
  completeGoods = async (): Promise<boolean> => {
    const missing = this.#missing
    if (missing.size === 0) return true
    const all = await this.app.get(ProductService).getAll(this.input.shop.id)
    runInAction(() => {
      this.products = [...this.products, ...(all ?? []).filter(({ id }) => missing.has(id))]
    })
    return all !== undefined
  }

  get #missing(): ReadonlySet<string> {
    const known = new Set(this.products.map(({ id }) => id))
    return new Set([...this.quantities.keys()].filter((id) => !known.has(id)))
  }

  /** A new shop gets its first brands while this page is open. */
  async loadGoods(): Promise<void> {
    const service = this.app.get(ProductService)
    const { id } = this.input.shop
    const [all, { data: stock }] = await Promise.all([
      // What is bought first stays on top.
      service.getAll(id, { purchasePriority: true }),
      service.getStock(id),
    ])
    runInAction(() => {
      // What was brought back may be of the other kind.
      if (all) this.products = all.filter((one) => this.#isWanted(one) || this.quantities.has(one.id))
      if (stock) this.stock = new Map(stock.map((one) => [one.productId, one]))
    })
  }

  get quantities(): ReadonlyMap<string, number> {
    const numbers = [...this.typed].map(([id, text]) => [id, Number(text) || 0] as const)
    return new Map(numbers.filter(([, quantity]) => quantity > 0))
  }

  /** The products that have come, in the order of the list. */
  get entries(): readonly { readonly product: Product; readonly quantity: number }[] {
    const { quantities } = this
    return this.products.flatMap((product) => {
      const quantity = quantities.get(product.id)
      return quantity ? { product, quantity } : []
    })
  }

  /** In rupees. */
  get total(): number {
    return sumRupees(this.summaryItems.map(worthOfLine))
  }

  /** The sizes that the shop has, with how many products. */
  get ranges(): readonly (SizeRange & { readonly count: number })[] {
    const counts = Map.groupBy(this.products, (product) => this.rangeOf(product))
    return sizeRangesFor(this.input.category).flatMap((range) => {
      const count = counts.get(range.label)?.length
      return count ? { ...range, count } : []
    })
  }

  get isNarrowed(): boolean {
    return this.search !== '' || this.range !== undefined
  }

  /** What is bought first comes first, in the server's own order, under headings. */
  get isGrouped(): boolean {
    return !this.isNarrowed && this.products.some(({ purchasePriority }) => purchasePriority !== undefined)
  }

  get visible(): readonly Product[] {
    if (this.isGrouped) return this.products
    const { search, range } = this
    const isMeant = searchGoods(search)
    const found = this.products.filter((product) => {
      const { name, displayName, brand, size } = product
      return (
        isMeant(goodsText(size, name, displayName, brand?.name)) &&
        (range === undefined || this.rangeOf(product) === range)
      )
    })
    return found.toSorted(byPriority)
  }

  /** In rupees: as the bill says, else what the shop has paid last. */
  costOf = ({ id, costPrice }: Product): number => this.input.meta?.get(id)?.costPrice ?? costPrice ?? 0

  /** undefined when the shop's stock couldn't be had. */
  stockOf = (id: string): number | undefined => this.stock && (this.stock.get(id)?.quantity ?? 0)

  quantityOf = (id: string): number => Number(this.typed.get(id)) || 0

  type(id: string, digits: string) {
    if (this.isLocked) return
    if (this.quantities.size === 0) this.countedFor = this.day
    this.typed.set(id, digits.slice(0, MOST_DIGITS))
  }

  step(id: string, quantity: number) {
    this.app.platform.haptics.light()
    this.type(id, quantity > 0 ? `${quantity}` : '')
  }

  find(text: string) {
    this.search = text
  }
  chooseRange(label: string | undefined) {
    this.range = label
  }
  showRanges(areShown: boolean) {
    this.areRangesShown = areShown
  }
  showAll() {
    this.search = ''
    this.range = undefined
  }

  /** With those that don't show yet. */
  wantedPhotos = (): readonly BillPhoto[] => this.wanted ?? this.photos

  /** They show once the draft on the disk names them: the phone may end the app in the next moment. */
  async setPhotos(photos: readonly BillPhoto[]): Promise<void> {
    if (this.isLocked) return
    this.wanted = photos
    for (const photo of photos) await this.keepPhoto(photo)
    await this.entry.work.keep?.().catch(() => {})
    runInAction(() => {
      // A page that takes long to write mustn't bring back one that was removed meanwhile.
      if (this.wanted !== photos) return
      this.photos = photos
      this.wanted = undefined
    })
  }

  keepPhoto = async (one: BillPhoto): Promise<void> => {
    const { photo } = one
    if (!this.input.quantities && !this.#paths.has(photo)) {
      const path = `purchase_bills/${crypto.randomUUID()}`
      await this.app.platform.files.write(path, photo).then(
        () => this.#paths.set(photo, path),
        (error) => AppLogger.error('A bill is attached that the phone can’t keep', error),
      )
    }
    this.#known.set(this.#keyOf(one), one)
  }

  get summaryItems(): readonly PurchaseSummaryItem[] {
    return this.entries.map(({ product, quantity }) => ({
      productId: product.id,
      name: product.name,
      size: product.size,
      costPrice: this.costOf(product),
      dutyFee: this.input.meta?.get(product.id)?.dutyPerBottle || (product.dutyFee ?? 0),
      quantity,
      amount:
        quantity === this.input.quantities?.get(product.id) ? this.input.meta?.get(product.id)?.amount : undefined,
      stock: this.stockOf(product.id),
      displayName: product.displayName || undefined,
      boldStart: product.boldStart,
      boldLength: product.boldLength,
    }))
  }

  toSummary = (): PurchaseSummaryState => this.#summary

  get #entered(): JsonObject {
    const { vendor, number, notes, hasTcs, gatePass } = this.#summary
    return {
      ...{ day: this.countedFor, category: this.input.category, number, notes, hasTcs },
      rows: [...this.quantities].map(([productId, quantity]) => ({ productId, quantity })),
      photos: this.wantedPhotos().map(this.#keyOf),
      gatePass: gatePass.map(this.#keyOf),
      vendor: vendor && { id: vendor.id, name: vendor.name },
    }
  }

  #keyOf = ({ photo }: BillPhoto): string => this.#paths.get(photo) ?? `${photo.size}`

  #bringBack = (typed: JsonFields, photos: readonly KeptPhoto[]) => {
    for (const { path, photo } of photos) {
      if (this.#known.has(path)) continue
      this.#paths.set(photo, path)
      this.#known.set(path, { photo })
    }
    const photosIn = (key: string) => typed.texts(key).flatMap((path) => this.#known.get(path) ?? [])
    const rows = typed.list('rows', (row) => [row.required('text', 'productId'), `${row.value('quantity')}`] as const)
    this.typed.replace(rows)
    this.photos = photosIn('photos')
    this.wanted = undefined
    this.countedFor = typed.text('day') ?? this.countedFor
    Object.assign(this.#summary, {
      vendor: typed.object('vendor', (one) => ({ id: one.required('text', 'id'), name: one.required('text', 'name') })),
      number: typed.text('number') ?? '',
      notes: typed.text('notes') ?? '',
      hasTcs: typed.value('hasTcs') !== false,
      gatePass: photosIn('gatePass'),
    })
  }

  private rangeOf(product: Product): string | undefined {
    return sizeRangeOf(this.input.category, sizeOfProduct(product))?.label
  }
}

const isPath = (key: string): boolean => key.includes('/')

const isOfBeer = ({ category }: Product): boolean => kindOf(category?.name ?? '') === 'Beer'

const byPriority = (a: Product, b: Product) =>
  (a.purchasePriority ?? LAST) - (b.purchasePriority ?? LAST) ||
  compareText(a.brand?.name ?? '', b.brand?.name ?? '') ||
  compareText(a.size, b.size)

export const headingOf = ({ purchasePriority = LAST }: Product) => HEADINGS[purchasePriority - 1] ?? 'otherProducts'
