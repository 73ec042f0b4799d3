import { observableRef } from 'mobx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import type { App } from '#core/App.ts'
import { LatestLoad } from '#core/async/LatestLoad.ts'
import { Work } from '#core/drafts/Work.ts'
import { InApp } from '#core/InApp.ts'
import { JsonFields } from '#core/json/JsonFields.ts'
import { AppLogger } from '#core/logging/AppLogger.ts'
import { makeState } from '#core/makeState.ts'
import { type BookingDay, readBookingDay } from '#core/pending/FormDay.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import type { Shop } from '#data/people/shops/Shop.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import type { Product } from '#data/stock/products/Product.ts'
import { type BillContent, BillDraft } from '#data/stock/smart-purchase/BillDraft.ts'
import { type ParchaFile, parchaFile, placesOfKept } from '#data/stock/smart-purchase/ParchaFile.ts'
import {
  hasUnverifiedApply,
  NOTHING_REVIEWED,
  type PurchasePhase,
  type PurchaseReviewData,
  readSnapshot,
  type SmartPurchaseDraft,
  writeSnapshot,
} from '#data/stock/smart-purchase/SmartPurchaseDraft.ts'
import { SmartPurchaseDraftService } from '#data/stock/smart-purchase/SmartPurchaseDraftService.ts'
import {
  decisionRecord,
  restoreDecisions,
  type SmartPurchaseItem,
} from '#data/stock/smart-purchase/SmartPurchaseItem.ts'
import {
  type SmartPurchaseResult,
  savedPurchaseResult,
  writtenResult,
} from '#data/stock/smart-purchase/SmartPurchaseResult.ts'
import {
  type NoRows,
  type ReadingRules,
  type ReadingStage,
  SmartPurchaseService,
} from '#data/stock/smart-purchase/SmartPurchaseService.ts'
import type { Stock } from '#data/stock/stock/Stock.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'

export interface PurchaseInput {
  /** "Beer", or any other. */
  readonly category: string
  readonly day: BookingDay
  /** Of the shop that is chosen now. */
  readonly products: readonly Product[]
  /** By the product's id. */
  readonly stock: ReadonlyMap<string, Stock>
}

export type Paper = 'bill' | 'gatePass'
type Pages = Pick<PurchaseEntryState, 'bills' | 'gatePasses'>

/**
 * A supplier's bill on its way from photos to rows that are checked. It alone writes the draft. The shop stays the one
 * with which it began: another page may choose another shop meanwhile, and the goods came to this one.
 */
export class PurchaseEntryState extends InApp {
  readonly products: readonly Product[]
  readonly stock: ReadonlyMap<string, Stock>
  shop: Pick<Shop, 'id' | 'name'> | undefined
  day: BookingDay
  category: string
  phase: PurchasePhase = 'upload'
  bills: readonly ParchaFile[] = []
  gatePasses: readonly ParchaFile[] = []
  /** Other bills that were begun in this shop and aren't booked. */
  drafts: readonly SmartPurchaseDraft[] = []
  stage: ReadingStage = 'preparing'
  /** From 0 to 1; 0 when nobody knows. */
  progress = 0
  /** Why the last reading gave no rows. */
  failure: ApiResponse | undefined
  jobId: string | undefined
  result: SmartPurchaseResult | undefined
  review: PurchaseReviewData = NOTHING_REVIEWED
  /** To which pages some are being added: a reading that begins now would be without them. */
  adding: Paper | undefined
  /** See `whileApplying`. */
  isApplying = false
  /** Whether the purchase is there that the server hasn't confirmed. */
  hasSeenHistory = false
  readonly work: Work
  readonly #drafts = this.app.get(SmartPurchaseDraftService)
  readonly #service = this.app.get(SmartPurchaseService)
  readonly #draft: BillDraft
  readonly #isSameSession: () => boolean
  /** One reading or restored draft at a time: what comes of an older one changes nothing. */
  readonly #runs: LatestLoad
  #stopUpload = () => {}
  #isUnsent = false
  #letSleep = () => {}
  #hasLeft = false

