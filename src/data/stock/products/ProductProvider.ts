import { makeAutoObservable, observableRef, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { Load } from '#core/async/Load.ts'
import { PagedLoad } from '#core/async/PagedLoad.ts'
import { InApp } from '#core/InApp.ts'
import { JsonFields } from '#core/json/JsonFields.ts'
import { sameJson } from '#core/json/sameJson.ts'
import { makeState } from '#core/makeState.ts'
import { isColleagues } from '#core/pending/isColleagues.ts'
import type { SureSave } from '#core/pending/SureSave.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import type { ApiResponse } from '#core/server/ApiResponse.ts'
import { readStock, type Stock } from '#data/stock/stock/Stock.ts'
import { StockTaazgi } from '#data/stock/stock/StockTaazgi.ts'
import type { Category, Product, ProductsResponse } from './Product.ts'
import { getProductChanges } from './ProductChangeRequest.ts'
import { ALL_PRODUCTS, type ProductFilters, type ProductQuery, ProductService } from './ProductService.ts'
import { saveRemoval } from './saveRemoval.ts'

const USUAL_PAGE = 30

interface ListQuery extends ProductFilters {
  readonly limit?: number | undefined
}

/**
 * A list of a shop's products with their stock. The inventory has `app.get(ProductProvider)`; every other screen makes
 * its own, or it would get the inventory's filters and empty its list.
 *
 * Each question is another list: what an earlier one brings late shows nowhere.
 */
export class ProductProvider extends InApp {
  private asked: ProductList | undefined = undefined
  private shelf: Shelf | undefined = undefined
  private kinds: Load<Category[]> | undefined = undefined
  private loadedIn: number | undefined = undefined
  readonly #service = this.app.get(ProductService)

  constructor(app: App) {
    super(app)
    makeState<this, 'asked' | 'shelf' | 'kinds'>(this, {
      asked: observableRef,
      shelf: observableRef,
      kinds: observableRef,
    })
  }

  get products(): readonly Product[] {
    return this.pages?.value ?? []
  }

  /** The list as it loads; another question has another one. */
  get pages(): PagedLoad<Product, Place> | undefined {
    return this.list?.pages
  }

  get isLoading(): boolean {
    return this.list?.pages.isLoading ?? false
  }

  /** A load has ended, however it did. */
  get hasLoaded(): boolean {
    return this.loadedIn === this.app.session.generation
  }

  /** The last page didn't come. */
  get hasFailed(): boolean {
    const { pages } = this
    return Boolean(pages?.hasFailed || pages?.hasMoreFailed)
  }

  /** Why it didn't, as far as anybody knows. */
  get failure(): ApiResponse | undefined {
    return this.hasFailed ? this.list?.answer : undefined
  }

  get hasMore(): boolean {
    return this.list?.pages.hasMore ?? false
  }

  get isLoadingMore(): boolean {
    return this.list?.pages.isLoadingMore ?? false
  }

  /** The products that match, on every page, and their bottles. */
  get total(): number {
    return this.list?.answer?.data?.total ?? 0
  }
  get totalStock(): number {
    return this.list?.answer?.data?.totalStock ?? 0
  }

  /** What the list was asked by. */
  get filters(): ProductFilters {
    return this.list?.query ?? {}
  }

  get shopId(): string | undefined {
    return this.filters.shopId
  }

  get categories(): readonly Category[] {
    return this.kinds?.value ?? []
  }
  get categoriesLoading(): boolean {
    return this.kinds?.isLoading ?? false
  }

  /** By product id; undefined until it is known. After a failed load it is what was known last. */
  get stock(): ReadonlyMap<string, Stock> | undefined {
    return this.shelf?.load.value
  }

  get isStockLoading(): boolean {
    return this.shelf?.load.isLoading ?? false
  }

  /** By exactly these filters; only the shop stays when none is named. Never throws: `error` tells how it ended. */
  async loadProducts({ limit = USUAL_PAGE, shopId = this.shopId, ...filters }: ListQuery = {}): Promise<void> {
    const query = { ...filters, shopId, limit }
    // The same list stays while it loads anew: without its rows the shop would look empty.
    const list = this.list && sameJson(this.list.query, query) ? this.list : new ProductList(this.app, query)
    this.asked = list
    if (!shopId) this.shelf = undefined
    await Promise.all([limit < ALL_PRODUCTS ? list.pages.load() : loadAll(list.pages), this.loadStock(shopId)])
    if (list === this.list) runInAction(() => (this.loadedIn = list.generation))
  }

  /** The first page anew, by the last filters. */
  refreshProducts({ shopId = this.shopId, size = this.filters.size } = {}): Promise<void> {
    return this.loadProducts({ ...this.list?.query, shopId, size })
  }

  /** The next page, by the last filters. */
  async loadMore(): Promise<void> {
    await this.list?.pages.loadMore()
  }

  /** Of one shop: bottles of several can't be told apart by their product. */
  async loadStock(shopId = this.shopId): Promise<void> {
    if (!shopId) return
    if (this.shelf?.shopId !== shopId) this.shelf = { shopId, load: new Load(this.app, () => this.stockOf(shopId)) }
    await this.shelf.load.load()
  }

  /** A correction that the server has taken. The stock of another shop stays as it is. */
  updateLocalStock(quantity: number, productId: string, shopId: string) {
    if (this.shelf?.shopId !== shopId) return
    this.shelf.load.change((stock) => {
      const known = stock.get(productId) ?? readStock(new JsonFields({ shop_id: shopId, product_id: productId }))
      return new Map([...stock, [productId, { ...known, quantity }]])
    })
  }

  async loadCategories(shopId = this.shopId): Promise<void> {
    this.kinds = new Load(this.app, () => this.#service.getCategories(shopId))
    await this.kinds.load()
  }

  /** pending: a manager has to agree. error: `saving` says what is wrong. */
  async updateProductMrp(saving: SureSave, productId: string, mrp: number): Promise<'pending' | 'applied' | 'error'> {
    const { shopId } = this
    let waits = false
    const end = await saving.save(
      async (id) => {
        const answer = await this.#service.updateProductPricing(productId, mrp, id)
        waits = answer.data === true
        return answer
      },
      async () => {
        const product = (await this.#service.getAll(shopId))?.find(({ id }) => id === productId)
        waits = product !== undefined && product.mrp !== mrp
        if (!waits) return product && { isDone: true }
        const { success, data = [] } = await getProductChanges(this.app.get(ApiClient))
        if (!success) return undefined
        // One that he has proposed before will do as well.
        const isIt = ({ productId: of, proposedMrp, requestedBy }: (typeof data)[number]) =>
          of === productId && proposedMrp === mrp && !isColleagues(requestedBy, this.app.session.getUserId())
        return { isDone: data.some(isIt) }
      },
    )
    if (end !== 'saved') return 'error'
    if (!waits) this.app.get(StockTaazgi).raise()
    return waits ? 'pending' : 'applied'
  }

  /** Whether it is gone. */
  async deleteProduct(saving: SureSave, productId: string): Promise<boolean> {
    const end = await saveRemoval(this.app, saving, {
      shopId: this.shopId,
      ids: [productId],
      send: () => this.#service.deleteProduct(productId),
    })
    if (end !== 'saved') return false
    this.list?.pages.change((products) => products.filter(({ id }) => id !== productId))
    this.shelf?.load.change((stock) => new Map([...stock].filter(([id]) => id !== productId)))
    return true
  }

  private get list(): ProductList | undefined {
    return this.asked?.generation === this.app.session.generation ? this.asked : undefined
  }

  private async stockOf(shopId: string): Promise<ReadonlyMap<string, Stock> | undefined> {
    const { success, data } = await this.#service.getStock(shopId)
    return success && data ? new Map(data.map((stock) => [stock.productId, stock])) : undefined
  }
}

/** Some servers give fewer at once than they were asked for: a sale of the others could not be entered. */
async function loadAll(pages: ProductList['pages']): Promise<void> {
  await pages.load()
  let known = 0
  // Others repeat the first ones for ever.
  while (pages.hasMore && !pages.hasFailed && !pages.hasMoreFailed && (pages.value?.length ?? 0) > known) {
    known = pages.value!.length
    await pages.loadMore()
  }
}

interface Shelf {
  readonly shopId: string
  readonly load: Load<ReadonlyMap<string, Stock>>
}

type Place = Pick<ProductQuery, 'limit'> & { readonly page: number }

/** What one question has brought so far. */
class ProductList {
  /** To the last page. */
  answer: ApiResponse<ProductsResponse> | undefined = undefined
  readonly query: ProductFilters & { readonly limit: number }
  readonly generation: number
  readonly pages: PagedLoad<Product, Place>

  constructor(app: App, query: ProductList['query']) {
    this.query = query
    this.generation = app.session.generation
    this.pages = new PagedLoad(
      app,
      async (at = { page: 1, limit: query.limit }) => {
        const answer = await app.get(ProductService).getProducts({ ...query, ...at })
        runInAction(() => (this.answer = answer))
        if (!answer.success || !answer.data) return answer
        const { products: items, total } = answer.data
        // A server may give fewer at once than it was asked for.
        const limit = at.page === 1 ? Math.min(at.limit, items.length) : at.limit
        const hasMore = items.length > 0 && (items.length >= at.limit || at.page * limit < total)
        return { items, next: hasMore ? { page: at.page + 1, limit } : undefined }
      },
      ({ id }) => id,
    )
    makeAutoObservable(this, { answer: observableRef, query: false, generation: false, pages: false })
  }
}
