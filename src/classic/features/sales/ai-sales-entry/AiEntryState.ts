import { observableRef, runInAction } from 'mobx'
import { summariseReading } from '#classic/features/sales/sales-summary/screens.ts'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import type { App } from '#core/App.ts'
import { InApp } from '#core/InApp.ts'
import { AppLogger } from '#core/logging/AppLogger.ts'
import { makeState } from '#core/makeState.ts'
import { AlreadyWritten } from '#core/pending/AlreadyWritten.ts'
import type { BookingDay } from '#core/pending/FormDay.ts'
import { NOT_SAID, SAME_ENTRY } from '#core/pending/SureSave.ts'
import { DocumentScannerService } from '#core/photos/DocumentScannerService.ts'
import { PhotoFiles } from '#core/photos/PhotoFiles.ts'
import { scannerConfigs } from '#core/photos/scanner.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { writtenSales } from '#data/sales/sales/writtenSales.ts'
import { isReadingSent } from '#data/sales/smart-sale/checkedSale.ts'
import {
  enteredReadings,
  keepReading,
  type ReadSale,
  settledReadings,
  settleReading,
} from '#data/sales/smart-sale/enteredReadings.ts'
import type { SmartSaleResult } from '#data/sales/smart-sale/SmartSaleResult.ts'
import { MOST_PHOTOS, SmartSaleService } from '#data/sales/smart-sale/SmartSaleService.ts'
import { choosePhotos } from '#kit/photos/choosePhotos.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { failureText } from '#l10n/failures/failureText.ts'
import { aiEntryTexts } from './texts/index.ts'

export interface AiEntryInput {
  /** "Beer", or any other. */
  readonly category: string
  readonly size?: string
  readonly date: BookingDay
}

/** One reading of pages. What comes for another than the present one belongs to nobody. */
interface Run {
  readonly sale: ReadSale
  /** Once the server has the pages. */
  jobId?: string
  /** While they are leaving the phone. */
  stopUpload?: (() => void) | undefined
  /** Its pages, as long as they lie here. */
  readonly photos?: readonly Blob[]
  /** It was begun at an earlier visit. */
  readonly isOld?: boolean
}

/** What was read, and waits to be checked and booked. */
interface ReadRows {
  readonly run: Run
  readonly jobId: string
  readonly result: SmartSaleResult
}

const MOST_POLLS = 120

/** Photos of a register's pages on their way to the rows of one sale. */
export class AiEntryState extends InApp {
  photos: readonly Blob[] = []
  phase: 'upload' | 'processing' | 'error' = 'upload'
  status = ''
  /** From 0 to 1. */
  progress = 0
  error = ''
  /** What is being read: an earlier visit may have been for another sale. */
  reading: ReadSale | undefined
  /** Readings that nobody has booked or thrown away. */
  ready: readonly ReadRows[] = []
  readonly #asked: Omit<ReadSale, 'shopId' | 'shopName'>
  readonly #onSubmitted: () => void
  readonly #service = this.app.get(SmartSaleService)
  readonly #shops = this.app.get(ShopSelectionProvider)
  readonly #isSameSession: () => boolean
  #run: Run | undefined
  #letSleep = () => {}
  #hasLeft = false

  constructor(app: App, { category, size, date }: AiEntryInput, onSubmitted: () => void) {
    super(app)
    this.#asked = { day: date, category: category === 'Beer' ? 'beer' : 'non_beer', size: size || undefined }
    this.#onSubmitted = onSubmitted
    this.#isSameSession = app.session.sameAsNow()
    makeState(this, { photos: observableRef, reading: observableRef, ready: observableRef })
  }

  /** The photos become a sale of this shop: whoever has several must see which. */
  get shopName(): string | undefined {
    return this.#shops.selectedShop?.name
  }

  private get t() {
    return this.app.get(Bhasha).of(aiEntryTexts)
  }

  private wordsOf(status: string): string | undefined {
    const { pending, reading, done, jobFailed, canceled } = this.t
    return new Map(Object.entries({ pending, processing: reading, done, failed: jobFailed, canceled })).get(status)
  }

  /** Goes on with what an earlier visit has begun. The answer ends it: a job goes on without the page. */
  start(): () => void {
    this.#hasLeft = false
    void this.#shops.ensureLoaded()
    void this.#resume()
    return () => {
      this.#hasLeft = true
      this.#letSleep()
    }
  }

