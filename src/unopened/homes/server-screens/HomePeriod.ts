import { observableRef, reaction } from 'mobx'
import type { App } from '#core/App.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import { addDays, type DayRange, firstOfMonth, type IsoDay } from '#core/time/businessDay.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { DashboardProvider } from '#unopened/homes/dashboard/DashboardProvider.ts'
import type { DateFilterOption } from '#unopened/homes/dashboard/DashboardService.ts'

type Wanted = Exclude<DateFilterOption, 'custom'> | DayRange

const OPTIONS: ReadonlyMap<string, Wanted> = new Map([
  ['today', 'today'],
  ['yesterday', 'yesterday'],
  ['7d', 'last_7_days'],
  ['30d', 'last_30_days'],
  ['this_month', 'this_month'],
])

/** undefined for a word that nobody here knows. */
export function periodOf(option: string, today: IsoDay): Wanted | undefined {
  const yesterday = addDays(today, -1)
  if (option === '15d') return { from: addDays(today, -15), to: yesterday }
  if (option === 'last_month') {
    const to = addDays(firstOfMonth(today), -1)
    return { from: firstOfMonth(to), to }
  }
  return OPTIONS.get(option)
}

/** The period of a page whose figures are those of the older homes' dashboard. */
export class HomePeriod extends InApp {
  option: string
  /** One day out of a range. */
  day: IsoDay | undefined = undefined
  readonly #dashboard = this.app.get(DashboardProvider)
  readonly #shops = this.app.get(ShopSelectionProvider)
  readonly #clock = this.app.get(ServerClock)

  constructor(app: App, option = 'yesterday') {
    super(app)
    this.option = periodOf(option, this.today) ? option : 'yesterday'
    makeState(this, { day: observableRef })
  }

  get today(): IsoDay {
    return this.#clock.today
  }

  /** Whose days can be picked one by one. */
  get range(): 'Last 7 Days' | 'Last Month' | undefined {
    return this.option === '7d' ? 'Last 7 Days' : this.option === '30d' ? 'Last Month' : undefined
  }

  get wanted(): Wanted {
    if (this.day) return { from: this.day, to: this.day }
    return periodOf(this.option, this.today) ?? 'yesterday'
  }

  /** Other pages lead the same dashboard. */
  get isShown(): boolean {
    const { wanted } = this
    const { filter, customStartDate, customEndDate, shopFilter } = this.#dashboard
    if (shopFilter !== this.#shops.selectedShop?.id) return false
    if (typeof wanted === 'string') return filter === wanted
    return filter === 'custom' && customStartDate === wanted.from && customEndDate === wanted.to
  }

  /** A word that nobody knows would stand above the figures of another period. */
  choose(option: string) {
    this.option = periodOf(option, this.today) ? option : 'yesterday'
    this.day = undefined
  }

  pick(day: IsoDay | undefined) {
    this.day = day
  }

  /** For as long as the page is shown; only the uppermost one leads. The answer ends it. */
  follow(isOnTop: () => boolean): () => void {
    if (this.isShown) void this.#dashboard.loadDashboard()
    return reaction(
      () => isOnTop() && !this.isShown,
      (isLost) => isLost && this.show(),
      { fireImmediately: true },
    )
  }

  private show() {
    const shopId = this.#shops.selectedShop?.id
    const { wanted } = this
    if (typeof wanted === 'string') return void this.#dashboard.loadForShop(shopId, wanted)
    this.#dashboard.setCustomDateRange(wanted.from, wanted.to)
    this.#dashboard.setShopFilter(shopId)
  }
}
