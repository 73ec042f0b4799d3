import { observableRef, reaction, runInAction } from 'mobx'
import { DayOfEntry } from '#classic/kit/dates/DayOfEntry.ts'
import type { App } from '#core/App.ts'
import { endAll } from '#core/async/endAll.ts'
import { Load } from '#core/async/Load.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import type { BookingDay } from '#core/pending/FormDay.ts'
import { addDays, businessToday, type IsoDay } from '#core/time/businessDay.ts'
import type { Shop } from '#data/people/shops/Shop.ts'
import { goodsOf, type SaleKind } from '#data/stock/products/goodsKind.ts'
import { ProductProvider } from '#data/stock/products/ProductProvider.ts'
import { ALL_PRODUCTS } from '#data/stock/products/ProductService.ts'
import { worthOfShelf } from '#data/stock/products/prices.ts'
import type { StockPurchase } from '#data/stock/purchases/StockPurchase.ts'
import { isStanding } from '#data/stock/purchases/StockPurchase.ts'
import { StockPurchaseProvider } from '#data/stock/purchases/StockPurchaseProvider.ts'
import { StockTaazgi } from '#data/stock/stock/StockTaazgi.ts'

/** For which day something is to be entered, what the shop has, and what of that day is in the books already. */
export class PurchaseSetupState extends InApp {
  mode: 'manual' | 'ai' = 'ai'
  /** Of the chosen day. Another day is another list. */
  bought: Load<readonly StockPurchase[]>
  /** As far as their purchases were loaded here: any other day may have some, too. */
  daysWithPurchases: ReadonlySet<IsoDay> = new Set()
  readonly shop: Pick<Shop, 'id' | 'name'>
  readonly goods: ProductProvider
  readonly dayOfEntry: DayOfEntry

  constructor(app: App, shop: Pick<Shop, 'id' | 'name'>) {
    super(app)
    this.shop = shop
    this.goods = new ProductProvider(app)
    this.dayOfEntry = new DayOfEntry(app, 'Today')
    this.bought = this.#boughtOn(this.day)
    makeState(this, {
      shop: false,
      goods: false,
      dayOfEntry: false,
      bought: observableRef,
      daysWithPurchases: observableRef,
    })
  }

  get day(): BookingDay {
    return this.dayOfEntry.day
  }

  /** The answer ends it. */
  start(): () => void {
    void this.loadGoods()
    void this.bought.load()
    // What was entered meanwhile, on whatever page, stands here when he is back.
    const stopHearing = this.app.get(StockTaazgi).onNews(() => {
      void this.loadGoods()
      void this.bought.load()
    })
    return endAll([stopHearing, reaction(() => this.day, this.reload)])
  }

  loadGoods(): Promise<void> {
    return this.goods.loadProducts({ shopId: this.shop.id, limit: ALL_PRODUCTS, purchasePriority: true })
  }

  setMode(mode: 'manual' | 'ai') {
    this.mode = mode
  }

  /** What the shop has of one kind. */
  totalOf(kind: SaleKind) {
    return worthOfShelf(goodsOf(kind, this.goods.products), this.goods.stock, ({ costPrice = 0 }) => costPrice)
  }

  private reload(day: IsoDay) {
    this.bought = this.#boughtOn(day)
    void this.bought.load()
  }

  #boughtOn = (day: IsoDay) =>
    new Load<readonly StockPurchase[]>(this.app, async () => {
      const days = { shopId: this.shop.id, from: day, to: addDays(day, 1) }
      const all = await this.app.get(StockPurchaseProvider).allPurchases(days)
      const counting = all?.filter(isStanding)
      if (counting) runInAction(() => this.#mark(counting.map(dayOf)))
      return counting?.filter((one) => dayOf(one) === day)
    })

  #mark(days: readonly IsoDay[]) {
    this.daysWithPurchases = new Set([...this.daysWithPurchases, ...days])
  }
}

const dayOf = ({ receiptDate, createdAt }: StockPurchase): IsoDay => businessToday(receiptDate ?? createdAt)
