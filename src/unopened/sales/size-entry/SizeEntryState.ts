import { observable, observableRef, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { Load } from '#core/async/Load.ts'
import { PagedLoad } from '#core/async/PagedLoad.ts'
import { DelayedSave } from '#core/drafts/DelayedSave.ts'
import { InApp } from '#core/InApp.ts'
import { AppLogger } from '#core/logging/AppLogger.ts'
import { makeState } from '#core/makeState.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import { isFound } from '#core/text/isFound.ts'
import { DailySalesProvider } from '#data/sales/sale-entry/DailySalesProvider.ts'
import type { DailySalesDraft, DraftProductItem } from '#data/sales/sale-entry/SaleDraft.ts'
import { totalOfItems } from '#data/sales/sale-entry/SaleRequest.ts'
import { uploadSaleImages } from '#data/sales/sale-entry/saleEntryCalls.ts'
import type { DailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'
import { salesOfDay } from '#data/sales/sales/dailySalesCalls.ts'
import { isInBooks } from '#data/sales/sales/dayTotals.ts'
import type { SalePayment } from '#data/sales/sales/SalePayment.ts'
import type { Product } from '#data/stock/products/Product.ts'
import { ProductService } from '#data/stock/products/ProductService.ts'
import { sizeKey } from '#data/stock/stock/bottleSize.ts'
import type { SizeEntryInput } from './screens.ts'
import { sizesInOrder } from './sizeKeys.ts'

const PAGE = 200
const MOST_PAGES = 15
/** Of one size; the search finds the others. */
const SHOWN = 30
const PAUSE_MS = 500

/** A day's sale that is typed size by size. It shares its draft with the entry by product: it is the same day. */
export class SizeEntryState extends InApp {
  readonly sale: DailySalesProvider
  readonly sizes: Load<readonly string[]>
  /** The day's sheets that count. */
  readonly earlier: Load<readonly DailySalesRecord[]>
  readonly goods: PagedLoad<Product>
  size = ''
  search = ''
  /** Nothing may be typed before the draft is there. */
  isReady = false
  /** What was confirmed is about to go: a number that came now would be seen, and in no sheet. */
  isSending = false
  /** Photos of the bill without which the sale went out. */
  missingPhotos = 0
  /** Something was typed since the payment was told. */
  isChanged = true
  /** Bottles by product id. */
  private readonly typed = observable.map<string, number>()
  /** Sold when the size was opened: while somebody types, nothing may move. */
  private soldFirst: ReadonlySet<string> = new Set()
  readonly #stock: Load<ReadonlyMap<string, number>>
  readonly #saving: DelayedSave

  constructor(app: App, { shopId, day }: SizeEntryInput) {
    super(app)
    const service = app.get(ProductService)
    this.sale = new DailySalesProvider(app, { shopId, day })
    this.sizes = new Load<readonly string[]>(app, async () => {
      const { data = [] } = await service.getAvailableSizes({ shopId })
      const sizes = sizesInOrder(data.flatMap(({ size, productCount }) => (productCount > 0 ? size : [])))
      if (sizes.length > 0) return sizes
      const answer = await service.getProducts({ shopId, limit: PAGE, isActive: true })
      const products = answer.data?.products
      return new ApiResponse({ ...answer, data: products && sizesInOrder(products.map(({ size }) => size)) })
    })
    this.earlier = new Load(app, async () => {
      const found = await salesOfDay(app.get(ApiClient), shopId, day)
      return found?.records.filter(isInBooks)
    })
    this.goods = new PagedLoad<Product>(
      app,
      async (page = 1) => {
        const answer = await service.getProducts({ shopId, limit: PAGE, page, isActive: true })
        const { data } = answer
        if (!data) return answer
        const isLast = page === MOST_PAGES || page * PAGE >= data.total || data.products.length === 0
        return { items: data.products, next: isLast ? undefined : page + 1 }
      },
      ({ id }) => id,
    )
    this.#stock = new Load(app, async () => {
      const { data } = await service.getStock(shopId)
      return data && new Map(data.map(({ productId, quantity }) => [productId, quantity]))
    })
    this.#saving = new DelayedSave(PAUSE_MS, () => this.keepDraft(), app.platform.clock)
    makeState<this, 'typed' | 'soldFirst'>(this, {
      sale: false,
      sizes: false,
      earlier: false,
      goods: false,
      typed: false,
      soldFirst: observableRef,
    })
  }

  /** Answers the draft that was found. */
  async load(): Promise<DailySalesDraft | undefined> {
    void this.earlier.load()
    void this.loadSizes()
    void this.loadGoods()
    const draft = await this.sale.restoreDraft().catch(() => undefined)
    runInAction(() => {
      if (draft) this.typed.replace(Object.entries(draft.quantities))
      this.soldFirst = this.sold
      this.isReady = true
    })
    return draft
  }

  async loadSizes(): Promise<void> {
    await this.sizes.load()
    const [first = ''] = this.sizes.value ?? []
    runInAction(() => {
      this.size ||= first
    })
  }

  /** All pages, or those that are still missing. */
  async loadGoods(): Promise<void> {
    const { goods } = this
    if (goods.isLoading || goods.isLoadingMore) return
    if (!goods.value) await Promise.all([goods.load(), this.#stock.load()])
    if (!goods.hasFailed)
      do await goods.loadMore()
      while (goods.hasMore && !goods.hasMoreFailed)
  }

  saveOnLeaving(): () => void {
    return this.#saving.saveOnLeaving(this.app.platform.lifecycle)
  }

  get locked(): boolean {
    return !this.isReady || this.isSending || this.sale.saving.locked
  }

  get lines(): readonly Product[] {
    const own = this.bySize.get(sizeKey(this.size)) ?? []
    return [...own.filter(({ id }) => this.soldFirst.has(id)), ...own.filter(({ id }) => !this.soldFirst.has(id))]
  }

  get visible(): readonly Product[] {
    const { search, lines } = this
    if (!search.trim()) return lines.slice(0, SHOWN)
    return lines.filter(({ displayName, name, brand }) => isFound(search, displayName, name, brand?.name))
  }

  get hiddenCount(): number {
    return Math.max(0, this.lines.length - SHOWN)
  }

  bottlesOf = (id: string): number => this.typed.get(id) ?? 0

  stockOf = ({ id, currentStock }: Product): number => Math.max(0, this.#stock.value?.get(id) ?? currentStock ?? 0)

  get items(): readonly DraftProductItem[] {
    return this.sale.itemsFor(new Map(this.typed), this.goods.value ?? [])
  }
  get total(): number {
    return totalOfItems(this.items)
  }
  get itemsOfSize(): readonly DraftProductItem[] {
    return this.items.filter(({ size }) => sizeKey(size) === sizeKey(this.size))
  }
  get filledSizes(): ReadonlySet<string> {
    const sold = new Set(this.items.map(({ size }) => sizeKey(size)))
    return new Set(this.sizes.value?.filter((size) => sold.has(sizeKey(size))))
  }

  /** Typed before, and on no list of the shop any more: no size shows them, and the server may refuse all for their sake. */
  get unlisted(): readonly DraftProductItem[] {
    const { value, hasMore, hasMoreFailed } = this.goods
    const isWhole = value && !hasMore && !hasMoreFailed && value.length < MOST_PAGES * PAGE
    if (!isWhole) return []
    const listed = new Set(value.map(({ id }) => id))
    return this.items.filter(({ productId }) => !listed.has(productId))
  }

  dropUnlisted() {
    for (const { productId } of this.unlisted) this.type(productId, 0)
  }

  /** The one that comes after this; undefined on the last. */
  get nextSize(): string | undefined {
    const sizes = this.sizes.value ?? []
    return sizes[sizes.indexOf(this.size) + 1]
  }

  chooseSize(size: string) {
    if (size === this.size) return
    this.size = size
    this.search = ''
    this.soldFirst = this.sold
  }

  find(text: string) {
    this.search = text
  }

  type(id: string, bottles: number) {
    if (this.locked) return
    this.typed.set(id, bottles)
    this.isChanged = true
    this.#saving.soon()
  }

  /** Whether somebody has to say how it was paid: not again for what is sent once more as it was. */
  get asksPayment(): boolean {
    const { saving } = this.sale
    return !saving.locked && (this.isChanged || saving.state !== 'refused')
  }

  /** Answers the new sheet. Without a payment what was confirmed before goes out, or is looked for. */
  async submit(paid?: SalePayment): Promise<DailySalesRecord | undefined> {
    const { sale } = this
    if (this.isSending) return undefined
    if (paid) {
      sale.setItems(new Map(this.typed), this.goods.value ?? [])
      sale.pay(paid)
      this.isChanged = false
      this.#saving.cancel()
    }
    this.isSending = true
    if (!sale.saving.locked) await this.sendBill().catch((error) => AppLogger.error('A bill isn’t sent', error))
    const end = await sale.submit()
    runInAction(() => {
      this.isSending = false
    })
    if (end === 'refused') this.#saving.soon()
    return end === 'saved' ? sale.sheet : undefined
  }

  /** Photos from the entry by product: the draft that holds them goes with the sale. Those that fail go with the next try. */
  private async sendBill(): Promise<void> {
    const { sale } = this
    const { files } = this.app.platform
    const { photoPaths } = sale
    this.missingPhotos = photoPaths.length
    const read = photoPaths.map(async (path) => ({ path, photo: await files.read(path).catch(() => undefined) }))
    const bill = (await Promise.all(read)).flatMap(({ path, photo }) => (photo ? { path, photo } : []))
    const photos = bill.map(({ photo }) => photo)
    const addresses = await uploadSaleImages(this.app, photos)
    const arrived = addresses.flatMap((address) => address ?? [])
    runInAction(() => {
      this.missingPhotos = photoPaths.length - arrived.length
    })
    sale.addImages(arrived)
    sale.setPhotoPaths(bill.flatMap(({ path }, at) => (addresses[at] ? [] : path)))
  }

  private get sold(): ReadonlySet<string> {
    return new Set([...this.typed].flatMap(([id, bottles]) => (bottles > 0 ? id : [])))
  }

  private get bySize(): ReadonlyMap<string, readonly Product[]> {
    return Map.groupBy(this.goods.value ?? [], ({ size }) => sizeKey(size))
  }

  private keepDraft(): Promise<void> {
    return this.sale.keepDraft(new Map(this.typed), this.goods.value ?? [])
  }
}
