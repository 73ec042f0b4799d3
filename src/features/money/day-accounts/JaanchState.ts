import { observableRef } from 'mobx'
import type { App } from '#core/App.ts'
import { Load } from '#core/async/Load.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import type { IsoDay } from '#core/time/businessDay.ts'
import { DailyDeclarationService } from '#data/money/day-reports/DailyDeclarationService.ts'
import type { DeclReceipt } from '#data/money/day-reports/DeclReceipt.ts'
import { type DeclSheet, sheetOfDay } from '#data/money/day-reports/DeclSheet.ts'
import type { DeclOutcome } from '#data/money/day-reports/declOutcome.ts'
import { newestOfEach } from '#data/money/day-reports/newestOfEach.ts'
import { type NoReports, type ReportsOfDay, reportsOfDay } from '#data/money/day-reports/reportsOfDay.ts'

/** The reports of one shop, day by day, and a manager's answers to them. */
export class JaanchState extends InApp {
  day: IsoDay
  reports: Load<ReportsOfDay | NoReports>
  sheet: Load<DeclSheet>
  /** Reports that are being answered. */
  readonly busyIds = new Set<string>()
  readonly #shopId: string
  /** The same answer to the same version goes out under the same id, however often it is tried. */
  readonly #reviewIds = new Map<string, string>()

  constructor(app: App, shopId: string) {
    super(app)
    this.#shopId = shopId
    // After midnight that of the day before: so his people report it.
    this.day = app.get(ServerClock).evening
    this.reports = this.newReports()
    this.sheet = this.newSheet()
    makeState<this, 'newReports' | 'newSheet'>(this, {
      reports: observableRef,
      sheet: observableRef,
      today: false,
      newReports: false,
      newSheet: false,
    })
  }

  get today(): IsoDay {
    return this.app.get(ServerClock).today
  }

  get me(): string {
    return this.app.session.getUserId() ?? ''
  }

  /** Loads all anew, and takes the old figures away. */
  async load(): Promise<void> {
    this.stop()
    this.reports = this.newReports()
    this.sheet = this.newSheet()
    await this.refresh()
  }

  /** Loads all anew, but keeps the old figures until the new ones have come. */
  async refresh(): Promise<void> {
    await Promise.all([this.reports.load(), this.sheet.load()])
  }

  stop() {
    this.reports.stop()
    this.sheet.stop()
  }

  show(day: IsoDay): Promise<void> {
    this.day = day
    return this.load()
  }

  /** undefined: nothing was sent, or somebody else has signed in since. */
  async review(receipt: DeclReceipt, isSeen: boolean, note = ''): Promise<DeclOutcome | undefined> {
    const { value } = this.reports
    const isCurrent = this.app.session.sameAsNow()
    if (typeof value !== 'object' || this.busyIds.has(receipt.id)) return undefined
    this.busyIds.add(receipt.id)
    const attempt = `${receipt.id}/${receipt.version}/${isSeen}/${note.trim()}`
    const clientReviewId = this.#reviewIds.get(attempt) ?? crypto.randomUUID()
    this.#reviewIds.set(attempt, clientReviewId)
    const decision = { isSeen, note, clientReviewId }
    const outcome = await this.app.get(DailyDeclarationService).review(value.groupId, receipt, decision)
    this.ended(receipt)
    return isCurrent() ? outcome : undefined
  }

  private ended({ id }: DeclReceipt) {
    this.busyIds.delete(id)
  }

  private newSheet(): Load<DeclSheet> {
    const { day } = this
    return new Load(this.app, () => sheetOfDay(this.app.get(ApiClient), this.#shopId, day))
  }

  private newReports(): Load<ReportsOfDay | NoReports> {
    const { day } = this
    return new Load(this.app, async () => {
      const found = await reportsOfDay(this.app, this.#shopId, day)
      return typeof found === 'object' ? { ...found, receipts: newestOfEach(found.receipts) } : found
    })
  }
}
