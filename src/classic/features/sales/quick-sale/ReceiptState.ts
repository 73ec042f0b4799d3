/*
 * Carries one receipt from the picked photo through upload and repeated asking to a list of lines,
 * and from the decisions on them to one sale. Late results pass a check whether their reading is
 * still wanted, so that cancelling, starting over or leaving cuts them off without an error. The
 * sale runs through an entry that can bring the lines back after a restart; while that entry is
 * locked, no line can be confirmed or rejected. Lines are replaced as whole objects and not
 * altered in place.
 */
import { observableRef } from 'mobx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import type { App } from '#core/App.ts'
import { LatestLoad } from '#core/async/LatestLoad.ts'
import { InApp } from '#core/InApp.ts'
import { followJob } from '#core/jobs/followJob.ts'
import { RememberedJob } from '#core/jobs/RememberedJob.ts'
import type { JsonFields, JsonObject } from '#core/json/JsonFields.ts'
import { AppLogger } from '#core/logging/AppLogger.ts'
import { textForm } from '#core/logging/textForm.ts'
import { makeState } from '#core/makeState.ts'
import { Entry } from '#core/pending/Entry.ts'
import type { OlderEntry } from '#core/pending/olderEntries.ts'
import { PhotoWorker } from '#core/photos/PhotoWorker.ts'
import { WHOLE } from '#core/photos/reducePhoto.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import { type IsoDay, readIsoDay } from '#core/time/businessDay.ts'
import { OCRService } from '#data/sales/sale-entry/ocr/OCRService.ts'
import { type OCRExtractedItem, type OCRSession, ocrJson } from '#data/sales/sale-entry/ocr/OcrSession.ts'
import { isAccepted, keptLine, type ReceiptSale, receiptBooking } from '#data/sales/sale-entry/ocr/receiptBooking.ts'
import { pickImage } from '#kit/photos/pickImage.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { failureText } from '#l10n/failures/failureText.ts'
import type { TextsOf } from '#l10n/texts.ts'
import { quickSaleTexts } from './texts/index.ts'

const UPLOADED = { turns: 0, area: WHOLE, longSide: 1920, quality: 85 } as const
/**
 * Both the limit of the asking and the measure of the progress bar during it; raising it makes the
 * bar slower as well.
 */
const MOST_ANSWERS = 30
/** Answers that fail aren't counted: without a network only this ends the wait. */
const MOST_SECONDS = 120
const SHOWN_DONE_MS = 500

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

/**
 * A status other than these two counts as still processing, so the asking goes on until a limit
 * ends it.
 */
const ENDS: Readonly<Record<string, string>> = { completed: 'done', failed: 'failed' }

/** From the photo of one receipt to its sale. */
export class ReceiptState extends InApp {
  photo: Blob | undefined = undefined
  /** While the receipt is read. */
  progress: Progress | undefined = undefined
  items: readonly OCRExtractedItem[] = []
  readonly entry: Entry<ReceiptSale>
  /** On which the sale was last sent. */
  private soldOn: IsoDay | undefined = undefined
  readonly #shopId: string
  readonly #service = this.app.get(OCRService)
  readonly #readings: LatestLoad
  #session: OCRSession | undefined
  /** As the server tells it; its id alone when the answer was lost. */
  #sale: JsonObject | undefined
  /**
   * Releases the lock that keeps the phone awake. It is called from rest and on leaving, sometimes
   * twice for one lock, and before the first reading it does nothing.
   */
  #letSleep = () => {}
  #hasLeft = false

  constructor(app: App, shopId: string) {
    super(app)
    this.#shopId = shopId
    this.#readings = new LatestLoad(app.session, () => !this.#hasLeft)
    this.entry = new Entry<ReceiptSale>(app, {
      ...receiptBooking(app, (sale) => {
        this.#sale = sale
      }),
      form: `receipt|${shopId}`,
      typed: {
        // Of the photo only the size is written down, so a restart brings back lines and day but
        // no picture.
        read: () => ({ photo: this.photo?.size, items: this.items.map(ocrJson), soldOn: this.soldOn }),
        bringBack: (typed) => this.bringBack(typed),
      },
      waits: false,
      day: 'none',
      request: () => this.request(),
      older: [olderSale(app, shopId)],
    })
    makeState(this, { photo: observableRef, progress: observableRef, items: observableRef, entry: false })
  }

  private get t() {
    return this.app.get(Bhasha).of(quickSaleTexts)
  }

  /** Of the sale: the server takes no other than the day on which it hears of it. */
  get day(): IsoDay {
    // After a refusal it is another try, maybe on another day.
    return (this.entry.saving.locked && this.soldOn) || this.app.get(ServerClock).today
  }

  /** Confirmed lines that will be in no sale. */
  get withoutProduct(): number {
    return this.accepted.filter(({ matchedProductId }) => !matchedProductId).length
  }

  private get accepted(): readonly OCRExtractedItem[] {
    return this.items.filter(isAccepted)
  }

