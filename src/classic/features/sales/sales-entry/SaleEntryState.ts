import { observableRef, runInAction } from 'mobx'
import type { TypedContext } from '#classic/features/sales/sales-summary/screens.ts'
import type { App } from '#core/App.ts'
import { DelayedSave } from '#core/drafts/DelayedSave.ts'
import type { Work } from '#core/drafts/Work.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import type { IsoDay } from '#core/time/businessDay.ts'
import { DailySalesProvider } from '#data/sales/sale-entry/DailySalesProvider.ts'
import { bottlesById } from '#data/sales/sale-entry/enteredItems.ts'
import type { DailySalesDraft, DraftProductItem } from '#data/sales/sale-entry/SaleDraft.ts'
import { validateStock } from '#data/sales/sale-entry/saleEntryCalls.ts'
import type { SalePayment } from '#data/sales/sales/SalePayment.ts'
import type { Product } from '#data/stock/products/Product.ts'
import { ProductProvider } from '#data/stock/products/ProductProvider.ts'
import { ALL_PRODUCTS } from '#data/stock/products/ProductService.ts'
import { sizeRangesFor } from '#data/stock/products/sizeRanges.ts'
import { goodsText, searchGoods } from '#data/stock/stock/findGoods.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { BillPhotos } from './BillPhotos.ts'
import { categoriesOf, isIn, type SaleSort, sortGoods, usualRange } from './goodsInView.ts'
import type { EntryInput } from './screens.ts'
import { saleEntryTexts } from './texts/index.ts'

const PAUSE_MS = 500
/** More than the foot of the page takes. */
const END_PX = 200

/** The goods that were in view last are so again, until the app ends. Another shop has others. */
class LastView {
  seen: Readonly<{ shopId: string; category: string | undefined; range: string | undefined }> | undefined
}

/** What is typed for one shop: numbers by product, the bill's photos, and what of the goods is in view. */
export class SaleEntryState extends InApp {
  readonly sale: DailySalesProvider
  readonly photos: BillPhotos
  readonly goods: ProductProvider
  search = ''
  /** "English" is all but beer. */
  category: string | undefined
  range: string | undefined
  sort: SaleSort = 'price'
  /** What everybody waits for; '' when nothing is under way. */
  step = ''
  /** Shown in place of what was chosen: wrong numbers until they are right, or those that stand out of view. */
  shownAlone: ReadonlySet<string> = new Set()
  /** Whoever scrolls down wants to see more of the goods. */
  isScrolledDown = false
  /** How often somebody wanted to go on without a photo of the bill. */
  billMissed = 0
  /** As the form stood when its sale was sent last. */
  private sent: string | undefined = undefined
  readonly #saving: DelayedSave
  #turn = 0
  /** Which goods are in view was somebody's choice. */
  #isChosen: boolean
  /** In the sheet that is corrected, by product id. */
  readonly #soldBefore: ReadonlyMap<string, number>

  constructor(app: App, shopId: string, { edited, day, kind, range }: EntryInput) {
    super(app)
    const today = app.get(ServerClock).today
    this.step = this.t.loadingProducts
    this.photos = new BillPhotos(app)
    this.sale = new DailySalesProvider(app, {
      shopId,
      edited,
      day: day && day > today ? today : day,
      onBack: () => this.photos.restore(this.sale.photoPaths),
    })
    this.#soldBefore = bottlesById(edited?.items ?? [])
    this.goods = new ProductProvider(app)
    const { seen } = app.get(LastView)
    const isAsked = !kind || kind === seen?.category
    const before = !edited && isAsked && seen?.shopId === shopId ? seen : undefined
    this.category = kind ?? before?.category
    this.range = range ?? before?.range
    this.#isChosen = Boolean(range || before)
    this.work.sender = this.sale.saving
    // A correction has no draft.
    this.#saving = new DelayedSave(PAUSE_MS, () => this.keepDraft(), app.platform.clock, edited ? undefined : this.work)
    makeState(this, { sale: false, photos: false, goods: false, shownAlone: observableRef })
  }