  constructor(app: App, { category, day, products, stock }: PurchaseInput) {
    super(app)
    this.work = new Work(() => {
      const { bills, gatePasses, review, result } = this
      const pages = [...bills, ...gatePasses].map(({ path }) => path)
      return { pages, review, items: result?.items.map(decisionRecord) }
    })
    this.#draft = new BillDraft(app, () => this.#content(), this.work)
    this.#isSameSession = app.session.sameAsNow()
    this.#runs = new LatestLoad(app.session, () => !this.#hasLeft)
    this.category = category
    this.day = day
    this.products = products
    this.stock = stock
    this.shop = app.get(ShopSelectionProvider).selectedShop
    makeState(this, {
      products: false,
      stock: false,
      shop: observableRef,
      bills: observableRef,
      gatePasses: observableRef,
      drafts: observableRef,
      result: observableRef,
      failure: observableRef,
      review: observableRef,
      draftKey: false,
      isBookedElsewhere: false,
    })
  }

  /** Looks for what was begun before. The answer ends it; a job goes on without the page. */
  start(): () => void {
    this.#hasLeft = false
    const stopSaving = this.app.platform.lifecycle.onLeaving(() => void this.#draft.flush().catch(() => {}))
    void this.#findDrafts().catch((error) => AppLogger.error('Bills that were begun can’t be found', error))
    return () => {
      this.#hasLeft = true
      this.#letSleep()
      void this.#draft.flush().catch(() => {})
      stopSaving()
    }
  }

  get isShown(): boolean {
    return !this.#hasLeft && this.#isSameSession()
  }

  /** The last change is on the disk. */
  get isKept(): boolean {
    return this.#draft.isKept
  }

  /** A booking is under way, or may have arrived. The server would answer for what it got first, and a change be lost. */
  get isLocked(): boolean {
    return this.isApplying || this.review.isSent || this.review.unverifiedApply !== undefined
  }

  get draftKey(): string | undefined {
    return this.#draft.key
  }

  /** By another window of this phone. */
  get isBookedElsewhere(): boolean {
    return this.#draft.isBookedElsewhere
  }

  seeHistory() {
    this.hasSeenHistory = true
  }

  pagesOf(paper: Paper): readonly ParchaFile[] {
    return paper === 'bill' ? this.bills : this.gatePasses
  }

  get pageCount(): number {
    return this.bills.length + this.gatePasses.length
  }

  setAdding(paper: Paper | undefined) {
    this.adding = paper
  }

  /** Their files are on the disk. Nobody sees them before the draft names them: a page that was seen is never missed. */
  async addPages(paper: Paper, pages: readonly ParchaFile[]): Promise<void> {
    const isBill = paper === 'bill'
    const coming = {
      bills: [...this.bills, ...(isBill ? pages : [])],
      gatePasses: [...this.gatePasses, ...(isBill ? [] : pages)],
    }
    await this.#draft
      .write(this.#content(coming))
      .catch((error) => AppLogger.error('Pages of a bill could not be kept', error))
    if (this.isShown) this.setPages(paper, [...this.pagesOf(paper), ...pages])
  }

  setPages(paper: Paper, pages: readonly ParchaFile[]) {
    if (paper === 'bill') this.bills = pages
    else this.gatePasses = pages
    void this.saveNow().catch(() => {})
  }

  /** Has the pages read. Ends with the rows, or with the reason why there are none. */
  async read(): Promise<void> {
    const { shop, day, bills, gatePasses } = this
    if (this.phase === 'processing' || this.adding || this.review.unverifiedApply) return
    if (!shop) return SnackbarHelper.showError(this.app.get(Bhasha).of(olderTexts).noShopSelected)
    this.jobId = undefined
    await this.#run('preparing', (rules) =>
      this.#service.extractPurchase(
        { bills, gatePasses, day, shopId: shop.id },
        { ...rules, onJobCreated: (id) => !rules.stopped() && this.keepJob(id) },
      ),
    )
  }