  start(): () => void {
    this.#hasLeft = false
    return () => {
      this.#hasLeft = true
      this.#letSleep()
    }
  }

  async pick(from: 'camera' | 'gallery'): Promise<void> {
    // No limit on the sides here: the reduction to UPLOADED happens in #read, so the preview rates
    // the file as it was picked.
    const size = Number.POSITIVE_INFINITY
    const picked = await pickImage(this.app, { from, maxWidth: size, maxHeight: size })
    if (picked && !this.#hasLeft) this.take(picked.photo)
  }

  take(photo: Blob) {
    this.photo = photo
  }

  async process(): Promise<void> {
    const { photo } = this
    // A second tap stops here: #read sets the progress before its first await, so it is already
    // there when the first call gives control back.
    if (!photo || this.progress) return
    const isWanted = this.#readings.start()
    this.#session = undefined
    this.#letSleep = this.app.platform.awake()
    try {
      const items = await this.#read(photo, isWanted)
      // Cancelling, starting over and leaving release the lock themselves, so there is nothing to
      // clean up or to tell here.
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
    this.entry.beginAnew()
  }

  confirm(item: OCRExtractedItem) {
    this.replace(item, { ...item, isConfirmed: true })
  }

  reject(item: OCRExtractedItem) {
    this.replace(item, { ...item, isRejected: true })
  }

  /** Once, whatever becomes of the answer. Answers the sale as the server tells it; undefined: there is none yet. */
  async createSale(): Promise<JsonObject | undefined> {
    // Also keeps request from reading a session id off an empty list.
    if (this.accepted.length === 0) {
      SnackbarHelper.showError(this.t.nothingConfirmed)
      return undefined
    }
    if ((await this.entry.save()) !== 'saved') return undefined
    SnackbarHelper.showSuccess(this.t.saleCreated)
    // Set by the callback given to receiptBooking, which has to run before save answers 'saved'.
    return this.#sale
  }

  /**
   * Sends all the lines, rejected ones too, and takes the session id from the first accepted one.
   * The day is noted on the state as well, so that the screen shows the day that was sent while
   * the entry is locked.
   */
  private request(): ReceiptSale {
    this.soldOn = this.app.get(ServerClock).today
    const { sessionId } = this.accepted[0]!
    return { shopId: this.#shopId, sessionId, items: this.items.map(ocrJson), soldOn: this.soldOn }
  }

  private bringBack(typed: JsonFields) {
    this.rest()
    this.photo = undefined
    // Written directly and not through replace, which does nothing while the entry is locked.
    this.items = typed.list('items', keptLine)
    this.soldOn = readIsoDay(typed.value('soldOn'))
  }

  /**
   * Takes the progress through fixed marks: 0.1 preparing, 0.25 uploading, from 0.4 up to 0.9
   * while asking, 1 at the end. undefined means that the reading is no longer wanted, whereas real
   * failures are thrown and told by process.
   */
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
    // Checked before the upload, so a reading cancelled while the photo is being prepared creates
    // no session on the server.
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
      // Leaves the full bar on screen for a moment. The reading can be cancelled during this
      // pause, which is why process checks once more.
      await this.app.platform.clock.wait(SHOWN_DONE_MS)
    }
    return items
  }

  /**
   * Turns the session into a job that followJob can watch, asking once a second. With 12 answers
   * behind it the bar stands at 12 / 30 * 0.5 + 0.4 = 0.6, the step is floor(12 / 5) = 2 and its
   * detail counts 3 * 12 = 36. From 15 answers on the last step stays.
   */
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
    // Whatever else ends the wait, be it the number of answers or the seconds, is told as too
    // long.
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

  private review(items: readonly OCRExtractedItem[]) {
    this.rest()
    this.items = items
  }

  /**
   * Found by identity, so only the object now in the list can be replaced; an item held from
   * before an earlier change matches nothing. While the entry is locked the call is dropped in
   * silence, because the lines shown have to stay the ones that were sent.
   */
  private replace(item: OCRExtractedItem, by: OCRExtractedItem) {
    if (!this.entry.saving.locked) this.items = this.items.map((one) => (one === item ? by : one))
  }
}

/** Where versions before have kept it. Can be deleted in 2028. */
function olderSale(app: App, shopId: string): OlderEntry<ReceiptSale> {
  const sent = new RememberedJob(app, `quick-sale|${shopId}`)
  return {
    sent: async () => {
      const text = await sent.read()
      if (!text) return undefined
      // A kept sale without an id gets a new one each time it is read. In the entry below, shopId
      // stands after the spread, so the shop of this screen wins over a kept one.
      const { id = crypto.randomUUID(), ...sale } = JSON.parse(text) as JsonObject
      const since = app.platform.clock.now().toISOString()
      return { json: { id, known: [], entry: { ...sale, shopId }, since }, forget: () => sent.forget() }
    },
    typed: ({ items, soldOn }: ReceiptSale) => ({ items, soldOn }),
  }
}
