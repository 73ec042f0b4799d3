import { computedStruct, observableRef, runInAction, when } from 'mobx'
import type { App } from '#core/App.ts'
import { declarationDays } from '#core/access/permissions.ts'
import { Action, Refusal } from '#core/async/Action.ts'
import { Load } from '#core/async/Load.ts'
import { DelayedSave } from '#core/drafts/DelayedSave.ts'
import { Work } from '#core/drafts/Work.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import { readTypedPaise } from '#core/money/typedAmount.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import { addDays, type IsoDay } from '#core/time/businessDay.ts'
import { readZonedTime } from '#core/time/readTime.ts'
import { ChatApi } from '#data/chat/chat/ChatApi.ts'
import type { ChatGroup } from '#data/chat/chat/ChatGroup.ts'
import type { CashCountReceipt } from '#data/money/cash/count/CashCountReceipt.ts'
import { countKey, countsOfDay, type RecordedCount, recordedCounts } from '#data/money/cash/count/recordedCounts.ts'
import { DailyDeclarationService } from '#data/money/day-reports/DailyDeclarationService.ts'
import { DeclDraft, fromCountReceipt } from '#data/money/day-reports/DeclDraft.ts'
import type { DeclReceipt } from '#data/money/day-reports/DeclReceipt.ts'
import { type DeclSheet, sheetOfDay } from '#data/money/day-reports/DeclSheet.ts'
import { type DeclError, type DeclProblem, declProblems } from '#data/money/day-reports/declProblems.ts'
import { declOutcomeText } from '#data/money/day-reports/declTexts.ts'
import { newestOfEach } from '#data/money/day-reports/newestOfEach.ts'
import { findSalesGroup } from '#data/money/day-reports/salesGroupOf.ts'
import { dayReportTexts } from '#data/money/day-reports/texts/index.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import type { DayReportInput } from './doors.ts'
import { earlierReport } from './earlierReport.ts'
import { ReportFields } from './ReportFields.ts'
import { type TypedReport, typedReports } from './typedReports.ts'

const PAUSE_MS = 300
const MINUTE_MS = 60_000

/** The form by which somebody reports a shop's money of one day. */
export class DayReportState extends InApp {
  day: IsoDay
  readonly fields: ReportFields
  /** Whether the form says what is wrong with it: from the first try on. */
  showProblems = false
  sheet: Load<DeclSheet>
  /** The day of a report that was sent without proof that it is recorded: the server may have it all the same. */
  triedDay: IsoDay | undefined = undefined
  /** The user's last report, as far as this form knows it. */
  private existing: DeclReceipt | undefined
  readonly sending: Action
  readonly work: Work
  readonly #given: DayReportInput
  readonly #group: Load<ChatGroup | 'none'>
  readonly #typed: ReturnType<typeof typedReports>
  readonly #counted: ReturnType<typeof recordedCounts>
  readonly #saving: DelayedSave
  /**
   * How often the fields were changed, or filled with what was brought back. At 0 they hold at most an earlier report.
   */
  #changes = 0
  /** The fields are what was brought back for this day, and nobody has touched them since. */
  #isLooking = false
  /** The day of which this form knows the user's report, or that he has sent none. */
  #knownDay: IsoDay | undefined

