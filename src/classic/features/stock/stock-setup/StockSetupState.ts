import { observableRef } from 'mobx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import type { App } from '#core/App.ts'
import { Action, Refusal } from '#core/async/Action.ts'
import { InApp } from '#core/InApp.ts'
import { JsonFields, type JsonObject } from '#core/json/JsonFields.ts'
import { makeState } from '#core/makeState.ts'
import type { Shop } from '#data/people/shops/Shop.ts'
import { ProductProvider } from '#data/stock/products/ProductProvider.ts'
import { ALL_PRODUCTS } from '#data/stock/products/ProductService.ts'
import { KeptPages } from '#data/stock/register/KeptPages.ts'
import { PAGE_SETS, PAGES_PER_JOB } from '#data/stock/register/planPhotoJobs.ts'
import { MOST_REGISTER_PAGES, RegisterUpload } from '#data/stock/register/RegisterUpload.ts'
import { type ParkhiSubmitNatija, submitToDesk } from '#data/stock/register/registerCalls.ts'
import { stockSentBy } from '#data/stock/register/StockJaanch.ts'
import { isBeer } from '#data/stock/stock/isBeer.ts'
import { stockTexts } from '#data/stock/stock/texts/index.ts'
import { countChanges } from '#data/stock/stock-setup/reviewSnapshot.ts'
import { pagesOf, type StockSetupDraft } from '#data/stock/stock-setup/StockSetupDraft.ts'
import { StockSetupDraftService } from '#data/stock/stock-setup/StockSetupDraftService.ts'
import type { StockSetupRecord } from '#data/stock/stock-setup/StockSetupRecord.ts'
import { getPendingRecords } from '#data/stock/stock-setup/setupCalls.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { ANY, NO_CHOICES, readChoices, type SetupChoices } from './choices.ts'
import { ReviewState } from './review/ReviewState.ts'
import { type Reading, type ReadJob, SetupJob } from './SetupJob.ts'
import { stagePhoto } from './stagePhoto.ts'
import { stockSetupTexts } from './texts/index.ts'

export interface StockSetupInput {
  /** Without one it begins with the photos. */
  readonly categoryName?: string | undefined
  readonly categoryId?: string | undefined
  /** Label of a range of sizes. */
  readonly size?: string | undefined
  /** The pages are read in the background, and our team checks their rows. */
  readonly queueMode?: boolean | undefined
  /** Pages that were photographed before. */
  readonly photos?: readonly File[] | undefined
}

/** sent: our team has the rows. queued: it gets them as soon as the pages are read. */
export type SetupStep = 'kind' | 'size' | 'column' | 'photos' | 'reading' | 'review' | 'sent' | 'queued'

/** What our team has taken. */
interface SentRows {
  readonly sent: number
  readonly taken: number
  readonly refused: ParkhiSubmitNatija['rejectedUnreadable']
}

/**
 * A shop's first stock on its way from photographed pages into the books. The shop stays the one with which it began:
 * another page may choose another one meanwhile, and would get this one's stock.
 */
export class StockSetupState extends InApp {
  readonly shop: Pick<Shop, 'id' | 'name'>
  readonly goods: ProductProvider
  readonly job: SetupJob
  /** Only when the pages are read in the background. */
  readonly upload: RegisterUpload | undefined
  readonly sending: Action
  step: SetupStep
  choices: SetupChoices
  pending: readonly StockSetupRecord[] = []
  review: ReviewState | undefined = undefined
  sentRows: SentRows | undefined = undefined
  readonly #pages: KeptPages
  readonly #smaller = new WeakMap<File, Blob>()
  readonly #isSameSession: () => boolean
  #jobPaths: readonly string[] = []
  #goodsLoaded: Promise<unknown> = Promise.resolve()
  #hasLeft = false

