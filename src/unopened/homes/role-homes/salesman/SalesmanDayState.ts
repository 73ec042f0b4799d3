import { reaction } from 'mobx'
import type { DatePreset } from '#classic/kit/dates/HeroDateHeader.tsx'
import type { App } from '#core/App.ts'
import { endAll } from '#core/async/endAll.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import { DateFilterProvider, isRange, type SalesRange } from '#core/preferences/DateFilterProvider.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import { addDays, type IsoDay } from '#core/time/businessDay.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { SalesTaazgi } from '#data/sales/sales/SalesTaazgi.ts'
import { DashboardProvider } from '#unopened/homes/dashboard/DashboardProvider.ts'
import type { DateFilterOption } from '#unopened/homes/dashboard/DashboardService.ts'

const FURTHEST_BACK_DAYS = 90
/** A sale that was entered may raise it several times. */
const PAUSE_MS = 300

const OPTIONS = {
  Today: 'today',
  Yesterday: 'yesterday',
  'Last 7 Days': 'last_7_days',
  'Last Month': 'last_30_days',
} as const satisfies Partial<Record<DatePreset, DateFilterOption>>

type SalesmanPreset = keyof typeof OPTIONS
export const salesmanPresets = Object.keys(OPTIONS) as readonly SalesmanPreset[]

/** Which day or range a salesman looks at. It leads the dashboard, and the day that all pages of sales share. */
export class SalesmanDayState extends InApp {
  range: SalesRange | undefined = undefined
  /** Of the range; none: all of it. */
  stripDate: IsoDay | undefined = undefined
  readonly #dashboard = this.app.get(DashboardProvider)
  readonly #shared = this.app.get(DateFilterProvider)
  /** How often sales had changed when the figures were loaded. */
  #revision: number

  constructor(app: App) {
    super(app)
    this.#revision = app.get(SalesTaazgi).revision
    makeState(this, { today: false, day: false, previous: false, next: false })
  }

  get today(): IsoDay {
    return this.app.get(ServerClock).today
  }

  get preset(): SalesmanPreset {
    const { filter } = this.#dashboard
    return this.range ?? salesmanPresets.find((label) => OPTIONS[label] === filter) ?? 'Today'
  }

  /** The one that the header names. */
  get day(): IsoDay {
    if (this.range) return this.stripDate ?? addDays(this.today, -1)
    return this.#dashboard.filter === 'today' ? this.today : addDays(this.today, -1)
  }

  /** Only a range has arrows. */
  get previous(): (() => void) | undefined {
    return this.range && this.day > addDays(this.today, -FURTHEST_BACK_DAYS) ? () => this.step(-1) : undefined
  }

  get next(): (() => void) | undefined {
    return this.range && this.day < this.today ? () => this.step(1) : undefined
  }

  /** For as long as the page is shown. The answer ends it. */
  follow(): () => void {
    const shops = this.app.get(ShopSelectionProvider)
    // Loaded before midnight, as "today" or "yesterday". A picked day of a range is still the same one.
    if (this.#dashboard.isOutdated()) this.range ? this.show() : void this.#dashboard.loadDashboard()
    return endAll([
      reaction(
        () => shops.selectedShop?.id,
        (shopId) => shopId && this.#dashboard.setShopFilter(shopId),
        { fireImmediately: true },
      ),
      reaction(
        () => JSON.stringify([this.#shared.label, this.#shared.rangeLabel, this.#shared.stripDate]),
        () => this.take(this.#shared),
        { fireImmediately: true },
      ),
      reaction(
        () => this.app.get(SalesTaazgi).revision,
        this.renew,
        // Also for a sale that was entered while another tab was shown.
        { delay: PAUSE_MS, fireImmediately: true },
      ),
    ])
  }

  choose(preset: DatePreset) {
    if (preset === 'Custom') return
    this.range = isRange(preset) ? preset : undefined
    this.stripDate = undefined
    this.#dashboard.setDateFilter(OPTIONS[preset])
    this.share()
  }

  /** One day of the range; none: all of it. */
  pick(day: IsoDay | undefined) {
    this.stripDate = day
    this.show()
    this.share()
  }

  /** All pages of sales open with the day that stands here. */
  share() {
    const { range, stripDate, day: date } = this
    const label = range ?? (this.#dashboard.filter === 'today' ? 'Today' : 'Yesterday')
    this.#shared.setFilter({ label, rangeLabel: range, date, stripDate })
  }

  private renew(revision: number) {
    if (revision === this.#revision) return
    this.#revision = revision
    void this.#dashboard.loadDashboard()
  }

  private step(days: number) {
    const [first, last] = [addDays(this.today, -FURTHEST_BACK_DAYS), this.today]
    const day = addDays(this.day, days)
    this.pick(day > last ? last : day < first ? first : day)
  }

  /**
   * The choice of another page. He hears his own, too, and one single day in place of another leaves him alone. But what
   * is loaded has to be what the header can name.
   */
  private take({ label, rangeLabel, stripDate }: Pick<DateFilterProvider, 'label' | 'rangeLabel' | 'stripDate'>) {
    const range = isRange(rangeLabel) ? rangeLabel : undefined
    const day = range && stripDate
    const isNamed = range || ['today', 'yesterday'].includes(this.#dashboard.filter)
    if (range === this.range && day === this.stripDate && isNamed) return
    this.range = range
    this.stripDate = day
    if (range) this.show()
    else this.#dashboard.setDateFilter(label === 'Today' ? 'today' : 'yesterday')
  }

  /** Today and yesterday are no ranges of one day: only then does the dashboard load their closing with them. */
  private show() {
    const { range, stripDate: day, today } = this
    if (day === today) this.#dashboard.setDateFilter('today')
    else if (day === addDays(today, -1)) this.#dashboard.setDateFilter('yesterday')
    else if (day) this.#dashboard.setCustomDateRange(day, day)
    else if (range) this.#dashboard.setDateFilter(OPTIONS[range])
  }
}