  async add(from: 'camera' | 'gallery'): Promise<void> {
    try {
      const photos = from === 'camera' ? await this.#scan() : await choosePhotos(this.app, { many: true })
      if (this.#hasLeft) return
      runInAction(() => {
        this.photos = [...this.photos, ...photos].slice(0, MOST_PHOTOS)
      })
    } catch (error) {
      AppLogger.error('[AISalesEntry] Pick error', error)
    }
  }

  remove(at: number): void {
    this.photos = this.photos.toSpliced(at, 1)
  }

  async process(): Promise<void> {
    const shop = this.#shops.selectedShop
    if (!shop) return SnackbarHelper.showError(this.app.get(Bhasha).of(olderTexts).noShopSelected)
    const { photos } = this
    const run: Run = { sale: { ...this.#asked, shopId: shop.id, shopName: shop.name }, photos }
    const upload = new AbortController()
    run.stopUpload = () => upload.abort()
    this.begin(run, this.t.preparing, 0)
    const { data: jobId, ...answer } = await this.#service.submitSmartSaleJob({
      ...run.sale,
      date: run.sale.day,
      photos,
      onProgress: (step, of, text) => this.show(run, text, of < 1 ? 0 : (step / of) * 0.2),
      stopped: () => this.#run !== run || !this.#isSameSession(),
      signal: upload.signal,
      onSent: () => {
        run.stopUpload = undefined
      },
    })
    if (!this.#isSameSession()) return
    if (this.#run !== run) {
      // Stopped on its way. The same pages may have been sent again since, and then this is their job too.
      if (jobId && !this.#run) void this.#service.cancelSmartSaleJob(jobId)
      return
    }
    if (!jobId) return this.fail(run, failureText(this.app.get(Bhasha), answer))
    run.jobId = jobId
    const replaced = this.#readFrom(photos).filter((one) => one.jobId !== jobId)
    this.drop(jobId)
    await keepReading(this.app, { jobId, sale: run.sale })
    // Its pages are read anew with these: booked from both, they would be there twice.
    for (const one of replaced) await this.giveUp(one)
    this.show(run, this.t.queued, 0.25)
    await this.#follow(run, jobId)
  }

  /** The photos stay. */
  stop(): void {
    const run = this.#run
    this.toUpload()
    run?.stopUpload?.()
    if (!run?.jobId) return
    void settleReading(this.app, run.jobId)
    void this.#service.cancelSmartSaleJob(run.jobId)
  }

  /** The rows again that he has come back from. */
  check(ready: ReadRows): void {
    if (this.#run) return
    this.#run = ready.run
    void this.#handOver(ready)
  }

  /** The rows are thrown away: neither here nor in "Sale from photos" anybody is asked about them again. */
  async giveUp(ready: ReadRows): Promise<void> {
    this.drop(ready.jobId)
    await settleReading(this.app, ready.jobId)
  }

  /** The photos are thrown away, and what was read from them. */
  discard(): void {
    for (const ready of this.#readFrom(this.photos)) void this.giveUp(ready)
  }

  /** From these and no others: a sale may have more pages, that are read one after the other. */
  #readFrom(photos: readonly Blob[]): readonly ReadRows[] {
    return this.ready.filter(
      ({ run }) => run.photos?.every((photo) => photos.includes(photo)) && this.#isAsked(run.sale),
    )
  }

  retry(): void {
    this.toUpload()
  }

  /** The newest first. What else is ready waits on the page. */
  async #resume(): Promise<void> {
    let unfinished: { readonly run: Run; readonly jobId: string; readonly status: string } | undefined
    for (const { jobId, sale } of (await enteredReadings(this.app)).toReversed()) {
      if (this.#hasLeft) return
      const run = { jobId, sale, isOld: true }
      const { data: job, statusCode } = await this.#service.pollSmartSaleJob(jobId)
      if (this.#run || this.#hasLeft || !this.#isSameSession()) return
      const { status = '' } = job ?? {}
      const result = status === 'done' ? job?.result : undefined
      if (result) this.keep({ run, jobId, result })
      else if (statusCode === 404 || ['done', 'failed', 'canceled'].includes(status))
        await settleReading(this.app, jobId)
      // Also when the server can't be had now: it goes on reading.
      else unfinished ??= { run, jobId, status }
    }
    if (this.#run || this.#hasLeft || !this.#isSameSession()) return
    const ready = unfinished ? undefined : await this.#firstToCheck()
    if (this.#run || this.#hasLeft || !this.#isSameSession()) return
    if (unfinished) {
      const { run, jobId, status } = unfinished
      this.begin(run, this.wordsOf(status) ?? (status || this.t.queued), 0.5)
      await this.#follow(run, jobId)
    } else if (ready) {
      SnackbarHelper.showSuccess(this.t.ready)
      this.check(ready)
    }
  }

  /**
   * Of a page that was photographed anew the first reading has stayed behind, and its sale is in the books by now: that one
   * goes, and the next is looked at. undefined: none, or he hasn't said, and it waits on the page.
   */
  async #firstToCheck(): Promise<ReadRows | undefined> {
    for (const ready of this.ready) {
      const { run, jobId, result } = ready
      const sale = { ...run.sale, jobId }
      // Of what is on its way its own page knows more: asked about here, he would be shown his own sheet.
      if (await isReadingSent(this.app, sale)) return ready
      const items = result.extractedItems.map(({ productId = '', quantity, amount: totalAmount }) => {
        return { productId, quantity, totalAmount }
      })
      const refusal = await this.app.get(AlreadyWritten).whyNot(jobId, async () => {
        const around = await writtenSales(this.app, { ...sale, items })
        return around instanceof ApiResponse ? around : { ...around, rest: undefined }
      })
      if (refusal?.code === NOT_SAID) return undefined
      // Where nobody can say, he is asked once he sends it.
      if (refusal?.code !== SAME_ENTRY) return ready
      await this.giveUp(ready)
    }
    return undefined
  }

  async #follow(run: Run, jobId: string): Promise<void> {
    const ended = await this.#service.waitForSmartSaleJob(jobId, {
      stopped: () => !this.#isShown(run),
      onStatus: ({ status }, poll) => {
        const hasEnded = ['done', 'failed', 'canceled'].includes(status)
        const share = Math.min(0.25 + (0.7 * poll) / MOST_POLLS, 0.95)
        this.show(run, this.wordsOf(status) ?? status, hasEnded ? 1 : share)
      },
    })
    if (ended.end === 'stopped') return
    if (ended.end === 'missing') {
      await settleReading(this.app, jobId)
      return this.fail(run, this.t.readingGone)
    }
    if (!('job' in ended)) return this.fail(run, run.isOld ? this.t.tooLong : this.t.tooLongTryAgain)
    const result = ended.end === 'done' ? ended.job.result : undefined
    if (result) return this.#handOver({ run, jobId, result })
    await settleReading(this.app, jobId)
    if (ended.end === 'done') return this.fail(run, this.t.noResult)
    if (ended.end === 'canceled' && !run.isOld) return this.toUpload()
    const unsaid = run.isOld ? this.t.oldFailed : this.t.readingFailed
    this.fail(run, ended.job.errorMessage || unsaid)
  }

  /** The job is forgotten only when its rows are booked: who comes back without that finds them at his next visit. */
  async #handOver(ready: ReadRows): Promise<void> {
    const { run, jobId, result } = ready
    this.#letSleep()
    const end = await summariseReading({ ...run.sale, result, jobId })
    if (!this.#isSameSession()) return
    if (end === 'submitted') await this.giveUp(ready)
    else this.keep(ready)
    // What was still on its way from an earlier one has been settled there, too.
    for (const settled of await settledReadings(this.app)) this.drop(settled)
    if (this.#run !== run) return
    this.toUpload()
    // An earlier visit may have been for another sale, and this one is still to be entered.
    if (end === 'submitted' && this.#isAsked(run.sale)) this.#onSubmitted()
  }

  #isAsked({ shopId, day, category, size }: ReadSale): boolean {
    const { day: askedDay, category: askedCategory, size: askedSize } = this.#asked
    const isSameShop = shopId === this.#shops.selectedShop?.id
    return isSameShop && day === askedDay && category === askedCategory && size === askedSize
  }

  async #scan(): Promise<readonly Blob[]> {
    const { files, camera } = this.app.platform
    const scan = await this.app.get(DocumentScannerService).scan(scannerConfigs.receipt)
    if (scan.cancelled) return []
    if (!scan.success) {
      AppLogger.error('[AISalesEntry] Scanner failed', scan.errorType)
      return (await camera.chooseFiles({ camera: true })).slice(0, 1)
    }
    const pages: Blob[] = []
    for (const path of scan.images) {
      const page = await files.read(path)
      // A file that is deleted can't be read any more.
      if (page) pages.push(new Blob([await page.arrayBuffer()], { type: 'image/jpeg' }))
    }
    for (const path of [...scan.images, ...scan.rawImages]) await this.app.get(PhotoFiles).delete(path)
    return pages
  }

  private keep(ready: ReadRows): void {
    if (!this.ready.some(({ jobId }) => jobId === ready.jobId)) this.ready = [...this.ready, ready]
  }

  private drop(jobId: string): void {
    this.ready = this.ready.filter((one) => one.jobId !== jobId)
  }

  private begin(run: Run, status: string, progress: number): void {
    this.#run = run
    this.#letSleep()
    this.#letSleep = this.app.platform.awake()
    this.phase = 'processing'
    this.reading = run.sale
    this.show(run, status, progress)
  }

  private show(run: Run, status: string, progress: number): void {
    if (!this.#isShown(run)) return
    this.status = status
    this.progress = progress
  }

  private fail(run: Run, error: string): void {
    if (!this.#isShown(run)) return
    this.toUpload()
    this.phase = 'error'
    this.error = error
  }

  private toUpload(): void {
    this.#run = undefined
    this.#letSleep()
    this.phase = 'upload'
  }

  #isShown = (run: Run) => this.#run === run && !this.#hasLeft && this.#isSameSession()
}