  /** The pages stay, and whatever comes of the reading changes nothing. */
  stop() {
    this.#drop()
    this.#letSleep()
    this.jobId = undefined
    this.show('upload')
  }

  /** After a failure. Pages that have reached nobody go out at once; others may be changed first. */
  async retry(): Promise<void> {
    if (this.#isUnsent) await this.read()
    else this.show('upload')
  }

  /** Goes on with a bill as it was left. */
  async resume(draft: SmartPurchaseDraft): Promise<void> {
    const isCurrent = this.#runs.start()
    const snapshot = draft.snapshot && readSnapshot(new JsonFields(draft.snapshot))
    const [bills, gatePasses] = await Promise.all([
      this.#pagesAt(draft.billPaths, snapshot?.keptBills),
      this.#pagesAt(draft.gatePassPaths, snapshot?.keptGatePasses),
    ])
    if (!isCurrent()) return
    this.#draft.take(draft)
    const { day, category, jobId, shopId, shopName } = draft
    const phase = snapshot?.phase ?? 'upload'
    const result = phase === 'review' ? restoredResult(draft, snapshot?.itemsState) : undefined
    const kept = snapshot?.review ?? NOTHING_REVIEWED
    // It was sent, and its rows are lost: a new reading would forget that. The history tells whether it is booked.
    const isUnknown = kept.isSent && !result && !kept.unverifiedApply
    const review = isUnknown ? { ...kept, unverifiedApply: { shopId, shopName, date: day } } : kept
    this.take({ day, category, jobId, bills, gatePasses, review, shop: { id: shopId, name: shopName }, drafts: [] })
    if (result || review.unverifiedApply) this.take({ result, phase: 'review' })
    else if (jobId && phase !== 'upload') {
      await this.#run('queued', (rules) => this.#service.followPurchaseJob(jobId, rules))
    }
  }

  /** The rows with some more, or without some. Those that stay keep their decisions. */
  setItems(items: readonly SmartPurchaseItem[]) {
    if (!this.result) return
    this.result = { ...this.result, items }
    this.saveSoon()
  }

  changeReview(part: Partial<PurchaseReviewData>) {
    this.review = { ...this.review, ...part }
    this.saveSoon()
  }

  /** After every change of a row. */
  saveSoon() {
    this.#draft.saveSoon()
  }

  /** Rejects when the phone can't keep it. */
  saveNow(): Promise<void> {
    return this.#draft.saveNow()
  }

  /** The bill is being booked: nobody may leave, or book it a second time. */
  async whileApplying<T>(work: () => Promise<T>): Promise<T> {
    this.apply(true)
    try {
      return await work()
    } finally {
      this.apply(false)
    }
  }

  /** The user throws it away, with its photos. */
  discard(): Promise<void> {
    this.#drop()
    return this.#draft.discard()
  }

  /** It is booked: nobody is asked to go on with it. */
  markSubmitted(): Promise<void> {
    return this.#draft.markSubmitted()
  }

  #drop() {
    this.#runs.drop()
    this.#stopUpload()
  }