  constructor(app: App, shop: Pick<Shop, 'id' | 'name'>, input: StockSetupInput) {
    super(app)
    this.shop = shop
    this.#isSameSession = app.session.sameAsNow()
    this.goods = new ProductProvider(app)
    this.job = new SetupJob(app, shop.id)
    this.sending = new Action(app)
    this.#pages = new KeptPages(app, `${shop.id} setup`)
    const { categoryName, categoryId = '', size = '', queueMode, photos } = input
    this.upload = queueMode ? new RegisterUpload(app, { shopId: shop.id, photos }) : undefined
    const choices = { ...NO_CHOICES, category: categoryName || ANY, categoryId }
    const hasSizes = choices.category !== ANY && !isBeer(choices.category)
    this.choices = hasSizes ? { ...choices, size } : choices
    this.step = !hasSizes ? 'photos' : size ? 'column' : 'size'
    makeState(this, {
      shop: false,
      goods: false,
      job: false,
      upload: false,
      sending: false,
      choices: observableRef,
      pending: observableRef,
      review: observableRef,
      sentRows: observableRef,
    })
    if (!queueMode && photos) void this.addPhotos(photos).catch(() => {})
  }

  /** The answer ends it. What the server reads goes on. */
  start(): () => void {
    this.#goodsLoaded = this.#loadGoods()
    void this.#loadPending()
    return () => {
      this.#hasLeft = true
      this.job.stop()
      this.#pages.leave()
      this.upload?.leave()
    }
  }

  get isShown(): boolean {
    return !this.#hasLeft && this.#isSameSession()
  }

  /** Of the set that is chosen. */
  get photos(): readonly File[] {
    return this.upload ? this.upload.picked[this.upload.set] : this.#pages.photos
  }

  get pageCount(): number {
    return this.upload ? this.upload.pageCount(this.upload.set) : this.#pages.photos.length
  }

  get mostPages(): number {
    return this.upload ? MOST_REGISTER_PAGES[this.upload.set] : PAGES_PER_JOB
  }

  /** Beer comes first, here and in the numbers. */
  get pagesBefore(): number {
    const { upload } = this
    if (!upload) return 0
    return upload.sentPages(upload.set) + (upload.set === 'beer' ? 0 : upload.pageCount('beer'))
  }

  /** What was sent before of these goods, and waits for a manager. */
  get waiting(): readonly StockSetupRecord[] {
    const { categoryId } = this.choices
    return this.pending.filter(({ category }) => !categoryId || category === categoryId)
  }

  get hasPhotos(): boolean {
    const { upload } = this
    return upload ? PAGE_SETS.some((set) => upload.pageCount(set) > 0) : this.#pages.photos.length > 0
  }

  /** Photos that were chosen before, and not sent. */
  async bringBackPhotos(): Promise<void> {
    await this.#pages.bringBack()
    await this.upload?.load()
    if (this.upload?.isDone && this.isShown) this.show('queued')
  }

