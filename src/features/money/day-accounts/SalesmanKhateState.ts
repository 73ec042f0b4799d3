import { observableRef } from 'mobx'
import type { App } from '#core/App.ts'
import { Load } from '#core/async/Load.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import { toPaise } from '#core/money/rupees.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import type { IsoDay } from '#core/time/businessDay.ts'
import { followShops } from '#data/chat/chat/followShops.ts'
import { CashClient } from '#data/money/cash/CashClient.ts'
import { CashNews } from '#data/money/cash/CashNews.ts'
import type { DeclReceipt } from '#data/money/day-reports/DeclReceipt.ts'
import { type DeclSheet, sheetOfDay } from '#data/money/day-reports/DeclSheet.ts'
import { LastReport } from '#data/money/day-reports/LastReport.ts'
import { type NoReports, reportsOfDay } from '#data/money/day-reports/reportsOfDay.ts'
import type { Expense } from '#data/money/expenses/Expense.ts'
import { ExpenseService } from '#data/money/expenses/ExpenseService.ts'
import { SalesTaazgi } from '#data/sales/sales/SalesTaazgi.ts'
import type { Loading } from '#kit/layout/LoadView.tsx'
import type { DayReportInput } from './doors.ts'

/** The user's own report of the day. */
type OwnReport = { readonly receipt: DeclReceipt | undefined } | NoReports

interface OwnCash {
  /** In rupees. */
  readonly inHand: number
  /** Handed over and not accepted yet, in paise; undefined when there is none. */
  readonly waiting: number | undefined
}

interface Cards {
  readonly report: Load<OwnReport>
  readonly sheet: Load<DeclSheet>
  readonly cash: Load<OwnCash>
  /** The whole shop's expenses, as the books have them. */
  readonly expenses: Load<readonly Expense[]>
}

/** One person's own accounts of one shop and day. Each card comes, or fails, by itself. */
export class SalesmanKhateState extends InApp {
  day: IsoDay
  /** Whether `day` is there because it was this evening's, not because the user has chosen another one. */
  #isOfNow = true
  private cards: Cards
  readonly #shopId: string
  readonly #last = this.app.get(LastReport)

  constructor(app: App, shopId: string) {
    super(app)
    this.#shopId = shopId
    this.day = this.#evening
    this.cards = this.newCards()
    makeState<this, 'cards' | 'newCards'>(this, { cards: observableRef, newCards: false, today: false })
  }

  get today(): IsoDay {
    return this.app.get(ServerClock).today
  }

  /** Whoever closes the shop after midnight reports the day before. */
  get #evening(): IsoDay {
    return this.app.get(ServerClock).evening
  }

  get report(): Loading<OwnReport> {
    const report = this.shown(this.cards.report)
    const isMissing = report.hasFailed && report.value === undefined
    const kept = isMissing ? this.#last.of(this.#shopId, this.day) : undefined
    return kept ? { ...report, value: { receipt: kept.receipt }, readAt: kept.readAt } : report
  }

  get sheet(): Loading<DeclSheet> {
    return this.shown(this.cards.sheet)
  }

  get cash(): Loading<OwnCash> {
    return this.shown(this.cards.cash)
  }

  get expenses(): Loading<readonly Expense[]> {
    return this.shown(this.cards.expenses)
  }

  get receipt(): DeclReceipt | undefined {
    const { value } = this.report
    return typeof value === 'object' ? value.receipt : undefined
  }

  /** What the form begins with that writes this day's report. */
  get toWrite(): Pick<DayReportInput, 'day' | 'existing' | 'isKept'> {
    const { value, hasFailed } = this.report
    const existing = this.receipt ?? (typeof value === 'object' && !hasFailed ? 'none' : undefined)
    return { day: this.day, existing, isKept: hasFailed }
  }

  /** Loads all anew, and takes the old figures away: the user may just have changed them. */
  async load(): Promise<void> {
    this.stop()
    this.cards = this.newCards()
    await this.renew()
  }

  stop() {
    for (const card of Object.values(this.cards)) card.stop()
  }

  /**
   * Loads anew when colleagues have entered, approved or answered something. The function that it answers ends this.
   */
  follow(): () => void {
    return followShops(this.app, [this.#shopId], {
      isBusy: () => Object.values(this.cards).some(({ isLoading }) => isLoading),
      renew: () => void this.renew(),
      otherNews: () => this.app.get(CashNews).revision + this.app.get(SalesTaazgi).revision,
    })
  }

  show(day: IsoDay): Promise<void> {
    this.day = day
    this.#isOfNow = day >= this.#evening
    return this.load()
  }

  /**
   * Shows the day of a report that was just sent: under another one the user would read "not sent yet", and send it
   * again. If that day is today, the page moves on with the next one.
   */
  showSent(day: IsoDay): Promise<void> {
    this.day = day
    this.#isOfNow ||= day >= this.#evening
    return this.load()
  }

  /**
   * For a user who comes back to the app: loads anew, and keeps the old figures until the new ones have come. After a
   * night away it shows the new day, or he might report the wrong one.
   */
  async comeBack(): Promise<void> {
    if (this.#isOfNow && this.day < this.#evening) await this.show(this.#evening)
    else await this.renew()
  }

  private async renew(): Promise<void> {
    await Promise.all(Object.values(this.cards).map((card) => card.load()))
  }

  /** "Try again" at one card loads all: their figures are compared with each other. */
  private shown<T>({ value, readAt, isLoading, hasFailed, load: renew }: Load<T>): Loading<T> {
    return { value, readAt, isLoading, hasFailed, load: this.load, renew }
  }

  private newCards(): Cards {
    const { day } = this
    return {
      report: new Load(this.app, () => this.#ownReport(day)),
      sheet: new Load(this.app, (kept) => sheetOfDay(kept.get(ApiClient), this.#shopId, day)),
      cash: new Load(this.app, (kept) => this.#ownCash(kept)),
      expenses: new Load(this.app, (kept) =>
        kept.get(ExpenseService).getExpenses({ shopId: this.#shopId, from: day, to: day }),
      ),
    }
  }

  async #ownReport(day: IsoDay): Promise<OwnReport | undefined> {
    const me = this.app.session.getUserId()
    const found = await reportsOfDay(this.app, this.#shopId, day)
    if (typeof found !== 'object') return found
    const own = found.receipts.filter(({ actorId, superseded }) => actorId === me && !superseded)
    const receipt = own.toSorted((a, b) => b.version - a.version)[0]
    if (receipt) this.#last.keep(receipt)
    return { receipt }
  }

  async #ownCash(kept: Pick<App, 'get'>): Promise<OwnCash | undefined> {
    const cash = kept.get(CashClient)
    const me = this.app.session.getUserId()
    const [holding, handovers] = await Promise.all([cash.getHolding(this.#shopId), cash.getCollections(this.#shopId)])
    if (holding.data === undefined || !handovers.data) return undefined
    const waiting = handovers.data
      .filter(({ status }) => ['', 'pending'].includes(status.trim().toLowerCase()))
      .filter(({ fromUserId, toUserId }) => me && (fromUserId === me || toUserId === me))
    return {
      inHand: holding.data?.currentBalance ?? 0,
      waiting: waiting.length > 0 ? waiting.reduce((all, { amount }) => all + toPaise(amount), 0) : undefined,
    }
  }
}
