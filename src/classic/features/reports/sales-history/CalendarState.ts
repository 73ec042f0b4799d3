/*
 * Holds a month of sales, the chosen shop and the tapped day. The load is bounded by dates alone
 * and the shop is filtered out of its records here, so another shop needs no new load, while
 * another month gets a new `PeriodSales`. `start` sets off the first load and the reloads, and the
 * function it returns has to be called at the end.
 */
import { observableRef, reaction } from 'mobx'
import type { App } from '#core/App.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import type { IsoDay } from '#core/time/businessDay.ts'
import { lastOfMonth, moveMonth } from '#core/time/months.ts'
import { PeriodSales } from '#data/sales/periods/PeriodSales.ts'
import { type SalesSum, sumByDay, sumSales } from '#data/sales/periods/salesMonth.ts'
import type { DailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'
import { SalesTaazgi } from '#data/sales/sales/SalesTaazgi.ts'

type ShopNames = ReadonlyMap<string, string>

/** A month of one shop's sales. Another month is another load: its figures never stand under this one's name. */
export class CalendarState extends InApp {
  /** Its first day. */
  month: IsoDay
  day: IsoDay | undefined = undefined
  private sales: PeriodSales
  /**
   * Empty until a shop is chosen or handed in; `shopId` then falls back to the first one met.
   */
  private chosen: string
  /**
   * Shops of the months left behind. Without it a shop with no sheet in the new month would lose
   * its chip.
   */
  private met: ShopNames = new Map()

  constructor(app: App, shopId: string) {
    super(app)
    this.chosen = shopId
    this.month = moveMonth(app.get(ServerClock).today, 0)
    this.sales = this.ofMonth()
    makeState<this, 'met' | 'sales'>(this, { sales: observableRef, met: observableRef })
  }

  /** Loads, and again after each change of a sale. The answer ends it. */
  start(): () => void {
    // A reaction doesn't run its effect at the start, so the first load is asked for here.
    void this.load()
    const stop = reaction(() => this.app.get(SalesTaazgi).revision, this.load)
    return () => {
      stop()
      // Read at the end, not at the start: `move` may have put another load in its place.
      this.sales.stop()
    }
  }

  load(): Promise<void> {
    return this.sales.loadSheets()
  }

  get value(): readonly DailySalesRecord[] | undefined {
    return this.sales.value
  }
  get readAt(): Date | undefined {
    return this.sales.readAt
  }
  get isLoading(): boolean {
    return this.sales.isLoading
  }
  get hasFailed(): boolean {
    return this.sales.hasFailed
  }

  /** Names of all shops that were met since it was opened, by their ids. */
  get shops(): ShopNames {
    const found = this.records.map(({ shopId, shopName }) => [shopId, shopName || shopId] as const)
    // A name met in an earlier month stays, and a record without a shop id adds no shop.
    return new Map([...this.met, ...found.filter(([id]) => id && !this.met.has(id))])
  }

  get shopId(): string {
    return this.chosen || ([...this.shops.keys()][0] ?? '')
  }

  get days(): ReturnType<typeof sumByDay> {
    return sumByDay(this.ofShop)
  }

  get sum(): SalesSum {
    return sumSales(this.ofShop)
  }

  move(months: number) {
    // Has to come before the load is replaced, since `shops` reads the records of the current one.
    this.met = this.shops
    this.sales.stop()
    this.month = moveMonth(this.month, months)
    this.day = undefined
    // `ofMonth` reads `month`, which must be moved by now.
    this.sales = this.ofMonth()
    void this.load()
  }

  chooseDay(day: IsoDay) {
    this.day = day
  }

  chooseShop(shopId: string) {
    this.chosen = shopId
  }

  private get records(): readonly DailySalesRecord[] {
    return this.value ?? []
  }

  private get ofShop(): readonly DailySalesRecord[] {
    // With no shop known `shopId` is empty as well, so records without a shop are kept out by
    // name.
    return this.records.filter(({ shopId }) => shopId !== '' && shopId === this.shopId)
  }

  private ofMonth(): PeriodSales {
    return new PeriodSales(this.app, { from: this.month, to: lastOfMonth(this.month) })
  }
}