  /** As many as there is room for; answers how many are left over. Rejects when the phone has none. */
  async addPhotos(photos: readonly File[]): Promise<number> {
    if (this.upload) return this.upload.add(photos)
    const hasRoom = () => this.#pages.photos.length < PAGES_PER_JOB
    let left = 0
    for (const photo of photos) if (!(await this.#pages.add(photo, hasRoom))) left++
    for (const photo of this.#pages.photos) void this.#stage(photo)
    return left
  }

  async removePhoto(photo: File): Promise<void> {
    if (this.upload) await this.upload.remove(this.upload.set, photo)
    else await this.#drop([photo])
  }

  async dropPhotos(): Promise<void> {
    const { upload } = this
    if (!upload) return this.#drop(this.#pages.photos)
    for (const set of PAGE_SETS) for (const photo of upload.picked[set]) await upload.remove(set, photo)
  }

  /**
   * Else the next opening would bring the rows of a page that he has thrown away. What he has typed on the other pages waits
   * until they are read again. The same pages are the same job again.
   */
  async #drop(photos: readonly File[]): Promise<void> {
    const paths = this.#pathsOf(photos)
    await this.#pages.drop(photos)
    await this.job.forget()
    const drafts = this.app.get(StockSetupDraftService)
    for (const draft of await drafts.getDraftsForUser()) {
      const pages = pagesOf(draft.snapshot)
      if (draft.shopId !== this.shop.id || draft.snapshot.sent || !pages.some((path) => paths.has(path))) continue
      const left = pages.map((path) => (paths.has(path) ? '' : path))
      if (left.some(Boolean)) await drafts.saveDraft({ ...draft, snapshot: { ...draft.snapshot, page_paths: left } })
      else await drafts.deleteDraft(draft)
    }
  }

  /** With earlier readings of its pages: the next opening would offer those, and they bring back what was saved since. */
  async discard({ jobId, snapshot }: StockSetupDraft): Promise<void> {
    const paths = new Set(pagesOf(snapshot))
    const isEarlier = (one: JsonObject) => !one.sent && pagesOf(one).some((path) => paths.has(path))
    await this.#deleteDrafts((one) => one.jobId === jobId || isEarlier(one.snapshot))
  }

  choose(part: Partial<SetupChoices>, next: SetupStep) {
    this.choices = { ...this.choices, ...part }
    this.step = next
  }

  show(step: SetupStep) {
    this.step = step
  }

  /** Has the pages read while he waits. Answers why there are no rows. */
  async read(): Promise<string | undefined> {
    const { photos, pathOf, hash } = this.#pages
    const paths = photos.flatMap((photo) => pathOf(photo) ?? [])
    const smaller = photos.map((photo) => this.#smaller.get(photo) ?? photo)
    const choices = { ...this.choices, categoryId: await this.#categoryId() }
    return this.#wait(this.job.send({ choices, photos, smaller, paths, hash }))
  }

  /** A register that was being read when he left. */
  async takeUp(job: ReadJob, kept?: JsonObject): Promise<string | undefined> {
    const { step, choices } = this
    this.choose(job.choices, 'reading')
    const reading = this.job.takeUp(job)
    const error = await this.#wait(reading, kept)
    const end = await reading
    // Offered again, it would fail again. What may be in the books has no other trace.
    if (kept && !kept.sent && end && 'error' in end && end.isGone)
      await this.#deleteDrafts(({ jobId }) => jobId === job.id)
    // Without its rows he begins where he has come in.
    if (error !== undefined && step !== 'reading') this.choose(choices, step)
    return error
  }

  /** The server goes on, and the next opening finds its rows. */
  stopReading() {
    this.job.stop()
    this.show('photos')
  }

  /** Back to the photos; the work on the rows lies in its draft. */
  leaveReview() {
    this.review = undefined
    this.show('photos')
  }

  /** Our team checks the rows. Answers true when it has them. */
  async sendToDesk(notSent: string): Promise<true | undefined> {
    const { review, shop } = this
    if (!review) return undefined
    return this.sending.run(async () => {
      const sum = { sent: 0, taken: 0, refused: [] as SentRows['refused'][number][] }
      const all = review.items({ withSession: true })
      // Of a price alone there is nothing to check, and the shop would wait for it.
      if (all.length === 0) return new Refusal(this.app.get(Bhasha).of(stockTexts).noRowsToSend)
      const groups = Map.groupBy(all, ({ __session_id: id }) => String(id ?? ''))
      for (const [sessionId, items] of groups) {
        const category = isBeer(this.choices.category) ? 'beer' : 'non_beer'
        const rows = { shopId: shop.id, sessionId, stockColumn: review.column, category, items }
        const { success, data } = await submitToDesk(this.app, rows)
        if (!success || data?.status !== 'pending_approval') return new Refusal(notSent)
        sum.sent += items.length
        sum.taken += data.itemsReceived
        sum.refused.push(...data.rejectedUnreadable)
      }
      this.app.platform.preferences.setString(stockSentBy(shop.id), 'true')
      await this.finish()
      this.takeSent(sum)
      return true
    })
  }

  /** It is saved, or with our team: nobody is asked to go on with it, nor with an earlier reading of the same pages. */
  async finish(): Promise<void> {
    await this.review?.end()
    await this.job.forget()
    const paths = new Set(this.#jobPaths)
    await this.#deleteDrafts(({ snapshot }) => {
      const pages = pagesOf(snapshot)
      const isSaved = (path: string) => paths.has(path)
      // What may have arrived has no other trace. Once all of its pages are saved anew, it would only bring back what was
      // sold since.
      return snapshot.sent ? pages.length > 0 && pages.every(isSaved) : pages.some(isSaved)
    })
    const isRead = (photo: File) => paths.has(this.#pages.pathOf(photo) ?? '')
    await this.#pages.drop(this.#pages.photos.filter(isRead))
  }

  #pathsOf = (photos: readonly File[]) => new Set(photos.flatMap((photo) => this.#pages.pathOf(photo) ?? []))

  async #deleteDrafts(isOne: (draft: StockSetupDraft) => boolean): Promise<void> {
    const drafts = this.app.get(StockSetupDraftService)
    const own = (await drafts.getDraftsForUser()).filter((draft) => draft.shopId === this.shop.id && isOne(draft))
    await Promise.all(own.map(drafts.deleteDraft))
  }

  private takeSent(rows: SentRows) {
    this.sentRows = rows
    this.step = 'sent'
  }

  async #wait(reading: Promise<Reading | undefined>, kept?: JsonObject): Promise<string | undefined> {
    const letSleep = this.app.platform.awake()
    this.show('reading')
    try {
      const read = await reading
      if (!read || !this.isShown) return undefined
      if ('error' in read) {
        if (read.isGone) await this.job.forget()
        this.show('photos')
        return read.error
      }
      await this.#open(read, kept)
      return undefined
    } finally {
      letSleep()
    }
  }

  async #open({ job, result }: Extract<Reading, { job: ReadJob }>, kept?: JsonObject): Promise<void> {
    await this.#knowGoods()
    const { products, stock } = this.goods
    const goods = { products: new Map(products.map((product) => [product.id, product])), stock }
    const { id: jobId, choices, paths } = job
    // Whoever goes back to the photos, and has the same ones read again, finds his work; also with a page less or more.
    const drafts = this.app.get(StockSetupDraftService)
    const own = kept ?? (await drafts.draftOf(jobId))?.snapshot
    const earlier = own ? undefined : await this.#earlierDraft(job)
    const found = { kept: own, earlier: earlier?.snapshot }
    const review = new ReviewState(this.app, { shop: this.shop, jobId, paths, result, choices, goods, ...found })
    const draft = own ?? earlier?.snapshot
    if (draft && countChanges(draft) > 0 && this.isShown)
      SnackbarHelper.showSuccess(this.app.get(Bhasha).of(stockSetupTexts).editsRestored)
    this.#jobPaths = job.paths
    // Without a draft the rows would be lost with the app, as soon as the job is forgotten.
    const isKept = await review.keepNow().then(
      () => true,
      () => false,
    )
    if (isKept) await this.job.forget()
    if (isKept && earlier) await drafts.deleteDraft(earlier)
    if (this.isShown) this.takeReview(review, choices)
  }

  /** The newest one that shares a page with it. Read for another size or column, the page has other rows. */
  async #earlierDraft({ choices, paths }: ReadJob): Promise<StockSetupDraft | undefined> {
    const isSame = (other: SetupChoices) =>
      (['category', 'size', 'column'] as const).every((part) => other[part] === choices[part])
    const own = await this.app.get(StockSetupDraftService).getDraftsForUser()
    return own.find(
      ({ shopId, snapshot }) =>
        shopId === this.shop.id &&
        !snapshot.sent &&
        pagesOf(snapshot).some((path) => paths.includes(path)) &&
        isSame(readChoices(new JsonFields(snapshot))),
    )
  }

