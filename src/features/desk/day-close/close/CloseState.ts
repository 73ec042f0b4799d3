import { observableRef, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { InApp } from '#core/InApp.ts'
import { isUuid } from '#core/ids/uuid.ts'
import { makeState } from '#core/makeState.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { type IsoDay, readIsoDay } from '#core/time/businessDay.ts'
import { tagOf } from '#data/desk/corrections/CorrectionClient.ts'
import { CorrectionReplyFailure, failUnless } from '#data/desk/corrections/CorrectionReplyFailure.ts'
import { ReviewRun } from '#data/desk/corrections/ReviewRun.ts'
import { CloseProgress } from '#data/desk/day-close/CloseProgress.ts'
import { CorrectionCloseClient } from '#data/desk/day-close/CorrectionCloseClient.ts'
import { type Close, type CloseWord, lookUpClose, takeCloseStep } from '#data/desk/day-close/closeSteps.ts'
import { dinHaal } from '#data/desk/day-close/V2DinHaal.ts'
import { type SheetToCheck, sheetToCheck } from '#data/sales/sale-sheets/sheetToCheck.ts'
import { salesOfDay } from '#data/sales/sales/dailySalesCalls.ts'
import { mayStand } from '#data/sales/sales/sheetRules.ts'
import type { CloseInput } from '../doors.ts'

export type CloseStep = CloseWord | 'lookup' | 'held'

/** Those that change nothing: they fetch what the next step would act on. */
const PREVIEWS: readonly CloseStep[] = ['source_preview', 'close_preview', 'finance_report_preview']
const ENDS: readonly CloseStep[] = ['lookup', 'held', 'closed']
/** A figure of the day can still get its photo. */
const PROVABLE: readonly CloseStep[] = ['source_preview', 'sources', 'close_preview', 'close', 'finance_report']
/** Until then, a sheet can hold the sale up. */
const BEFORE_BOOKING: readonly CloseStep[] = ['enroll', 'seal', 'execute']
/** The server draws a paper, and answers when that is done. */
const WITH_PDF: readonly CloseStep[] = ['close', 'finance_report']

/** How far the close of one day has come, on the screen. */
export class CloseState extends InApp {
  typedDay = ''
  typedPages = ''
  /** How many pages the day has. */
  pages = 0
  close: Close | undefined = undefined
  /** The number of pages that the server has refused. */
  wrongPages: number | undefined = undefined
  /** Why the sale can't be recorded, when a sheet is the reason: the server only says that something doesn't match. */
  toCheck: SheetToCheck | undefined = undefined
  /** Nobody knows whether the step that was confirmed last has arrived. The same one can go again. */
  isAnswerLost = false
  /** This person may not close a day. */
  isForbidden = false
  /** Its money, too, whoever has closed it: only its PDFs are left. */
  isDayClosed = false
  /** There is a sheet of the day, or nobody knows: photographed now, its sale might be booked twice. */
  mayHaveSheet = true
  private said: 'scope' | 'ready' | 'held' | 'close_pending' | 'close_closed' = 'scope'
  /** What was open is no longer so: it begins anew. */
  private isLost = false
  private isShown = true
  readonly run: ReviewRun
  readonly isFinance: boolean
  readonly #input: CloseInput
  #client: CorrectionCloseClient | undefined
  #progress: CloseProgress | undefined

  constructor(app: App, input: CloseInput) {
    super(app)
    this.#input = input
    this.isFinance = input.settled !== undefined
    if (this.isFinance) {
      this.close = settledClose(input)
      this.said = this.close ? 'close_pending' : 'held'
    }
    makeState(this, { close: observableRef, toCheck: observableRef, run: false, isFinance: false })
    this.run = new ReviewRun(app, this.isCurrent)
  }

  /** For as long as the page is there. */
  show() {
    this.isShown = true
    return () => {
      runInAction(() => {
        this.isShown = false
      })
    }
  }

  isCurrent(): boolean {
    return this.isShown && this.#input.stillCurrent()
  }

  get canAct(): boolean {
    return !this.run.busy && this.isCurrent()
  }

  /** What comes next. Money that can't be closed from here is "held". */
  get step(): CloseStep {
    return this.close && !this.isLost ? this.close.at : this.isFinance ? 'held' : 'lookup'
  }

  get isPreview(): boolean {
    return PREVIEWS.includes(this.step)
  }

  get isToConfirm(): boolean {
    return !this.isPreview && !ENDS.includes(this.step) && !this.hasNoPages
  }

  /** Whatever he counts would be another number. */
  get hasNoPages(): boolean {
    return this.step === 'enroll' && this.pages === 0
  }

  /** Something can be asked or fetched now. */
  get canGoOn(): boolean {
    if (!this.canAct || ENDS.includes(this.step) || this.hasNoPages) return false
    return this.step !== 'enroll' || this.typedPages !== ''
  }

  get isMakingPdf(): boolean {
    return this.run.busy && WITH_PDF.includes(this.step)
  }

  /** The day whose figures are to be proven here. */
  get provenDay(): IsoDay | undefined {
    return this.isFinance && this.isCurrent() && PROVABLE.includes(this.step) ? this.close?.businessDay : undefined
  }

  get status(): string {
    return this.run.failure ?? this.said
  }

  typeDay(text: string) {
    this.typedDay = text
  }

  typePages(text: string) {
    this.typedPages = text
  }

  lookUp(): Promise<void> {
    return this.act(async () => {
      const client = await this.open()
      const server = this.app.get(ApiClient)
      const { shopId } = this.#input
      const day = readIsoDay(this.typedDay)
      const [{ close, pages, hasHolds }, toCheck, state] = await Promise.all([
        lookUpClose(client, this.typedDay),
        this.findSheet(day),
        day && dinHaal(server, shopId, day),
      ])
      const sheets = pages === 0 && day ? await salesOfDay(server, shopId, day) : undefined
      runInAction(() => {
        this.isDayClosed = state?.data?.status === 'closed'
        this.mayHaveSheet = !sheets || sheets.records.some(mayStand)
        this.close = close
        this.isLost = false
        this.pages = pages
        this.typedPages = ''
        this.said = hasHolds ? 'held' : 'ready'
      })
      await this.restore(client, close)
      // To record the sale approves a sheet in which nothing is left to look at.
      const isHeldUp = hasHolds || (toCheck?.rows ?? 0) > 0
      runInAction(() => {
        if (!toCheck || !isHeldUp || this.isDayClosed || !BEFORE_BOOKING.includes(this.step)) return
        this.toCheck = toCheck
        this.said = 'held'
      })
    })
  }

  private async findSheet(day: IsoDay | undefined): Promise<SheetToCheck | undefined> {
    return day && !this.isFinance ? sheetToCheck(this.app.get(ApiClient), this.#input.shopId, day) : undefined
  }

  /** Does what the user has confirmed, or fetches what he is to confirm next. */
  async advance(): Promise<void> {
    const { step, close } = this
    await this.takeStep()
    if (this.run.failure !== 'held' || !close) return
    if (step === 'enroll') await this.countPages(close)
    if (step !== 'execute') return
    const toCheck = await this.findSheet(close.businessDay)
    runInAction(() => {
      if (this.close === close && this.run.failure === 'held') this.toCheck = toCheck
    })
  }

  /** One may have come since: whoever trusts the old number would be refused for ever. */
  private async countPages(close: Close) {
    const found = await (this.#client && lookUpClose(this.#client, close.businessDay).catch(() => undefined))
    runInAction(() => {
      if (!found || this.close !== close) return
      this.close = found.close
      this.pages = found.pages
      const written = readCount(this.typedPages)
      if (written !== found.pages) this.wrongPages = written
    })
  }

  private takeStep(): Promise<void> {
    return this.act(async () => {
      const client = this.#client ?? (await this.resume())
      const { close } = this
      // A close that was found further on is first shown: only what was confirmed may be sent.
      if (!client || !close) return
      const next = await takeCloseStep(client, close, readCount(this.typedPages)).catch(async (error) => {
        const isOutdated = error instanceof CorrectionReplyFailure && error.status === 409
        if (isOutdated) await this.#progress?.refused(close)
        runInAction(() => {
          this.isAnswerLost = this.isToConfirm && isWithoutAnswer(error)
          this.isForbidden = error instanceof CorrectionReplyFailure && error.status === 403
        })
        throw error
      })
      await this.#progress?.save(next)
      this.take(next)
    })
  }

  /** undefined: `status` says why not, or nobody waits for it any more. */
  pdf(): Promise<File | undefined> {
    return this.act(async () => {
      const { businessDay, manifestId, pdfSha256 } = this.close ?? {}
      const client = this.#client
      failUnless(client !== undefined && businessDay !== undefined, 'unavailable')
      failUnless(manifestId !== undefined && pdfSha256 !== undefined, 'unavailable')
      const bytes = await client.fetchClosePdf(businessDay, manifestId, pdfSha256)
      const name = this.isFinance ? 'finance-only.pdf' : 'sale-closure.pdf'
      return new File([bytes], name, { type: 'application/pdf' })
    })
  }

  private async open(): Promise<CorrectionCloseClient> {
    const { groupId, shopId, userId } = this.#input
    const opening = { groupId, shopId, userId, saleOnly: !this.isFinance, stillCurrent: this.isCurrent }
    this.#client = await CorrectionCloseClient.open(this.app, opening)
    return this.#client
  }

  /** Answers nothing when the close stands at a step that is still to be confirmed. */
  private async resume(): Promise<CorrectionCloseClient | undefined> {
    const client = await this.open()
    if (this.close) await this.restore(client, this.close)
    return this.isPreview ? client : undefined
  }

  private async restore(client: CorrectionCloseClient, close: Close) {
    this.#progress = new CloseProgress(this.app, client, close.businessDay)
    const restored = await this.#progress.restore(close)
    if (restored) this.take(restored)
  }

  private take(close: Close) {
    this.close = close
    this.said = close.at === 'closed' ? 'close_closed' : 'close_pending'
  }

  private async act<T>(work: () => Promise<T>): Promise<T | undefined> {
    if (!this.canAct) return undefined
    runInAction(() => {
      this.toCheck = undefined
      this.wrongPages = undefined
      this.isAnswerLost = false
      this.isForbidden = false
    })
    const done = await this.run.run(async () => ({ result: await work() }))
    const { failure } = this.run
    if (failure === 'changed' || (failure && !this.isCurrent())) {
      runInAction(() => {
        this.isLost = true
      })
    }
    return done?.result
  }
}

const isWithoutAnswer = (error: unknown): boolean =>
  error instanceof CorrectionReplyFailure && error.code === 'unavailable' && (error.status ?? 500) >= 500

const readCount = (text: string): number => (/^\d+$/.test(text.trim()) ? Number(text) : Number.NaN)

/** The sale whose payment is settled, if all its parts agree. */
function settledClose({ groupId, shopId, settled }: CloseInput): Close | undefined {
  const { stage, tag, enrollment, paymentReceipt: paid } = settled ?? {}
  if (stage !== 'settled' || !enrollment || !paid) return undefined
  const { manifest_id: manifestId, execution_id: executionId, business_day: day } = enrollment
  const businessDay = readIsoDay(day)
  const isOurs = enrollment.group_id === groupId && enrollment.shop_id === shopId
  const isPaid = paid.closure_status === 'blocked' && paid.state === 'cash_split_committed_followup_pending'
  const isSame = paid.execution_id === executionId && paid.manifest_id === manifestId
  if (!isOurs || !isPaid || !isSame || tag !== tagOf(paid.manifest_revision)) return undefined
  if (!isUuid(manifestId) || !isUuid(executionId) || !businessDay || businessDay !== day) return undefined
  return { businessDay, at: 'source_preview', manifestId, manifestTag: tag, executionId }
}