  /** The answer ends it, with everything on the disk. Answers the draft that was found. */
  async load(): Promise<DailySalesDraft | undefined> {
    await this.loadGoods()
    const { edited } = this.sale
    const draft = await this.restore()
    if (draft || !edited) return draft
    // Whoever corrects one row would else have to write 0 beside each of the others before he can go on.
    runInAction(() => {
      for (const { id } of this.goods.products) if (!this.typed.has(id)) this.typed.set(id, '0')
    })
    return undefined
  }

  async loadGoods(): Promise<void> {
    this.step = this.t.loadingProducts
    await this.goods.loadProducts({ shopId: this.sale.shopId, limit: ALL_PRODUCTS })
    runInAction(() => {
      this.step = ''
      // Whoever corrects a sheet looks for one bottle, whatever its size.
      if (this.sale.edited || this.#isChosen || this.hasFailed || this.goods.products.length === 0) return
      const onShelf = this.goods.products.filter(({ id }) => this.stockOf(id) > 0)
      this.category ??= onShelf.some((product) => isIn(product, 'English', undefined)) ? 'English' : 'Beer'
      this.range = usualRange(this.category, onShelf)
    })
  }

  /** The goods can't be shown. Without the stock, every one of them would seem to be sold out. */
  get hasFailed(): boolean {
    const { pages, hasLoaded, stock } = this.goods
    return Boolean(pages?.hasFailed) || (hasLoaded && !stock)
  }

  saveOnLeaving(): () => void {
    return this.#saving.saveOnLeaving(this.app.platform.lifecycle)
  }

  /** Nothing may change while something is under way, or what is sent wouldn't be what is shown. */
  get locked(): boolean {
    return this.step !== '' || this.sale.saving.locked
  }

  private get t() {
    return this.app.get(Bhasha).of(saleEntryTexts)
  }

  get isOffline(): boolean {
    return this.app.platform.connectivity.kind === 'none'
  }

  stockOf = (id: string): number => this.goods.stock?.get(id)?.quantity ?? 0

  /** In an approved sheet, what it had sold has left the shelf already. */
  maxOf(id: string): number {
    const isApproved = this.sale.edited?.status === 'approved'
    return Math.max(0, this.stockOf(id)) + (isApproved ? this.soldBefore(id) : 0)
  }

  private soldBefore(id: string): number {
    return this.#soldBefore.get(id) ?? 0
  }

  errorOf(id: string): string {
    const text = (this.typed.get(id) ?? '').trim()
    if (text === '') return ''
    if (!/^\d{1,6}$/.test(text)) return this.t.wrongQuantity
    // What a sheet holds already is asked about when it is sent: nobody who corrects another bottle has typed it.
    const isOld = this.sale.edited && Number(text) <= this.soldBefore(id)
    return !isOld && Number(text) > this.maxOf(id) ? this.t.atMost(this.maxOf(id)) : ''
  }

  /** The goods that can be sold or stand on the sheet, or those whose number has to be corrected. */
  get visible(): readonly Product[] {
    const { shownAlone, search, category, range } = this
    const isOnSheet = ({ id }: Product) => this.soldBefore(id) > 0
    if (shownAlone.size > 0) return this.goods.products.filter(({ id }) => shownAlone.has(id))
    const isMeant = searchGoods(search)
    const found = this.goods.products.filter((product) => {
      const { size, name, displayName, brand, sku, category: own } = product
      const isWanted = !search || isMeant(goodsText(size, name, displayName, brand?.name, sku, own?.name))
      return isWanted && (this.stockOf(product.id) > 0 || isOnSheet(product))
    })
    const chosen = found.filter((product) => isIn(product, category, range))
    // Whoever looks for a name that no bottle of this size has means the brand.
    const sorted = sortGoods(search && chosen.length === 0 ? found : chosen, this.sort, this.stockOf)
    if (!this.sale.edited) return sorted
    // Mostly a number of the sheet is wrong: it would stand anywhere among hundreds of bottles.
    return [...sorted.filter(isOnSheet), ...sorted.filter((product) => !isOnSheet(product))]
  }

  /** Sold too, though nobody sees them here. */
  get outOfView(): readonly string[] {
    const inView = new Set(this.visible.map(({ id }) => id))
    return [...this.quantities].flatMap(([id, quantity]) => (quantity > 0 && !inView.has(id) ? id : []))
  }

  get categories(): readonly string[] {
    return categoriesOf(this.goods.products)
  }

  get enteredCount(): number {
    // Asked for each product, the observed map would follow thousands of numbers that nobody has typed.
    const filled = new Set([...this.typed].flatMap(([id, text]) => (text.trim() ? id : [])))
    return this.visible.filter(({ id }) => filled.has(id)).length
  }

  get ranges(): readonly string[] {
    return this.category ? sizeRangesFor(this.category).map(({ label }) => label) : []
  }

  /** As typed, by product id. */
  get typed(): DailySalesProvider['typed'] {
    return this.sale.typed
  }
  get quantities(): ReadonlyMap<string, number> {
    return this.sale.quantities
  }
  /** What would be lost with the form. */
  get work(): Work {
    return this.sale.work
  }

  type(id: string, text: string) {
    if (this.locked) return
    this.typed.set(id, text)
    this.#saving.soon()
  }

  stepBy(id: string, by: 1 | -1) {
    const now = Number.parseInt(this.typed.get(id) ?? '', 10) || 0
    if (now + by < 0) return
    this.type(id, String(now + by))
    this.app.platform.haptics.selection()
  }

  /**
   * Counted from where the finger has turned: between two events a slow one moves only a few pixels. `left`: down to the
   * end. There the way on comes back, and stays although it takes room from the list.
   */
  scrolledTo(offset: number, left: number) {
    const { isScrolledDown } = this
    this.#turn = isScrolledDown ? Math.max(this.#turn, offset) : Math.min(this.#turn, offset)
    const by = offset - this.#turn
    if (isScrolledDown ? by >= -10 && left > 2 : by <= 10 || offset <= 50 || left < END_PX) return
    this.isScrolledDown = !isScrolledDown
    this.#turn = offset
  }

  find(text: string) {
    this.search = text
  }
  choose(category: string | undefined, range?: string) {
    this.category = category
    this.range = range
    this.shownAlone = new Set()
    this.#isChosen = true
    if (!this.sale.edited) this.app.get(LastView).seen = { shopId: this.sale.shopId, category, range }
  }
  showAlone(ids: readonly string[]) {
    this.shownAlone = new Set(ids)
  }
  sortBy(sort: SaleSort) {
    this.sort = sort
  }

  /** Undefined: there was nothing to restore. */
  async restore(): Promise<DailySalesDraft | undefined> {
    this.step = this.t.lookingForDraft
    const draft = await this.sale.restoreDraft().catch(() => undefined)
    // Another day has another bill.
    if (draft) await this.photos.restore(draft.photoPaths)
    this.show('')
    return draft
  }

  /** What is typed goes along, unless the other day has an entry of its own: then each stays with its day. */
  async setDay(day: IsoDay): Promise<DailySalesDraft | undefined> {
    const { sale } = this
    if (day === sale.recordDate || this.locked) return undefined
    await this.#saving.now().catch(() => {})
    sale.setDay(day)
    this.showAlone([])
    if (sale.edited) return undefined
    const draft = await this.restore()
    if (!draft && this.typed.size + this.photos.all.length > 0) await this.keepDraft()
    return draft
  }

  /** The draft goes too. */
  async clear(): Promise<void> {
    this.#saving.cancel()
    this.photos.clear()
    this.sale.clear()
    await this.sale.clearDraft()
  }

  /** Takes all that was typed, whatever is in view. Answers what stands in the way. */
  review(): string | undefined {
    // Goods that the shop has dropped meanwhile stand in no list, where they could be mended. The summary names them.
    const wrong = this.goods.products.flatMap(({ id }) => (this.errorOf(id) ? id : []))
    if (this.photos.all.length === 0 && this.sale.imageUrls.length === 0) {
      this.billMissed += 1
      return this.t.billNeeded
    }
    this.showAlone(wrong)
    if (wrong.length > 0) return this.t.wrongQuantities(wrong.length)
    this.sale.setItems(this.quantities, this.goods.products)
    return this.sale.items.length === 0 ? this.t.quantityNeeded : undefined
  }

  /** What the rows under review are a part of. */
  get view(): TypedContext {
    const { goods, category, range } = this
    const sold = new Set(this.sale.items.map(({ productId }) => productId))
    const unsold = goods.products.filter(
      (product) => !sold.has(product.id) && this.stockOf(product.id) > 0 && isIn(product, category, range),
    )
    const { notes, isNew } = this.sale
    return { goods, unsold, stockOf: this.maxOf, category, range, notes, isNew }
  }

  /** Rows that somebody has looked through, and perhaps corrected. */
  confirm(rows: readonly DraftProductItem[]) {
    this.sale.confirmRows(rows, this.goods.products)
    this.#saving.soon()
  }

  /** Answers how many of them are new. */
  async addPhotos(photos: readonly Blob[]): Promise<number> {
    this.show(this.t.addingPhotos)
    const added = await this.photos.add(photos)
    await this.keepDraft().catch(() => {})
    this.show('')
    return added
  }

  pay(paid: SalePayment) {
    this.sale.pay(paid)
    this.#saving.soon()
  }

  removePhoto(photo: Blob) {
    this.photos.remove(photo)
    this.notePhotos()
    this.#saving.soon()
  }

  /** Answers what went wrong; an address that has arrived is kept for the next try. */
  async uploadPhotos(): Promise<{ readonly missing: number; readonly sent: number }> {
    const all = this.photos.all.length
    if (all === 0) return { missing: 0, sent: 0 }
    this.show(this.t.preparingPhotos)
    const urls = await this.photos.upload((at, of) => this.show(this.t.uploading(at, of)))
    this.sale.addImages(urls)
    await this.keepDraft().catch(() => {})
    this.show('')
    return { missing: all - urls.length, sent: urls.length }
  }

  /** What the server finds wrong with the stock; nothing when it can't be asked, for that holds no sale up. */
  async checkStock() {
    const { sale } = this
    if (sale.edited?.status === 'approved') return undefined
    this.show(this.t.checkingStock)
    const { data } = await validateStock(this.app.get(ApiClient), sale.shopId, sale.items)
    this.show('')
    return data && !data.isValid && data.invalidCount > 0 ? data : undefined
  }

  async submit() {
    this.#saving.cancel()
    this.remember()
    const end = await this.sale.submit()
    if (end === 'refused') this.#saving.soon()
    return end
  }

  /** Sent once more, it would go without its new photos and numbers: it has to be looked through again. */
  get isChanged(): boolean {
    return this.sent !== this.whole
  }
  /** With what would be sent: a review that was left halfway has changed only that. */
  private get whole(): string {
    return JSON.stringify([this.work.text, this.sale.buildRecordRequest()])
  }
  private remember() {
    this.sent = this.whole
  }
  private show(step: string) {
    this.step = step
  }
  private notePhotos() {
    this.sale.setPhotoPaths(this.photos.all.map(({ path }) => path))
  }
  private keepDraft(): Promise<void> {
    this.notePhotos()
    return this.sale.keepDraft(this.quantities, this.goods.products)
  }
}