  private takeReview(review: ReviewState, choices: SetupChoices) {
    this.review = review
    this.choices = choices
    this.step = 'review'
  }

  #loadGoods = () => this.goods.loadProducts({ shopId: this.shop.id, limit: ALL_PRODUCTS })

  /** Asks once more when they didn't come at first: without them the rows get their prices from the page alone. */
  async #knowGoods(): Promise<void> {
    await this.#goodsLoaded
    if (!this.goods.stock || this.goods.hasFailed) await this.#loadGoods()
  }

  async #stage(photo: File): Promise<void> {
    if (this.#smaller.has(photo)) return
    this.#smaller.set(photo, photo)
    this.#smaller.set(photo, await stagePhoto(this.app, photo))
  }

  /** As the catalogue of products names the two kinds. */
  async #categoryId(): Promise<string> {
    await this.#knowGoods()
    const categories = this.goods.products.flatMap(({ category }) => category ?? [])
    const isIt = isBeer(this.choices.category) ? isBeer : (name: string) => name === 'English'
    return categories.find(({ name }) => isIt(name))?.id ?? ''
  }

  async #loadPending(): Promise<void> {
    const { data } = await getPendingRecords(this.app, this.shop.id)
    if (data && this.isShown) this.takePending(data)
  }

  private takePending(pending: readonly StockSetupRecord[]) {
    this.pending = pending
  }
}
