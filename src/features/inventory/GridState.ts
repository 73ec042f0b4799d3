/*
 * Loads the goods of one kind and size for a shop and derives from them what the grid shows.
 * load() first finds the category ids, then asks the ProductProvider for a first page and goes on
 * until no more are left. The getters join the state of both loads into one, and MobX works out
 * the shown list anew when goods, stock, search, order or filter change. close() must be called at
 * the end, or the paging and a waiting search go on.
 */
import { makeAutoObservable } from 'mobx'
import type { App } from '#core/App.ts'
import { Load } from '#core/async/Load.ts'
import { categoryIdsOf } from '#data/products/goodsOfKind.ts'
import type { Product } from '#data/products/Product.ts'
import { ProductProvider } from '#data/products/ProductProvider.ts'
import {
  buildVisibleProducts,
  type CollapsedProducts,
  pairWithStock,
  type SortOption,
  totalPieces,
} from '#data/products/shownProducts.ts'
import { type InventoryViewMode, readInventoryViewMode, saveInventoryViewMode } from '#data/stock/inventoryViewMode.ts'
import type { GridInput } from './screens.ts'

const PAGE = 2000
const TYPING_MS = 300

/** All goods of one kind and size, for a `LoadView`. Search and order work on all of them, so all are loaded. */
export class GridState {
  /** As it stands in the field. */
  typed = ''
  /**
   * What the list is really searched by. It follows the typed text after a pause of 300 ms, so the
   * list isn't rebuilt at each key.
   */
  search = ''
  sort: SortOption = 'sizeHighToLow'
  isInStockOnly = false
  mode: InventoryViewMode
  readonly goods: ProductProvider
  private hasAsked = false
  private readonly categories: Load<string[]>
  readonly #app: App
  readonly #input: GridInput
  /**
   * Does nothing at first, so that it can be called before anybody has typed.
   */
  #stopTyping = () => {}
  #isClosed = false

  constructor(app: App, input: GridInput) {
    this.#app = app
    this.#input = input
    this.mode = readInventoryViewMode(app)
    this.goods = app.get(ProductProvider)
    this.categories = new Load(app, () => categoryIdsOf(app, input.shopId, input.kind))
    makeAutoObservable<this, 'categories'>(this, { goods: false, categories: false }, { autoBind: true })
  }

  /** undefined until the first of them are there. */
  get value(): readonly Product[] | undefined {
    // No categories is a finished answer: no goods will be asked for, and undefined would look
    // like waiting for ever.
    if (this.categories.value?.length === 0) return []
    // The provider comes from the app, so what it holds before this grid has asked isn't taken for
    // this grid's goods.
    return this.hasAsked ? this.goods.pages?.value : undefined
  }

  get readAt(): Date | undefined {
    return this.goods.pages?.readAt
  }

  get isLoading(): boolean {
    return this.categories.isLoading || this.goods.isLoading
  }

  get hasFailed(): boolean {
    return this.categories.hasFailed || (this.hasAsked && this.goods.error !== undefined)
  }

  get why(): string | undefined {
    return this.categories.hasFailed ? this.categories.why : this.goods.error
  }

  /** Some are still to come: what isn't found yet may be among them. */
  get isPartial(): boolean {
    return this.goods.hasMore
  }

  get shown(): CollapsedProducts {
    const { sort, search, isInStockOnly } = this
    const isSpiritsView = this.#input.kind === 'English'
    return buildVisibleProducts(
      { sort, search, isInStockOnly, isSpiritsView },
      pairWithStock(this.value ?? [], this.goods.stock),
    )
  }

  get pieces(): number {
    return totalPieces(this.shown, this.goods.totalStock)
  }

  /** Products of which it is time to order more. */
  get lowStockCount(): number {
    const { products, stock } = this.goods
    return products.filter(({ id }) => {
      const { quantity = 0, minimumLevel = 0 } = stock?.get(id) ?? {}
      // With a minimum of 5, a quantity of 3 or 5 counts, 6 doesn't. Goods that are sold out, or
      // have no stock entry, aren't counted either.
      return quantity >= 1 && quantity <= minimumLevel
    }).length
  }

  async load(): Promise<void> {
    await this.categories.load()
    const { fresh: categoryIds } = this.categories
    if (!categoryIds?.length || this.#isClosed) return
    const { shopId, size } = this.#input
    const first = this.goods.loadProducts({ shopId, categoryIds, size, limit: PAGE })
    // Set before the wait, so that loading and errors of the first page already show.
    this.setAsked()
    await first
    // An error ends the loop too; otherwise a failing page would be asked for again and again.
    while (!this.#isClosed && this.mayLoadMore) await this.goods.loadMore()
  }

  /** Nobody looks at it any more. */
  close() {
    this.#isClosed = true
    this.#stopTyping()
  }

  type(text: string) {
    this.typed = text
    this.#stopTyping()
    this.#stopTyping = this.#app.platform.clock.after(TYPING_MS, () => this.find(text))
  }

  clearSearch() {
    // A search still waiting would otherwise bring the old text back.
    this.#stopTyping()
    this.typed = ''
    this.search = ''
  }

  sortBy(sort: SortOption) {
    this.sort = sort
  }

  toggleInStock() {
    this.isInStockOnly = !this.isInStockOnly
  }

  show(mode: InventoryViewMode) {
    this.mode = mode
    saveInventoryViewMode(this.#app, mode)
  }

  private get mayLoadMore(): boolean {
    const { hasMore, isLoading, isLoadingMore, error } = this.goods
    return hasMore && !isLoading && !isLoadingMore && error === undefined
  }

  private setAsked() {
    // An action of its own, because after an await load() no longer runs inside one.
    this.hasAsked = true
  }

  private find(text: string) {
    this.search = text
  }
}
