import { type ObservableMap, observable, observableRef, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { DelayedSave } from '#core/drafts/DelayedSave.ts'
import { Work } from '#core/drafts/Work.ts'
import { InApp } from '#core/InApp.ts'
import { AppLogger } from '#core/logging/AppLogger.ts'
import { makeState } from '#core/makeState.ts'
import { sumRupees } from '#core/money/rupees.ts'
import { SentOnce } from '#core/pending/SentOnce.ts'
import type { ApiResponse } from '#core/server/ApiResponse.ts'
import { compareText } from '#core/text/compareText.ts'
import { addDays, type IsoDay, readIsoDay } from '#core/time/businessDay.ts'
import { kindOf, sizeOfProduct } from '#data/stock/products/goodsKind.ts'
import type { Product } from '#data/stock/products/Product.ts'
import { ProductService } from '#data/stock/products/ProductService.ts'
import { type SizeRange, sizeRangeOf, sizeRangesFor } from '#data/stock/products/sizeRanges.ts'
import { isAsRequested } from '#data/stock/purchases/newPurchase.ts'
import type { StockPurchase } from '#data/stock/purchases/StockPurchase.ts'
import { isStanding } from '#data/stock/purchases/StockPurchase.ts'
import { StockPurchaseProvider } from '#data/stock/purchases/StockPurchaseProvider.ts'
import type { BillPhoto } from '#data/stock/purchases/sendPurchase.ts'
import { hasTax } from '#data/stock/smart-purchase/billFoot.ts'
import { goodsText, searchGoods } from '#data/stock/stock/findGoods.ts'
import type { Stock } from '#data/stock/stock/Stock.ts'
import { countedDeliveries } from './countedDeliveries.ts'
import { type DeliveryStand, PurchaseSummaryState, type SaidOfDelivery } from './PurchaseSummaryState.ts'
import { photosOfBill } from './photosOfBill.ts'
import { type ByHandInput, type PurchaseSummaryItem, worthOfLine } from './screens.ts'

const MOST_DIGITS = 10
const LAST = 99
const PAUSE_MS = 500
/** On a bad line he is asked instead. */
const LOOK_MS = 10_000

const NOTHING_SAID: SaidOfDelivery = { vendor: undefined, number: '', notes: '', gatePass: [], hasTcs: true }

/** What its photos say already. */
const readOf = ({ vendor, number = '', foot }: ByHandInput): SaidOfDelivery => ({
  ...NOTHING_SAID,
  vendor,
  number,
  hasTcs: !foot || hasTax(foot),
})

const HEADINGS = ['recentlyPurchased', 'inStock', 'previouslyPurchased'] as const

/** How many bottles of what have come, and which of the goods are in view. */
export class QuantityState extends InApp {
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
  /** What was brought back may be booked already. */
  wasSent = false
  /** Whether it is: until that is known nothing goes out. */
  isLooking = false
  readonly input: ByHandInput
  readonly work: Work
  readonly #drafts: ReturnType<typeof countedDeliveries>
  readonly #keeping: DelayedSave
  /** Where the phone keeps each photo. */
  readonly #paths = new WeakMap<Blob, string>()
  readonly #isSameSession: () => boolean
  #isSending = false
  /** The purchases that equalled it before it was first sent. */
  #known: readonly string[] | undefined
  #wantedPhotos: readonly BillPhoto[] | undefined
  readonly #once: SentOnce
  #summary: PurchaseSummaryState | undefined
  readonly #isWanted: (one: Product) => boolean
  #said: SaidOfDelivery

  constructor(app: App, input: ByHandInput) {
    super(app)
    const { category, products, quantities = new Map<string, number>() } = input
    this.input = input
    this.#said = readOf(input)
    // A bill that was read may be entered from another window, too.
    this.#once = new SentOnce(app, input.draftKey ?? this.#key)
    this.#drafts = countedDeliveries(app)
    this.#isSameSession = app.session.sameAsNow()
    const isBeer = category === 'Beer'
    // A bill may name both kinds: what was read from it must not go.
    this.#isWanted = (one) => isBeer === isOfBeer(one) || quantities.has(one.id)
    this.products = products.filter(this.#isWanted)
    this.stock = input.stock.size > 0 ? input.stock : undefined
    this.photos = photosOfBill(input)
    this.typed = observable.map([...quantities].map(([id, quantity]) => [id, String(quantity)] as const))
    this.work = new Work(() => this.#entered)
    makeState<this, 'stock'>(this, {
      input: false,
      typed: false,
      products: observableRef,
      stock: observableRef,
      photos: observableRef,
    })
    const kept = this.#key === undefined ? undefined : this.work
    this.#keeping = new DelayedSave(PAUSE_MS, () => this.#keep(), app.platform.clock, kept)
  }

  /** The answer ends it, and keeps what was counted last. */
  keepOnLeaving(): () => void {
    return this.#keeping.saveOnLeaving(this.app.platform.lifecycle)
  }

  /** What was counted when the app ended, or when he went back. Answers when that was. */
  async bringBack(): Promise<Date | undefined> {
    void this.#drafts.dropExpired().catch(() => {})
    const counted = this.#key && (await this.#drafts.get(this.#key).catch(() => undefined))
    if (!counted) return undefined
    const { files } = this.app.platform
    const photosAt = async (paths: readonly string[]): Promise<BillPhoto[]> => {
      const read = paths.map(async (path) => {
        const photo = await files.read(path).catch(() => undefined)
        if (photo) this.#paths.set(photo, path)
        return photo
      })
      return (await Promise.all(read)).flatMap((photo) => (photo ? { photo } : []))
    }
    const { photoPaths, passPaths, vendor, number, notes, hasTcs } = counted
    const [photos, gatePass] = await Promise.all([photoPaths, passPaths].map(photosAt))
    // He has begun anew meanwhile.
    if (this.typed.size > 0 || this.photos.length > 0) return undefined
    this.#once.bringBack(counted)
    this.#said = { vendor, number, notes, hasTcs, gatePass: gatePass! }
    this.#known = counted.known
    runInAction(() => {
      this.typed.replace(counted.rows.map(({ productId, quantity }) => [productId, String(quantity)]))
      this.photos = photos!
      this.wasSent = counted.isSent
    })
    return counted.savedAt
  }

  /** The day of another delivery that may be booked already: it comes back only where that day is chosen. */
  async dayInDoubt(): Promise<IsoDay | undefined> {
    if (this.#key === undefined) return undefined
    const place = `${this.app.session.getUserId()}:${this.input.shop.id}:`
    const lying = await this.#drafts.entries(place).catch(() => [])
    const [key = ''] = lying.find(([key, { isSent }]) => isSent && key !== this.#key) ?? []
    return readIsoDay(key.slice(place.length).split(':')[0])
  }

  /**
   * What was sent is there for certain: the same goods on the same bill, and they have come since. Without a bill's number
   * nobody can say.
   */
  async isBooked(): Promise<boolean> {
    const { shop, day } = this.input
    const known = this.#known
    if (!known || !this.#said.number.trim()) return false
    this.look(true)
    const days = { shopId: shop.id, from: addDays(day, -1), to: addDays(day, 1) }
    const looking = this.app.get(StockPurchaseProvider).allPurchases(days)
    const all = await Promise.race([looking, this.app.platform.clock.wait(LOOK_MS)]).catch(() => undefined)
    this.look(false)
    // As it is now: what he has added meanwhile is in no book.
    const request = {
      vendorId: this.#said.vendor?.id,
      receiptNumber: this.#said.number.trim(),
      items: this.summaryItems,
    }
    const isNew = ({ id }: StockPurchase) => !known.includes(id)
    return all?.some((one) => isNew(one) && isStanding(one) && isAsRequested(one, request)) ?? false
  }

  /** He has found it among the purchases. */
  async startAnew(): Promise<void> {
    this.typed.clear()
    this.photos = []
    this.wasSent = false
    await this.#note('booked')
  }

  /** The shop may have got some of what was read only after its goods were loaded. Answers how many are still unknown. */
  async findMissing(): Promise<number> {
    const missing = () => {
      const known = new Set(this.products.map(({ id }) => id))
      return new Set([...this.quantities.keys()].filter((id) => !known.has(id)))
    }
    const wanted = missing()
    if (wanted.size === 0) return 0
    const all = (await this.app.get(ProductService).getAll(this.input.shop.id)) ?? []
    runInAction(() => {
      this.products = [...this.products, ...all.filter(({ id }) => wanted.has(id))]
    })
    return missing().size
  }

  /** A new shop gets its first brands while this page is open. */
  async loadGoods(): Promise<void> {
    const service = this.app.get(ProductService)
    const { id } = this.input.shop
    const [all, { data: stock }] = await Promise.all([service.getAll(id), service.getStock(id)])
    runInAction(() => {
      if (all) this.products = all.filter(this.#isWanted)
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
    this.typed.set(id, digits.slice(0, MOST_DIGITS))
    this.#keeping.soon()
  }

  step(id: string, quantity: number) {
    this.app.platform.haptics.light()
    this.typed.set(id, quantity > 0 ? `${quantity}` : '')
    this.#keeping.soon()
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
  wantedPhotos(): readonly BillPhoto[] {
    return this.#wantedPhotos ?? this.photos
  }

  /** They show once the draft on the disk names them: the phone may end the app in the next moment. */
  async setPhotos(photos: readonly BillPhoto[]): Promise<void> {
    this.#wantedPhotos = photos
    for (const { photo } of photos) if (this.#key && !this.#paths.has(photo)) await this.#write(photo)
    await this.#keep(photos).catch((error) => AppLogger.error('The phone can’t keep the bill of a delivery', error))
    runInAction(() => {
      // A page that takes long to write mustn't bring back one that was removed meanwhile.
      if (this.#wantedPhotos !== photos) return
      this.photos = photos
      this.#wantedPhotos = undefined
    })
    this.#keeping.soon()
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

  /** As it was left while nobody knows whether it has arrived: as a new delivery it would be booked twice. */
  toSummary(): PurchaseSummaryState {
    const { input, photos, summaryItems: items } = this
    const { shop, day, draftKey, foot, printedDate } = input
    if (this.#summary?.saving.state === 'unknown') return this.#summary
    this.#summary = new PurchaseSummaryState(
      this.app,
      { shopId: shop.id, day, items, photos, foot, printedDate, draftKey, mayBeBooked: this.wasSent },
      {
        note: this.#note,
        once: this.#once,
        work: this.work,
        count: (id, quantity) => this.type(id, quantity > 0 ? `${quantity}` : ''),
        setPhotos: this.setPhotos,
        say: this.#hear,
      },
      this.#said,
    )
    return this.#summary
  }

  get #entered() {
    const { gatePass, ...said } = this.#said
    const sizesOf = (photos: readonly BillPhoto[]) => photos.map(({ photo }) => photo.size)
    return { rows: [...this.quantities], photos: sizesOf(this.photos), gatePass: sizesOf(gatePass), ...said }
  }

  #hear = async (said: SaidOfDelivery): Promise<void> => {
    this.#said = said
    for (const { photo } of said.gatePass) if (this.#key && !this.#paths.has(photo)) await this.#write(photo)
    this.#keeping.soon()
  }

  /** A bill that was read has a draft of its own. */
  get #key(): string | undefined {
    const { shop, day, category, quantities } = this.input
    const userId = this.app.session.getUserId()
    return userId && !quantities ? `${userId}:${shop.id}:${day}:${category}` : undefined
  }

  #note = async (stand: DeliveryStand, known?: readonly string[]): Promise<ApiResponse | undefined> => {
    // Of two tries the first may have arrived.
    if (stand === 'sent' && !this.wasSent) this.#known = known
    this.#isSending = stand === 'sent'
    const { id } = this.#once
    if (stand === 'booked') {
      this.#said = NOTHING_SAID
      this.#once.beginAnew()
    }
    this.#keeping.cancel()
    const key = this.#key
    if (!key || !this.#isSameSession()) return undefined
    const noting = stand === 'booked' ? this.#drafts.removeEntry(key, id) : this.#keep()
    await noting.catch((error) => AppLogger.error('The phone can’t keep how a delivery stands', error))
    return undefined
  }

  async #keep(photos = this.photos): Promise<void> {
    const key = this.#key
    if (!key || !this.#isSameSession() || this.#once.isSentElsewhere) return
    const rows = [...this.quantities].map(([productId, quantity]) => ({ productId, quantity }))
    const pathsOf = (some: readonly BillPhoto[]) => some.flatMap(({ photo }) => this.#paths.get(photo) ?? [])
    const photoPaths = pathsOf(photos)
    const { gatePass, vendor, number, notes, hasTcs } = this.#said
    if (rows.length + photoPaths.length === 0) return this.#drafts.remove(key)
    const isSent = this.#isSending || this.wasSent
    return this.#drafts.save(key, {
      id: this.#once.id,
      rows,
      photoPaths,
      passPaths: pathsOf(gatePass),
      vendor: vendor && { id: vendor.id, name: vendor.name },
      number,
      notes,
      hasTcs,
      isSent,
      known: this.#known,
      savedAt: this.app.platform.clock.now(),
    })
  }

  async #write(photo: Blob): Promise<void> {
    const path = `purchase_bills/${crypto.randomUUID()}`
    await this.app.platform.files.write(path, photo).then(
      () => this.#paths.set(photo, path),
      (error) => AppLogger.error('A bill is attached that the phone can’t keep', error),
    )
  }

  private look(isLooking: boolean) {
    this.isLooking = isLooking
  }

  private rangeOf(product: Product): string | undefined {
    return sizeRangeOf(this.input.category, sizeOfProduct(product))?.label
  }
}

const isOfBeer = ({ category }: Product): boolean => kindOf(category?.name ?? '') === 'Beer'

const byPriority = (a: Product, b: Product) =>
  (a.purchasePriority ?? LAST) - (b.purchasePriority ?? LAST) ||
  compareText(a.brand?.name ?? '', b.brand?.name ?? '') ||
  compareText(a.size, b.size)

export const headingOf = ({ purchasePriority = LAST }: Product) => HEADINGS[purchasePriority - 1] ?? 'otherProducts'