  constructor(app: App, given: DayReportInput) {
    super(app)
    const existing = given.existing === 'none' ? undefined : given.existing
    this.#given = given
    this.#group = new Load(app, () => findSalesGroup(app.get(ChatApi), given.shopId))
    this.sending = new Action(app)
    this.#typed = typedReports(app)
    this.#counted = recordedCounts(app)
    this.day = given.day
    this.existing = existing
    this.#knownDay = given.existing && !given.isKept ? given.day : undefined
    this.fields = new ReportFields(earlierReport(existing), {
      problemOf: (field, index) => this.problemOf(field, index),
      onChange: () => this.changed(),
    })
    this.sheet = this.newSheet()
    this.work = new Work(() => (this.#changes > 0 ? this.fields.typed : {}))
    makeState<this, 'existing' | 'newSheet' | 'saveTyped' | 'isNewCount'>(this, {
      fields: false,
      // Most digits leave the problems as they are, and then no field has to look at them anew.
      problems: computedStruct,
      sheet: observableRef,
      existing: observableRef,
      sending: false,
      newSheet: false,
      saveTyped: false,
      isNewCount: false,
      today: false,
    })
    this.#saving = new DelayedSave(PAUSE_MS, () => this.saveTyped(), app.platform.clock, this.work)
  }

  start(): () => void {
    void this.sheet.load()
    void this.#group.load()
    void this.bringBack().then(this.attachCounted)
    const stopSaving = this.#saving.saveOnLeaving(this.app.platform.lifecycle)
    return () => {
      stopSaving()
      this.sheet.stop()
      this.#group.stop()
    }
  }

  /** The server's day, as for a cash count: a count of another day couldn't be attached. */
  get today(): IsoDay {
    return this.app.get(ServerClock).today
  }

  get firstDay(): IsoDay {
    return addDays(this.today, -declarationDays(this.#given.role))
  }

  get isLookingForGroup(): boolean {
    return this.#group.isLoading
  }

  /** The report that this one takes the place of. */
  get replaced(): DeclReceipt | undefined {
    const { existing } = this
    return existing && !existing.superseded && existing.businessDate === this.day ? existing : undefined
  }

  get draft(): DeclDraft {
    const { cash, digital, rows, handedOver, countLink, note } = this.fields
    const typed = [...digital].filter(([, field]) => !field.isEmpty)
    return new DeclDraft({
      shopId: this.#given.shopId,
      businessDate: this.day,
      cashReceived: cash.paise,
      digital: new Map(typed.map(([provider, field]) => [provider, field.paise])),
      expenses: rows.map(({ purpose, amount, method }) => ({
        purpose: purpose.text,
        amount: amount.paise,
        method,
      })),
      handedOver: readTypedPaise(handedOver.text),
      countLink,
      note: note.text,
      expectedVersion: this.replaced?.version,
    })
  }

  get problems(): readonly DeclProblem[] {
    return declProblems(this.draft, declarationDays(this.#given.role), this.today)
  }

  problemOf(field: string, index?: number): DeclError | undefined {
    if (!this.showProblems) return undefined
    return this.problems.find((one) => one.field === field && one.index === index)?.error
  }

  /** Getters, so that their cards are drawn anew only when the answer is another one. */
  get dayError(): DeclError | undefined {
    return this.problemOf('business_date')
  }

  get expensesError(): DeclError | undefined {
    return this.problemOf('expenses')
  }

  /**
   * Shows another day. What was typed goes along, unless something was typed for that day already. A count of notes
   * stays behind.
   */
  async show(day: IsoDay): Promise<void> {
    if (day === this.day) return
    void this.#saving.now().catch(() => {})
    const left = this.#key
    this.sending.error = ''
    this.sheet.stop()
    this.day = day
    if (this.fields.countLink?.businessDate !== day) this.fields.countLink = undefined
    this.sheet = this.newSheet()
    await Promise.all([this.sheet.load(), this.bringAlong(left).then(this.attachCounted)])
  }

  /** Moves what was typed to the new day: kept under both, the same money might be reported twice. */
  private async bringAlong(left: string) {
    const { day } = this
    const [changes, isOfLeft] = [this.#changes, this.#isLooking]
    if ((await this.bringBack()) || !this.#changes || this.day !== day) return
    if (isOfLeft && changes === this.#changes) {
      this.#changes = 0
      this.#isLooking = false
      this.fields.fill(earlierReport(this.replaced))
      return
    }
    await this.saveTyped()
      .then(() => this.#typed.remove(left))
      .catch(() => {})
  }

  /** Called at each change: the last try's error was about the report as it stood then. */
  changed() {
    this.sending.error = ''
    this.#changes += 1
    this.#isLooking = false
    this.#saving.soon()
  }

  /**
   * Brings back what was typed for this day before the app ended or the user left. Answers whether there was anything.
   */
  async bringBack(): Promise<boolean> {
    const changes = this.#changes
    void this.#typed.dropExpired().catch(() => {})
    const typed = await this.#typed.get(this.#key).catch(() => undefined)
    if (typed?.day !== this.day || changes !== this.#changes) return false
    // Without a line, too: also a kept report may have been sent after this was typed.
    if ((this.#isKnown || this.replaced) && this.isOlder(typed)) {
      // The phone remembers only the last day's report: without a line these figures would come back in place of an earlier one.
      await this.#typed.remove(this.#key).catch(() => {})
      return false
    }
    this.#changes += 1
    this.#isLooking = true
    this.fields.fill({ ...typed, digital: new Map(typed.digital.map(({ provider, amount }) => [provider, amount])) })
    return true
  }

  /**
   * Whether the user's report was sent after this was typed, perhaps from another phone. The form may have stood open here
   * since before that, and what he has typed into it later is newer all the same.
   */
  private isOlder({ isBlind, version, savedAt }: TypedReport): boolean {
    const { replaced } = this
    if (!isBlind && version === replaced?.version) return false
    const sentAt = readZonedTime(replaced?.json.recorded_at)
    if (!sentAt) return !isBlind
    const typedAt = this.app.get(ServerClock).at(savedAt).getTime()
    // The server's time is known to some seconds only, and what he has typed right after a try whose answer was lost is newer.
    return typedAt + (isBlind ? MINUTE_MS : 0) < sentAt.getTime()
  }

  /** The shop's group, or a sentence that tells why there is none. */
  async findGroup(): Promise<ChatGroup | string> {
    if (typeof this.#group.value !== 'object') await this.#group.load()
    const { value, hasFailed } = this.#group
    const t = this.app.get(Bhasha).of(dayReportTexts)
    if (value === undefined || hasFailed) return t.groupDidNotLoad
    return value === 'none' ? t.groupNotFound : value
  }

  /** undefined where no count can be sent; the form says why. */
  async groupToCount(): Promise<ChatGroup | undefined> {
    const group = await this.findGroup()
    if (typeof group !== 'string') return group
    runInAction(() => {
      this.sending.error = group
    })
    return undefined
  }

  /** Whether the count belongs to this report. */
  attach(receipt: CashCountReceipt, group: ChatGroup): boolean {
    const link = fromCountReceipt(receipt)
    const { shopId } = this.#given
    if (link?.groupId !== group.id || link.shopId !== shopId || link.businessDate !== this.day) return false
    this.fields.setCount(link)
    return true
  }

  /** Whoever has counted this day's cash already needn't do it again for the report. */
  private async attachCounted() {
    const { day } = this
    const counts = this.#counted.withPrefix(countsOfDay(this.#me, this.#given.shopId, day)).catch(() => [])
    await when(() => !this.#group.isLoading)
    const group = this.#group.value
    const fitting = (await counts).filter(({ groupId }) => typeof group !== 'object' || groupId === group.id)
    const last = fitting.toSorted((a, b) => a.recordedAt.getTime() - b.recordedAt.getTime()).at(-1)
    if (!last || this.day !== day || this.sending.busy || !this.isNewCount(last)) return
    runInAction(() => {
      this.fields.countLink = fromCountReceipt(last)
    })
  }

  /** Whoever has counted once more means that count, also where the form or his last report names the one before. */
  private isNewCount({ receiptId, recordedAt, before }: RecordedCount): boolean {
    const link = this.fields.countLink
    if (!link || link.receiptId === receiptId) return !link
    if (before.includes(link.receiptId)) return true
    const { cash_count_receipt_id: reported, recorded_at: at } = this.replaced?.json ?? {}
    // The report may name a count of his other phone, which is newer.
    return link.receiptId !== reported || recordedAt > (readZonedTime(at) ?? recordedAt)
  }

  /** Takes the count off, also for the next time. */
  async dropCount(): Promise<void> {
    const { countLink } = this.fields
    this.fields.setCount(undefined)
    if (countLink) await this.#counted.remove(countKey(this.#me, countLink)).catch(() => {})
  }

  /** What may be sent; nothing while a field is wrong. */
  check(): DeclDraft | undefined {
    this.showProblems = true
    this.sending.error = ''
    if (this.problems.length > 0) return undefined
    this.changed()
    return this.draft
  }

  submit(draft: DeclDraft): Promise<DeclReceipt | undefined> {
    const { generation } = this.app.session
    return this.sending.run(async () => {
      const group = await this.findGroup()
      if (typeof group === 'string') return new Refusal(group)
      // Now, and not in a moment: if the phone dies meanwhile, it would pass for older than a report of his other phone.
      await this.#saving.now().catch(() => {})
      const { outcome, receipt } = await this.app.get(DailyDeclarationService).submit(group.id, draft, generation)
      if (receipt) {
        this.#saving.cancel()
        void this.#typed.remove(this.#key).catch(() => {})
        return receipt
      }
      // The report may have arrived, and be newer than the one this form knows. What the user types from now on must
      // come back all the same, and not count as older.
      this.#knownDay = undefined
      if (outcome === 'versionConflict') await this.learnNewest(group.id)
      runInAction(() => {
        this.triedDay = draft.fields.businessDate as IsoDay
      })
      return new Refusal(declOutcomeText(this.app.get(Bhasha).of(dayReportTexts), outcome))
    })
  }

  /**
   * Reads the user's newest report, so that what was typed without knowing it can replace it. Otherwise he would find
   * only that report when he comes back.
   */
  private async learnNewest(groupId: string): Promise<void> {
    const { day } = this
    const me = this.app.session.getUserId()
    const { receipts } = await this.app.get(DailyDeclarationService).list(groupId, day)
    const newest = newestOfEach(receipts).find(({ actorId }) => actorId === me)
    if (!newest || this.day !== day) return
    runInAction(() => {
      this.existing = newest
    })
    this.#knownDay = day
    await this.saveTyped().catch(() => {})
  }

  /** The key names the day that is shown: what was typed for one day never opens under another. */
  get #key(): string {
    return `${this.#me}:${this.#given.shopId}/${this.day}`
  }

  get #me(): string {
    return this.app.session.getUserId() ?? ''
  }

  get #isKnown(): boolean {
    return this.day === this.#knownDay
  }

  private saveTyped(): Promise<void> {
    // Kept, it would hide what is typed for another day and then moved to this one.
    if (this.fields.isEmpty && !this.replaced) return this.#typed.remove(this.#key)
    return this.#typed.save(this.#key, {
      day: this.day,
      version: this.replaced?.version,
      isBlind: !this.#isKnown,
      ...this.fields.typed,
      savedAt: this.app.platform.clock.now(),
    })
  }

  private newSheet(): Load<DeclSheet> {
    const { day } = this
    return new Load(this.app, () => sheetOfDay(this.app.get(ApiClient), this.#given.shopId, day))
  }
}
