import type { App } from '#core/App.ts'
import { Load } from '#core/async/Load.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import type { ApiResponse } from '#core/server/ApiResponse.ts'
import { beerCategoryIds } from '#data/stock/products/goodsOfKind.ts'
import type { Product } from '#data/stock/products/Product.ts'
import { ProductProvider } from '#data/stock/products/ProductProvider.ts'
import {
  buildVisibleProducts,
  type CollapsedProducts,
  effectiveStock,
  pairWithStock,
  type SortOption,
  totalPieces,
} from '#data/stock/products/shownProducts.ts'
import {
  type InventoryViewMode,
  readInventoryViewMode,
  saveInventoryViewMode,
} from '#data/stock/stock/inventoryViewMode.ts'
import type { GridInput } from './screens.ts'

const PAGE = 2000
const TYPING_MS = 300

/** All goods of one kind and size, for a `LoadView`. Search and order work on all of them, so all are loaded. */
export class GridState extends InApp {
  /** As it stands in the field. */
  typed = ''
  search = ''
  /** Spirits have an order of their own until another one is chosen. */
  sort: SortOption | undefined
  isInStockOnly = false
  mode: InventoryViewMode
  readonly goods = this.app.get(ProductProvider)
  private hasAsked = false
  private readonly beers: Load<string[]>
  readonly #input: GridInput
  #stopTyping = () => {}
  #isClosed = false

  constructor(app: App, input: GridInput) {
    super(app)
    this.#input = input
    this.sort = input.kind === 'Beer' ? 'sizeHighToLow' : undefined
    this.mode = readInventoryViewMode(app)
    this.beers = new Load(app, () => beerCategoryIds(app, input.shopId))
    makeState<this, 'beers'>(this, { goods: false, beers: false })
  }

  /** undefined until the first of them are there. */
  get value(): readonly Product[] | undefined {
    const { value: beers } = this.beers
    if (this.isOfBeer && beers?.length === 0) return []
    const all = this.hasAsked ? this.goods.pages?.value : undefined
    // The server can't be asked for what has no size.
    const isMeant = ({ size }: Product) => this.#input.size !== '' || !size.trim()
    return all?.filter((one) => isMeant(one) && (this.isOfBeer || !beers?.includes(one.categoryId)))
  }

  get readAt(): Date | undefined {
    return this.goods.pages?.readAt
  }

  get isLoading(): boolean {
    return this.beers.isLoading || this.goods.isLoading
  }

  get hasFailed(): boolean {
    return this.beers.hasFailed || (this.hasAsked && this.goods.hasFailed)
  }

  get failure(): ApiResponse | undefined {
    return this.beers.hasFailed ? this.beers.failure : this.goods.failure
  }

  /** Some are still to come: what isn't found yet may be among them. */
  get isPartial(): boolean {
    return this.goods.hasMore
  }

  get shown(): CollapsedProducts {
    const { sort, search, isInStockOnly } = this
    return buildVisibleProducts({ sort, search, isInStockOnly }, pairWithStock(this.value ?? [], this.goods.stock))
  }

  get pieces(): number {
    const { goods, value = [] } = this
    // The server's total counts the beers, too, and where no size was asked for, those of all sizes.
    const ofAll = () =>
      pairWithStock(value, goods.stock).reduce((sum, row) => sum + Math.max(0, effectiveStock(row)), 0)
    return totalPieces(this.shown, this.isOfBeer && this.#input.size ? goods.totalStock : ofAll())
  }

  /** Products of which it is time to order more. */
  get lowStockCount(): number {
    const { stock } = this.goods
    return (this.value ?? []).filter(({ id }) => {
      const { quantity = 0, minimumLevel = 0 } = stock?.get(id) ?? {}
      return quantity >= 1 && quantity <= minimumLevel
    }).length
  }

  async load(): Promise<void> {
    await this.beers.load()
    const { fresh: beers } = this.beers
    if (!beers || (this.isOfBeer && beers.length === 0) || this.#isClosed) return
    const { shopId, size } = this.#input
    // Nobody can ask for what has no category, so all else is what remains of everything.
    const categoryIds = this.isOfBeer ? beers : undefined
    const first = this.goods.loadProducts({ shopId, categoryIds, size, limit: PAGE })
    this.setAsked()
    await first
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
    this.#stopTyping = this.app.platform.clock.after(TYPING_MS, () => this.find(text))
  }

  clearSearch() {
    this.#stopTyping()
    this.typed = ''
    this.search = ''
  }

  sortBy(sort: SortOption) {
    this.sort = sort
  }

  /** What runs low comes first. */
  showLow() {
    this.sort = 'stockLowToHigh'
    this.isInStockOnly = true
  }

  toggleInStock() {
    this.isInStockOnly = !this.isInStockOnly
  }

  show(mode: InventoryViewMode) {
    this.mode = mode
    saveInventoryViewMode(this.app, mode)
  }

  private get isOfBeer(): boolean {
    return this.#input.kind === 'Beer'
  }

  private get mayLoadMore(): boolean {
    const { hasMore, isLoading, isLoadingMore, hasFailed } = this.goods
    return hasMore && !isLoading && !isLoadingMore && !hasFailed
  }

  private setAsked() {
    this.hasAsked = true
  }

  private find(text: string) {
    this.search = text
  }
}
