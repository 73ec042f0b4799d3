import { observableRef } from 'mobx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import type { App } from '#core/App.ts'
import { LatestLoad } from '#core/async/LatestLoad.ts'
import { Work } from '#core/drafts/Work.ts'
import { InApp } from '#core/InApp.ts'
import { followJob } from '#core/jobs/followJob.ts'
import { RememberedJob } from '#core/jobs/RememberedJob.ts'
import { JsonFields, type JsonObject } from '#core/json/JsonFields.ts'
import { AppLogger } from '#core/logging/AppLogger.ts'
import { textForm } from '#core/logging/textForm.ts'
import { makeState } from '#core/makeState.ts'
import type { EntryId } from '#core/pending/EntryId.ts'
import { SentOnce } from '#core/pending/SentOnce.ts'
import { SureSave } from '#core/pending/SureSave.ts'
import { PhotoWorker } from '#core/photos/PhotoWorker.ts'
import { WHOLE } from '#core/photos/reducePhoto.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import { addDays, type IsoDay } from '#core/time/businessDay.ts'
import { OCRService } from '#data/sales/sale-entry/ocr/OCRService.ts'
import { type OCRExtractedItem, type OCRSession, ocrJson, readOcrItem } from '#data/sales/sale-entry/ocr/OcrSession.ts'
import type { DailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'
import { fetchAllDailySalesPages, salesOfDay, salesPage } from '#data/sales/sales/dailySalesCalls.ts'
import { SalesTaazgi } from '#data/sales/sales/SalesTaazgi.ts'
import { closedDay, saleThere } from '#data/sales/sales/saleThere.ts'
import { pickImage } from '#kit/photos/pickImage.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { failureText } from '#l10n/failures/failureText.ts'
import type { TextsOf } from '#l10n/texts.ts'
import { quickSaleTexts } from './texts/index.ts'

const UPLOADED = { turns: 0, area: WHOLE, longSide: 1920, quality: 85 } as const
const MOST_ANSWERS = 30
/** Answers that fail aren't counted: without a network only this ends the wait. */
const MOST_SECONDS = 120
const SHOWN_DONE_MS = 500
const NEWEST = 20

interface Progress {
  readonly status: string
  readonly detail: string
  /** From 0 to 1. */
  readonly done: number
}

/** What is shown after so many answers, five at a time. */
const stepsOf = (t: TextsOf<typeof quickSaleTexts>, answers: number) =>
  [
    [t.findingText, t.findingTextDetail],
    [t.findingProducts, t.findingProductsDetail],
    [t.counting, t.countingDetail(3 * answers)],
    [t.finishing, t.finishingDetail],
  ] as const

const ENDS: Readonly<Record<string, string>> = { completed: 'done', failed: 'failed' }

/** What the phone keeps of a sale that is on its way. */
interface SentSale {
  /** The version before kept none. */
  readonly id?: EntryId
  readonly sessionId: string
  readonly items: readonly JsonObject[]
  readonly soldOn: IsoDay
}

/** From the photo of one receipt to its sale. */
export class ReceiptState extends InApp {
  photo: Blob | undefined = undefined
  /** While the receipt is read. */
  progress: Progress | undefined = undefined
  items: readonly OCRExtractedItem[] = []
  saving: SureSave
  readonly work: Work
  /** On which the sale was first sent. */
  private soldOn: IsoDay | undefined = undefined
  readonly #shopId: string
  readonly #service = this.app.get(OCRService)
  readonly #readings: LatestLoad
  /** The lines that are becoming a sale: an app that is closed meanwhile would let the same receipt be sold again. */
  readonly #sent: RememberedJob
  #session: OCRSession | undefined
  /** As the server tells it; its id alone when the answer was lost. */
  #sale: JsonObject | undefined
  #letSleep = () => {}
  #hasLeft = false

  constructor(app: App, shopId: string) {
    super(app)
    this.#shopId = shopId
    this.#readings = new LatestLoad(app.session, () => !this.#hasLeft)
    this.#sent = new RememberedJob(app, `quick-sale|${shopId}`)
    this.saving = this.#newSaving()
    this.work = new Work(() => ({ photo: this.photo?.size, items: this.items }))
    makeState(this, { photo: observableRef, progress: observableRef, items: observableRef, saving: observableRef })
  }

  private get t() {
    return this.app.get(Bhasha).of(quickSaleTexts)
  }

  /** Of the sale: the server takes no other than the day on which it hears of it. */
  get day(): IsoDay {
    // After a refusal it is another try, maybe on another day.
    return (this.saving.locked && this.soldOn) || this.app.get(ServerClock).today
  }

  /** Confirmed lines that will be in no sale. */
  get withoutProduct(): number {
    return this.accepted.filter(({ matchedProductId }) => !matchedProductId).length
  }

  private get accepted(): readonly OCRExtractedItem[] {
    return this.items.filter(({ isConfirmed, isRejected }) => isConfirmed && !isRejected)
  }

  start(): () => void {
    this.#hasLeft = false
    void this.#findSent()
    return () => {
      this.#hasLeft = true
      this.#letSleep()
    }
  }

  async pick(from: 'camera' | 'gallery'): Promise<void> {
    const size = Number.POSITIVE_INFINITY
    const picked = await pickImage(this.app, { from, maxWidth: size, maxHeight: size })
    if (picked && !this.#hasLeft) this.take(picked.photo)
  }

  take(photo: Blob) {
    this.photo = photo
  }

  async process(): Promise<void> {
    const { photo } = this
    if (!photo || this.progress) return
    const isWanted = this.#readings.start()
    this.#session = undefined
    this.#letSleep = this.app.platform.awake()
    try {
      const items = await this.#read(photo, isWanted)
      if (!items || !isWanted()) return
      this.review(items)
      SnackbarHelper.showSuccess(this.t.foundItems(items.length))
    } catch (error) {
      if (!isWanted()) return
      AppLogger.error(`OCR processing failed: ${textForm('OCRSession', this.#session ?? {})}`, error)
      SnackbarHelper.showError(this.t.receiptNotRead((error as Error).message))
      this.rest()
    }
  }

  /** The photo stays. */
  cancel() {
    this.rest()
    SnackbarHelper.showInfo(this.t.cancelled)
  }

  /** For another receipt. */
  reset() {
    this.rest()
    this.photo = undefined
    this.items = []
  }

  confirm(item: OCRExtractedItem) {
    this.replace(item, { ...item, isConfirmed: true })
  }

  reject(item: OCRExtractedItem) {
    this.replace(item, { ...item, isRejected: true })
  }

  /** Once, whatever becomes of the answer. Answers the sale as the server tells it; undefined: there is none yet. */
  async createSale(): Promise<JsonObject | undefined> {
    const { accepted } = this
    if (accepted.length === 0) {
      SnackbarHelper.showError(this.t.nothingConfirmed)
      return undefined
    }
    const { sessionId } = accepted[0]!
    this.soldOn = this.day
    const kept = { id: this.saving.id, sessionId, items: accepted.map(ocrJson), soldOn: this.day } satisfies SentSale
    const keep = () => this.#sent.keep(JSON.stringify(kept))
    const end = await this.saving.save(
      async (id) => (await this.#refusalIfThere(accepted)) ?? keep().then(() => this.#sell(accepted, id)),
      () => this.#lookFor(sessionId),
    )
    if (end === 'saved' || end === 'refused') await this.#forgetSent(sessionId)
    if (end !== 'saved') return undefined
    this.app.get(SalesTaazgi).raise()
    SnackbarHelper.showSuccess(this.t.saleCreated)
    return this.#sale
  }

  /** The next receipt may lie there by now, from another window. */
  async #forgetSent(sessionId: string): Promise<void> {
    const kept = await this.#sent.read()
    if (kept && (JSON.parse(kept) as SentSale).sessionId === sessionId) await this.#sent.forget()
  }

  /** The same receipt may have been photographed before. */
  async #refusalIfThere(accepted: readonly OCRExtractedItem[]): Promise<ApiResponse | undefined> {
    if (!this.saving.isAnother) return undefined
    const server = this.app.get(ApiClient)
    const day = await salesOfDay(server, this.#shopId, this.day)
    if (!day) return ApiResponse.notSent()
    const sold = new Set(accepted.flatMap(({ matchedProductId }) => matchedProductId ?? []))
    return (
      (await this.saving.unlessAnother(() => saleThere(server, day.records, { sold }))) ??
      this.saving.unlessAnother(() => closedDay(this.app, this.#shopId, this.day))
    )
  }

  async #sell(accepted: readonly OCRExtractedItem[], id: EntryId): Promise<ApiResponse> {
    const { sessionId } = accepted[0]!
    const lines = accepted.map(({ id: itemId, matchedProductId: productId, parsedQuantity: quantity = 1 }) => ({
      itemId,
      isConfirmed: true,
      productId,
      quantity,
    }))
    const confirmed = await this.#service.confirmOCRItems(lines, sessionId)
    if (!confirmed.success) {
      const { statusCode = 0 } = confirmed
      // Nothing of the sale itself has left yet. Only a clear no also ends an earlier try.
      return new ApiResponse({ ...confirmed, mayHaveArrived: statusCode >= 400 && statusCode < 500 })
    }
    const answer = await this.#service.createQuickSaleFromOCR(sessionId, id)
    this.#sale = answer.data
    return answer
  }

  /**
   * Among the newest sheets, whatever day they are dated, and among all since then: behind those that colleagues have sent
   * meanwhile, or under the receipt's own day, it would be sold again.
   */
  async #lookFor(sessionId: string) {
    const { data: newest } = await salesPage(this.app.get(ApiClient), this.#shopId, { size: NEWEST })
    if (!newest?.records) return undefined
    if (this.#takeFrom(newest.records, sessionId)) return { isDone: true }
    // The server's days begin elsewhere.
    const window = { start_date: addDays(this.day, -1), end_date: this.app.get(ServerClock).today }
    const all = await fetchAllDailySalesPages(this.app.get(ApiClient), this.#shopId, window)
    const isAmongAll = this.#takeFrom(all?.records ?? [], sessionId)
    return isAmongAll || all?.isWhole ? { isDone: isAmongAll } : undefined
  }

  #takeFrom(sales: readonly DailySalesRecord[], sessionId: string): boolean {
    const found = sales.find(({ ocrSessionId }) => ocrSessionId === sessionId)
    if (found) this.#sale = { id: found.id }
    return found !== undefined
  }

  /** What was on its way when the app ended comes first, locked until the server has told what became of it. */
  async #findSent(): Promise<void> {
    const kept = await this.#sent.read()
    if (!kept || this.#hasLeft || this.photo || this.items.length > 0) return
    const { id, sessionId, items, soldOn } = JSON.parse(kept) as SentSale
    const now = this.app.platform.clock.now()
    this.review(
      items.map((item) => readOcrItem(new JsonFields(item), { sessionId, now })),
      soldOn,
    )
    this.saving.resume(
      id ?? this.saving.id,
      (id) => this.#sell(this.items, id),
      () => this.#lookFor(sessionId),
    )
  }

  async #read(photo: Blob, isWanted: () => boolean): Promise<readonly OCRExtractedItem[] | undefined> {
    const show = (done: number, status: string, detail: string) => {
      if (isWanted()) this.show({ done, status, detail })
    }
    const { t } = this
    show(0.1, t.preparing, t.preparingDetail)
    const worker = this.app.get(PhotoWorker)
    const made = await worker.run('cut', photo, UPLOADED)
    if (!made) throw new Error(t.photoBroken)
    show(0.25, t.uploading, t.kilobytes(Math.floor(made.size / 1024)))
    const image = await worker.run('base64', made)
    if (!isWanted()) return undefined
    const receipt = { image, imageType: 'jpeg', sessionType: 'quick_sale', shopId: this.#shopId }
    const { data: session, ...answer } = await this.#service.createOcrSession(receipt)
    if (!isWanted()) return undefined
    if (!session) throw new Error(failureText(this.app.get(Bhasha), answer))
    this.#session = session
    show(0.4, t.readingReceipt, t.readingReceiptDetail)
    const items = await this.#follow(session.id, isWanted, show)
    if (items) {
      show(1, t.success, t.foundItems(items.length))
      await this.app.platform.clock.wait(SHOWN_DONE_MS)
    }
    return items
  }

  async #follow(id: string, isWanted: () => boolean, show: (done: number, status: string, detail: string) => void) {
    let answers = 0
    const ask = async () => {
      const answer = await this.#service.getOCRSession(id)
      const { session, extractedItems: items = [] } = answer.data ?? {}
      return new ApiResponse({ ...answer, data: session && { status: ENDS[session.status] ?? 'processing', items } })
    }
    const ended = await followJob(ask, {
      everySeconds: 1,
      maxSeconds: MOST_SECONDS,
      clock: this.app.platform.clock,
      stopped: () => !isWanted() || answers >= MOST_ANSWERS,
      whenMissed: () => answers < MOST_ANSWERS - 1,
      onStatus: () => {
        const steps = stepsOf(this.t, answers)
        const [status, detail] = steps[Math.min(Math.floor(answers / 5), steps.length - 1)]!
        show(Math.min((answers / MOST_ANSWERS) * 0.5 + 0.4, 0.9), status, detail)
        answers++
      },
    })
    if (!isWanted()) return undefined
    if (ended.end === 'done') return ended.job.items
    throw new Error(ended.end === 'failed' ? this.t.readingFailed : this.t.readingTooLong)
  }

  private show(progress: Progress) {
    this.progress = progress
  }

  /** Whatever still comes of the reading belongs to nobody. */
  private rest() {
    this.#readings.drop()
    this.#letSleep()
    this.progress = undefined
  }

  private review(items: readonly OCRExtractedItem[], soldOn?: IsoDay) {
    this.rest()
    this.items = items
    this.soldOn = soldOn
    this.saving = this.#newSaving()
  }

  /** Two windows may bring the same lines back: if both looked before either sends, both would sell them. */
  #newSaving = () => new SureSave(this.app, undefined, new SentOnce(this.app, `quick-sale|${this.#shopId}`))

  private replace(item: OCRExtractedItem, by: OCRExtractedItem) {
    if (!this.saving.locked) this.items = this.items.map((one) => (one === item ? by : one))
  }
}
