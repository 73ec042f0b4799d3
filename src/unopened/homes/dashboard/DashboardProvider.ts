import { observableRef, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { LatestLoad } from '#core/async/LatestLoad.ts'
import { getOrMake } from '#core/getOrMake.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import type { ApiResponse } from '#core/server/ApiResponse.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import { addDays, type IsoDay } from '#core/time/businessDay.ts'
import { DashboardService, type DateFilterOption } from './DashboardService.ts'
import type { DashboardSummary } from './DashboardSummary.ts'
import { type ClosingFigures, DayFigures } from './DayFigures.ts'

/** What the older homes show of the chosen shop and period; without a shop, of all shops. Nothing loads by itself. */
export class DashboardProvider extends InApp {
  summary: DashboardSummary | undefined
  isLoading = false
  /** Why there is none. */
  failure: ApiResponse | undefined
  shopFilter: string | undefined
  filter: DateFilterOption = 'yesterday'
  /** They count only while the filter is "custom". */
  customStartDate: IsoDay | undefined
  customEndDate: IsoDay | undefined
  /** Of the shown shop and day. A form keeps the one with which it was opened: by its end another may be shown. */
  closing: DayFigures | undefined
  readonly #clock = this.app.get(ServerClock)
  readonly #dashboardService = this.app.get(DashboardService)
  readonly #latest: LatestLoad
  /** What was typed for a shop's day is still there when somebody comes back to it. */
  readonly #days = new Map<string, DayFigures>()
  /** Of what the summary is. */
  #scope = ''
  /** Of which day the closing was when the figures were loaded. */
  #day: IsoDay | undefined

  constructor(app: App) {
    super(app)
    this.#latest = new LatestLoad(app.session)
    makeState(this, { summary: observableRef, failure: observableRef, closing: observableRef })
    app.session.onChange(this.reset)
  }

  get cashTotal() {
    return this.closing?.shown.cashTotal
  }
  get upiTotal() {
    return this.closing?.shown.upiTotal
  }
  get expenseTotal() {
    return this.closing?.shown.expenseTotal
  }
  /** How many notes of each value. */
  get cashDenominations() {
    return this.closing?.shown.cashDenominations
  }
  get upiBreakdown() {
    return this.closing?.shown.upiBreakdown
  }
  get expenses() {
    return this.closing?.shown.expenses
  }
  /** The newest entry of this shop and day. */
  get saving() {
    return this.closing?.saving
  }

  /** Only then has the period a closing. */
  get isOneDay(): boolean {
    const { filter, customStartDate, customEndDate } = this
    return filter === 'custom' ? customStartDate === customEndDate : filter === 'today' || filter === 'yesterday'
  }

  /** The day that the closing belongs to: of a long period, today. */
  selectedDate(): IsoDay {
    const today = this.#clock.today
    if (this.filter === 'yesterday') return addDays(today, -1)
    return (this.filter === 'custom' && this.isOneDay && this.customStartDate) || today
  }

  /** What is shown was loaded before midnight: its "today" or "yesterday" is another day now. */
  isOutdated = (): boolean => this.#day !== undefined && this.#day !== this.selectedDate()

  /** The load that was started last counts, whichever answer comes first. */
  async loadDashboard(): Promise<void> {
    const isWanted = this.#latest.start()
    const { filter, shopFilter, customStartDate: startDate, customEndDate: endDate } = this
    const day = this.selectedDate()
    const scope = JSON.stringify([filter, shopFilter, startDate, endDate, day])
    // Nobody's figures stand under another shop's name while the new ones come.
    if (scope !== this.#scope) {
      this.summary = undefined
      this.failure = undefined
    }
    this.#scope = scope
    this.#day = day
    const closing = shopFilter ? this.#closingOf(shopFilter, day) : undefined
    this.closing = closing
    this.isLoading = true
    const answer = await this.#dashboardService.getSummary({
      dateFilter: filter,
      shopId: shopFilter,
      ...(filter === 'custom' && { startDate, endDate }),
    })
    if (!isWanted()) return
    runInAction(() => {
      this.summary = answer.success ? answer.data : undefined
      this.failure = this.summary ? undefined : answer
      this.isLoading = false
    })
    if (!this.summary || !closing) return
    closing.forget()
    if (this.isOneDay) void closing.load()
  }

  setShopFilter(shopId: string | undefined) {
    if (shopId === this.shopFilter) return
    this.shopFilter = shopId
    void this.loadDashboard()
  }

  /** undefined: all shops. One load, also when the period is another one. */
  loadForShop(shopId: string | undefined, filter = this.filter): Promise<void> {
    this.shopFilter = shopId
    this.filter = filter
    if (filter !== 'custom') this.#setDates(undefined, undefined)
    return this.loadDashboard()
  }

  setDateFilter(filter: DateFilterOption) {
    const before = this.filter
    this.filter = filter
    if (filter !== 'custom') this.#setDates(undefined, undefined)
    if (filter !== 'custom' || before !== 'custom') void this.loadDashboard()
  }

  setCustomDateRange(from: IsoDay, to: IsoDay) {
    this.filter = 'custom'
    this.#setDates(from, to)
    void this.loadDashboard()
  }

  /**
   * For a form that begins with what the day has already: in a long period nobody has loaded today's closing. false: it
   * isn't known, and the form would begin empty and wipe it out.
   */
  loadDayClosing = async (): Promise<boolean> => {
    const { closing } = this
    const isKnown = await closing?.loadForForm()
    // Whoever has chosen another shop or day meanwhile would change that one.
    return isKnown === true && closing === this.closing
  }

  setDayClosingCash = (cashDenominations: Readonly<Record<number, number>>, cashTotal: number, of = this.closing) =>
    this.saveDayClosing({ cashDenominations, cashTotal }, of)

  setDayClosingUpi = (upiBreakdown: Readonly<Record<string, number>>, upiTotal: number, of = this.closing) =>
    this.saveDayClosing({ upiBreakdown, upiTotal }, of)

  setDayClosingExpenses = (expenses: Readonly<Record<string, number>>, expenseTotal: number, of = this.closing) =>
    this.saveDayClosing({ expenses, expenseTotal }, of)

  /**
   * Saves for the shop and day under which it was typed, also after midnight. Answers how it has ended; unless it is
   * "saved", the typed figures stay, and without new ones the next call tries them again.
   */
  async saveDayClosing(changed: ClosingFigures = {}, closing = this.closing) {
    if (!closing) return undefined
    const end = await closing.save(changed)
    if (end === 'saved' && this.closing === closing) void this.loadDashboard()
    return end
  }

  reset() {
    this.#latest.drop()
    this.#days.clear()
    this.summary = undefined
    this.failure = undefined
    this.isLoading = false
    this.shopFilter = undefined
    this.closing = undefined
    this.#day = undefined
    this.filter = 'yesterday'
    this.#setDates(undefined, undefined)
  }

  #setDates(from: IsoDay | undefined, to: IsoDay | undefined) {
    this.customStartDate = from
    this.customEndDate = to
  }

  #closingOf(shopId: string, day: IsoDay): DayFigures {
    return getOrMake(this.#days, `${shopId} ${day}`, () => new DayFigures(this.app, shopId, day))
  }
}
