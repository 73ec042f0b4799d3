import type { App } from '#core/App.ts'
import { Load } from '#core/async/Load.ts'
import { makeState } from '#core/makeState.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { addDays, type DayRange, type IsoDay } from '#core/time/businessDay.ts'
import { PeriodSales } from '#data/sales/periods/PeriodSales.ts'
import type { DailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'
import { fetchAllDailySalesPages } from '#data/sales/sales/dailySalesCalls.ts'
import { DashboardService } from '#unopened/homes/dashboard/DashboardService.ts'
import type { DashboardSummary } from '#unopened/homes/dashboard/DashboardSummary.ts'
import { DayClosingService, isDayClosed } from '#unopened/sales/day-close/DayClosingService.ts'
import {
  changeSince,
  type DayFigures,
  dayFigures,
  isCounted,
  lastWeek,
  missingDays,
  saleOf,
  stripRange,
} from './dayFigures.ts'

interface DayHomeChoice extends DayRange {
  readonly shopId: string
  /** The chosen one: at the end of the period. */
  readonly day: IsoDay
  readonly today: IsoDay
  /** One day alone can be compared and closed. */
  readonly isDay: boolean
}

type Sheets = Load<readonly DailySalesRecord[]>

const sheetsOf = (app: App, shopId: string, { from, to }: DayRange): Sheets =>
  new Load(app, async (kept) => {
    const window = { start_date: from, end_date: to }
    const all = await fetchAllDailySalesPages(kept.get(ApiClient), shopId, window)
    return all?.isWhole ? all.records : undefined
  })

/** The sheets of the last week: they stay while one looks from day to day, so that nothing jumps. */
export const weekOf = (app: App, shopId: string, today: IsoDay): Sheets => sheetsOf(app, shopId, lastWeek(today))

/** One shop's figures for one choice of days. Another choice is another object: no figure stands under a wrong day. */
export class DayHomeState {
  readonly #choice: DayHomeChoice
  readonly sales: PeriodSales
  readonly #summary: Load<DashboardSummary>
  readonly #week: Sheets
  /** The sheets of the days in the strip: mostly those of the last week. */
  readonly #strip: Sheets
  readonly #closing: Load<boolean>

  constructor(app: App, choice: DayHomeChoice, week: Sheets) {
    this.#choice = choice
    const { shopId, day, today, from, to } = choice
    this.sales = new PeriodSales(app, choice, shopId)
    this.#summary = new Load(app, (kept) =>
      kept.get(DashboardService).getSummary({ dateFilter: 'custom', startDate: from, endDate: to, shopId }),
    )
    const strip = stripRange(day, today)
    this.#week = week
    this.#strip = strip.from >= lastWeek(today).from ? week : sheetsOf(app, shopId, strip)
    this.#closing = new Load(app, async () => {
      const { data } = await app.get(DayClosingService).load(day, shopId)
      return data && isDayClosed(data)
    })
    makeState(this, { sales: false, missing: false })
  }

  get value(): DayFigures | undefined {
    const { value, hasFailed } = this.sales
    // Offline all of it is old, and says so. An old summary beside new sales would add up to nothing that ever was.
    return value && dayFigures(value, hasFailed ? this.#summary.value : this.#summary.fresh)
  }
  get readAt() {
    return this.sales.readAt
  }
  get isLoading() {
    return this.sales.isLoading
  }
  get hasFailed() {
    return this.sales.hasFailed
  }

  get summary(): DashboardSummary | undefined {
    return this.hasFailed ? this.#summary.value : this.#summary.fresh
  }
  get hasSummaryFailed(): boolean {
    return !this.summary && this.#summary.hasFailed
  }

  /** undefined until it is known. A day of which nobody can say it counts as open: closing looks once more. */
  get isClosed(): boolean | undefined {
    return this.#closing.value ?? (this.#closing.hasFailed ? false : undefined)
  }

  /** In percent, against the day before. A day without a sheet in the books has no sale yet, not 100% less. */
  get change(): number | undefined {
    const { isDay, day } = this.#choice
    if (!isDay || !this.value?.count) return undefined
    const before = this.#strip.value?.filter(({ recordDate }) => recordDate === addDays(day, -1))
    return before && changeSince(saleOf(before), this.value.sale)
  }

  /** The days with a sale in the books; undefined while nobody knows. */
  get done(): ReadonlySet<IsoDay> | undefined {
    const strip = this.#strip.value
    return strip && new Set(strip.filter(isCounted).map(({ recordDate }) => recordDate))
  }

  /** Old news would ask for a sale that has been sent since. */
  missing(shopSince: IsoDay | undefined): readonly IsoDay[] {
    const { fresh } = this.#week
    return fresh ? missingDays(fresh, this.#choice.today, shopSince) : []
  }

  async load(): Promise<void> {
    await Promise.all([...this.#loads].map((one) => one.load()))
  }

  loadSummary(): Promise<void> {
    return this.#summary.load()
  }

  /** The figures with which the day may be closed: read anew, all of them, or none. */
  async figuresToClose(): Promise<{ figures: DayFigures; summary: DashboardSummary } | undefined> {
    await Promise.all([this.sales.loadSheets(), this.#summary.load()])
    const [figures, summary] = [this.value, this.#summary.fresh]
    return figures && summary && !this.sales.hasFailed ? { figures, summary } : undefined
  }

  stop() {
    for (const one of this.#loads) one.stop()
  }

  get #loads() {
    const { isDay } = this.#choice
    return new Set([this.sales, this.#summary, this.#week, this.#strip, ...(isDay ? [this.#closing] : [])])
  }
}
