import { observableRef, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { LatestLoad } from '#core/async/LatestLoad.ts'
import { makeState } from '#core/makeState.ts'
import type { ApiResponse } from '#core/server/ApiResponse.ts'
import { SavedShops } from './SavedShops.ts'
import type { Shop } from './Shop.ts'
import { ShopService } from './ShopService.ts'

/** The tenant's shops and the one that the user works on. Whoever shows them calls `ensureLoaded`. */
export class ShopSelectionProvider {
  shops: readonly Shop[] = []
  selectedShop: Shop | undefined
  isLoading = false
  /** Why the last load has failed. */
  failure: ApiResponse | undefined
  hasLoaded = false
  /** The phone has the list of last time, be it empty. */
  wasKept: boolean
  readonly #service: ShopService
  readonly #saved: SavedShops
  readonly #latest: LatestLoad

  constructor(app: App) {
    this.#service = app.get(ShopService)
    this.#saved = new SavedShops(app)
    this.#latest = new LatestLoad(app.session)
    const kept = this.#saved.readKnown()
    this.wasKept = kept !== undefined
    this.shops = kept ?? []
    this.selectedShop = this.choose()
    makeState(this, { shops: observableRef, selectedShop: observableRef, failure: observableRef })
    app.session.onChange(this.forgetUser)
  }

  /** Shop names by id, for screens that only name a shop. */
  get dukaanein(): ReadonlyMap<string, string> {
    return new Map(this.shops.map(({ id, name }) => [id, name]))
  }

  async ensureLoaded(): Promise<void> {
    if (!this.isLoading && !this.hasLoaded && !this.failure) await this.loadShops()
  }

  async loadShops(): Promise<void> {
    const stillCurrent = this.#latest.start()
    this.isLoading = true
    this.failure = undefined
    const answer = await this.#service.getShops()
    if (!stillCurrent()) return
    runInAction(() => {
      this.isLoading = false
      if (answer.success && answer.data) {
        this.take(answer.data)
        this.hasLoaded = true
      } else {
        this.failure = answer
      }
    })
  }

  selectShop(shop: Shop) {
    this.selectedShop = shop
    this.#saved.writeChoice(shop)
  }

  /** false when there is no such shop. */
  async selectShopById(wanted: string): Promise<boolean> {
    const id = wanted.trim()
    if (!id) return false
    if (this.selectedShop?.id === id) return true
    if (!this.find(id) && !this.hasLoaded) await this.loadShops()
    const shop = this.find(id)
    if (shop) this.selectShop(shop)
    return Boolean(shop)
  }

  addAndSelectShop(shop: Shop) {
    if (!this.find(shop.id)) this.keep([...this.shops, shop])
    this.selectShop(shop)
    // The answer that is still on its way may be from before, and would take the new shop away.
    if (this.isLoading) void this.loadShops()
  }

  replaceShop(shop: Shop) {
    this.keep(this.shops.map((other) => (other.id === shop.id ? shop : other)))
    if (this.selectedShop?.id === shop.id) this.selectShop(shop)
  }

  /** It exists no more. Whoever was working there works in another one. */
  removeShop(id: string) {
    this.take(this.shops.filter((shop) => shop.id !== id))
    if (this.isLoading) void this.loadShops()
  }

  /** For the shops of an account that was just opened. */
  mergeShopsAndSelectFirst(shops: readonly Shop[]) {
    const [first] = shops
    if (!first) return
    this.keep([...new Map([...this.shops, ...shops].map((shop) => [shop.id, shop])).values()])
    this.selectShop(first)
  }

  private take(answered: readonly Shop[]) {
    const ids = new Set<string>()
    this.keep(answered.filter(({ id }) => !ids.has(id) && ids.add(id)))
    const shop = this.choose()
    if (shop) {
      this.selectShop(shop)
    } else if (this.selectedShop) {
      this.selectedShop = undefined
      this.#saved.clearChoice()
    }
  }

  private choose(): Shop | undefined {
    const ids = [this.selectedShop?.id, ...this.#saved.readChoice()]
    return ids.map((id) => this.find(id)).find(Boolean) ?? this.shops[0]
  }

  private keep(shops: readonly Shop[]) {
    this.shops = shops
    this.#saved.writeKnown(shops)
  }

  private find(id: string | undefined): Shop | undefined {
    return this.shops.find((shop) => shop.id === id)
  }

  private forgetUser() {
    this.#latest.drop()
    this.shops = []
    this.selectedShop = undefined
    this.isLoading = false
    this.failure = undefined
    this.hasLoaded = false
    this.wasKept = false
    this.#saved.leave()
  }
}