  async #findDrafts(): Promise<void> {
    const shops = this.app.get(ShopSelectionProvider)
    await shops.ensureLoaded()
    if (!this.shop && shops.selectedShop) this.take({ shop: shops.selectedShop })
    await this.#drafts.removeStaleDrafts().catch((error) => AppLogger.error('Old drafts of purchases stay', error))
    const drafts = this.shop ? await this.#drafts.openDrafts(this.shop.id) : []
    if (!this.isShown || this.pageCount > 0) return
    // Nobody may enter that bill again before he has seen what became of it.
    const unverified = drafts.find(hasUnverifiedApply)
    if (unverified) await this.resume(unverified)
    else this.take({ drafts })
  }

  async #pagesAt(paths: readonly string[], kept: readonly number[] = []): Promise<readonly ParchaFile[]> {
    const files = await Promise.all(paths.map((path) => this.app.platform.files.read(path).catch(() => undefined)))
    return files.flatMap((file, at) => (file ? parchaFile(paths[at]!, file, kept.includes(at)) : []))
  }

  async #run(
    stage: ReadingStage,
    work: (rules: ReadingRules & { stopped: () => boolean }) => Promise<ApiResponse<SmartPurchaseResult>>,
  ): Promise<void> {
    const isCurrent = this.#runs.start()
    const upload = new AbortController()
    this.#stopUpload = () => upload.abort()
    const tell = (step: number, of: number, next: ReadingStage) =>
      isCurrent() && this.tell(next, of < 1 ? 0 : step / of)
    this.tell(stage, 0)
    this.show('processing')
    const letSleep = this.app.platform.awake()
    this.#letSleep = letSleep
    try {
      const rules = { onProgress: tell, stopped: () => !isCurrent(), signal: upload.signal }
      const answer = await work(rules)
      const { data: result } = answer
      if (!isCurrent()) return
      if (result && result.items.length > 0) {
        this.take({ result, review: NOTHING_REVIEWED })
        this.show('review')
      } else this.fail(result ? new ApiResponse({ success: false, said: result.message }) : answer)
    } catch (error) {
      AppLogger.error('A bill could not be read', error)
      if (isCurrent()) this.fail(new ApiResponse({ success: false }))
    } finally {
      letSleep()
    }
  }

  private apply(isApplying: boolean) {
    this.isApplying = isApplying
  }

  private keepJob(id: string) {
    this.jobId = id
    void this.saveNow().catch(() => {})
  }

  private tell(stage: ReadingStage, progress: number) {
    this.stage = stage
    this.progress = progress
  }

  /** A job that has ended would give the same once more; the pages are there to be read anew. */
  private fail(failure: ApiResponse) {
    const code = failure.code as NoRows | undefined
    this.failure = failure
    this.#isUnsent = code === 'notSent'
    if (code !== 'stillReading') this.jobId = undefined
    this.show('error')
  }

  private show(phase: PurchasePhase) {
    this.phase = phase
    void this.saveNow().catch(() => {})
  }

  private take(
    part: Partial<
      Pick<
        PurchaseEntryState,
        'shop' | 'day' | 'category' | 'jobId' | 'bills' | 'gatePasses' | 'drafts' | 'result' | 'review' | 'phase'
      >
    >,
  ) {
    Object.assign(this, part)
  }

  /** What a draft keeps; nothing before there is a page. */
  #content({ bills, gatePasses }: Pages = this): BillContent | undefined {
    const { shop, phase, result, review, jobId, category } = this
    const isEmpty = bills.length + gatePasses.length === 0 && !result && !jobId
    if (isEmpty && !review.unverifiedApply) return undefined
    if (!shop) throw new Error('Draft scope is unavailable')
    return {
      shopId: shop.id,
      shopName: shop.name,
      day: readBookingDay(review.unverifiedApply?.date) ?? this.day,
      category,
      resultJson: result && writtenResult(result),
      snapshot: writeSnapshot({
        phase,
        review,
        itemsState: result?.items.map(decisionRecord) ?? [],
        keptBills: placesOfKept(bills),
        keptGatePasses: placesOfKept(gatePasses),
      }),
      billPaths: bills.map(({ path }) => path),
      gatePassPaths: gatePasses.map(({ path }) => path),
      jobId,
      status: phase === 'review' ? 'ready' : phase,
    }
  }
}

/** undefined when it can't be read whole: rows without what was decided about them would book something else. */
function restoredResult(
  { resultJson }: SmartPurchaseDraft,
  decisions: readonly unknown[] = [],
): SmartPurchaseResult | undefined {
  const result = savedPurchaseResult(resultJson)
  try {
    restoreDecisions(result?.items ?? [], decisions)
    return result
  } catch (error) {
    AppLogger.error('The decisions about a bill can’t be read', error)
    return undefined
  }
}
