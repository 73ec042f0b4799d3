/*
 * Holds what the set-up and size screens share for one shop: the mode, the day, the goods and the
 * sheets already entered. `start` loads it all and then follows the day, and whoever calls it must
 * call the returned function at the end. A change of day replaces the list of sheets, while the
 * goods stay. What was submitted, and what is on the shelf, is derived from these on demand and
 * not stored.
 */
import { observableRef, reaction } from 'mobx'
import { DayOfEntry } from '#classic/kit/dates/DayOfEntry.ts'
import type { App } from '#core/App.ts'
import { Load } from '#core/async/Load.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import type { BookingDay } from '#core/pending/FormDay.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import { addDays, eveningOf, type IsoDay } from '#core/time/businessDay.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { submittedRanges, submittedState } from '#data/sales/sale-entry/saleSizes.ts'
import type { DailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'
import { dailySale, fetchAllDailySalesPages, salesOfDay } from '#data/sales/sales/dailySalesCalls.ts'
import { isInBooks } from '#data/sales/sales/dayTotals.ts'
import { hasAllItems } from '#data/sales/sales/sheetRules.ts'
import { goodsOf, type SaleKind, type SizeStats, sizeStats } from '#data/stock/products/goodsKind.ts'
import { ProductProvider } from '#data/stock/products/ProductProvider.ts'
import { ALL_PRODUCTS } from '#data/stock/products/ProductService.ts'
import { priceOf, worthOfShelf } from '#data/stock/products/prices.ts'

const DAYS_SHOWN = 30

/** Which day is to be entered, what the shop has, and what of that day was sold already. */
export class SetupState extends InApp {
  mode: 'manual' | 'ai' = 'ai'
  readonly shopId: string
  readonly goods: ProductProvider
  readonly dayOfEntry: DayOfEntry
  /** Days of the last month that have a sale. */
  readonly soldDays: Load<ReadonlySet<IsoDay>>
  /** The sheets of the chosen day. Another day is another list. */
  sold: Load<readonly DailySalesRecord[]>

  constructor(app: App, shopId: string) {
    super(app)
    this.shopId = shopId
    this.goods = new ProductProvider(app)
    // A shop that was opened today has sold nothing yesterday.
    const openedAt = app.get(ShopSelectionProvider).shops.find(({ id }) => id === shopId)?.createdAt
    // Both moments are turned into days by the same function before they are compared. A shop that
    // isn't in the list, or has no opening date, counts as an old one and starts with yesterday.
    const isNew = openedAt && eveningOf(openedAt) === eveningOf(app.get(ServerClock).now())
    this.dayOfEntry = new DayOfEntry(app, isNew ? 'Today' : 'Yesterday')
    this.soldDays = new Load(app, () => this.#findSoldDays())
    // Needs `dayOfEntry` from above, since `day` reads it.
    this.sold = this.#soldOn(this.day)
    // `sold` is observed by reference: it is replaced as a whole, and the screens have to notice
    // the new Load.
    makeState(this, { shopId: false, goods: false, dayOfEntry: false, soldDays: false, sold: observableRef })
  }

  get day(): BookingDay {
    return this.dayOfEntry.day
  }

  /** The answer ends it. */
  start(): () => void {
    void this.load()
    // A reaction doesn't run for the first value, hence the load before it. `reload` is passed
    // without its object, so it must stay bound.
    return reaction(() => this.day, this.reload)
  }

  async load(): Promise<void> {
    await Promise.all([
      this.goods.loadProducts({ shopId: this.shopId, limit: ALL_PRODUCTS }),
      this.sold.load(),
      this.soldDays.load(),
    ])
  }

  setMode(mode: 'manual' | 'ai') {
    this.mode = mode
  }

  reload() {
    // A new Load and not the old one again: a slow answer for the former day then ends in the Load
    // that was dropped, and can't appear under the new day.
    this.sold = this.#soldOn(this.day)
    void this.sold.load()
  }

  stateOf(kind: SaleKind) {
    // Sheets that are still unknown count as none, here and in `isSubmitted`, so "not submitted"
    // is certain only once `sold` has a value.
    return submittedState(kind, this.goods.products, this.sold.value ?? [])
  }

  isSubmitted({ range }: SizeStats, kind: SaleKind): boolean {
    return submittedRanges(kind, this.sold.value ?? []).has(range)
  }

  statsOf(kind: SaleKind): readonly SizeStats[] {
    // A range without bottles is left out, even if its sale was submitted.
    return sizeStats(kind, this.goods.products, this.goods.stock).filter(({ bottles }) => bottles > 0)
  }

  /** Also of goods that tell no size. */
  totalOf(kind: SaleKind) {
    return worthOfShelf(goodsOf(kind, this.goods.products), this.goods.stock, priceOf)
  }

  #soldOn = (day: IsoDay) =>
    new Load<readonly DailySalesRecord[]>(this.app, async () => {
      const server = this.app.get(ApiClient)
      const found = await salesOfDay(server, this.shopId, day)
      // Undefined and not an empty list, which would say that nothing was sold that day.
      if (!found) return undefined
      const whole: DailySalesRecord[] = []
      for (const record of found.records) {
        // Lists cut long sheets, and the size that is missing would be entered a second time.
        const sheet = hasAllItems(record) ? record : (await dailySale(server, record.id)).data
        // One sheet that can't be had in full leaves the whole day unknown. Of three sheets with
        // one cut short, only that one costs a further request.
        if (!sheet) return undefined
        whole.push(sheet)
      }
      return whole
    })

  async #findSoldDays(): Promise<ReadonlySet<IsoDay> | undefined> {
    const today = this.app.get(ServerClock).today
    // With today at 31 March, the window starts on 1 March.
    const window = { start_date: addDays(today, -DAYS_SHOWN), end_date: today }
    const found = await fetchAllDailySalesPages(this.app.get(ApiClient), this.shopId, window)
    const sold = found?.records.filter(isInBooks)
    // Two sheets of one day give one entry. Without an answer the result stays undefined, not an
    // empty set.
    return sold && new Set(sold.map(({ recordDate }) => recordDate))
  }
}
