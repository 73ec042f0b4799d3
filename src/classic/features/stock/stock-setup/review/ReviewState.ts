import { compareShallow, computed, observableRef, reaction, runInAction } from 'mobx'
import { listedRows } from '#classic/kit/register/reviewRows.ts'
import type { App } from '#core/App.ts'
import { Action, Refusal } from '#core/async/Action.ts'
import { endAll } from '#core/async/endAll.ts'
import { DelayedSave } from '#core/drafts/DelayedSave.ts'
import { Work } from '#core/drafts/Work.ts'
import { InApp } from '#core/InApp.ts'
import { JsonFields, type JsonObject } from '#core/json/JsonFields.ts'
import { AppLogger } from '#core/logging/AppLogger.ts'
import { makeState } from '#core/makeState.ts'
import { keptEntryId } from '#core/pending/EntryId.ts'
import { SentOnce } from '#core/pending/SentOnce.ts'
import { isFound } from '#core/text/isFound.ts'
import type { Shop } from '#data/people/shops/Shop.ts'
import { bottlesOf } from '#data/stock/products/bottlesOf.ts'
import { NewPrices } from '#data/stock/products/NewPrices.ts'
import { bottleKey } from '#data/stock/stock/bottleKey.ts'
import { sizeMl } from '#data/stock/stock/bottleSize.ts'
import { OpeningStock, readSentStock } from '#data/stock/stock-setup/OpeningStock.ts'
import type { OrphanTenantProduct, SmartStockItem, SmartStockResult } from '#data/stock/stock-setup/SmartStockResult.ts'
import { StockSetupDraftService } from '#data/stock/stock-setup/StockSetupDraftService.ts'
import { getCalibrationThreshold } from '#data/stock/stock-setup/setupCalls.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { failureText } from '#l10n/failures/failureText.ts'
import { categoryLabel, choicesJson, type SetupChoices } from '../choices.ts'
import { stockSetupTexts } from '../texts/index.ts'
import { applyItem, manualItem, sizeOf } from './applyItems.ts'
import { buildReview, type KnownGoods } from './buildReview.ts'
import { ManualEntry } from './ManualEntry.ts'
import type { ReviewProduct } from './ReviewProduct.ts'
import { wrongSums } from './registerSums.ts'
import { restoreReview, writeReview } from './reviewSnapshot.ts'

/** So long he may have paused before it is looked at what has changed, and then before it is written. */
const [LOOK_MS, PAUSE_MS] = [300, 200]

export interface Reviewed {
  readonly shop: Pick<Shop, 'id' | 'name'>
  readonly jobId: string
  /** Where the pages lie on this phone. */
  readonly paths: readonly string[]
  readonly result: SmartStockResult
  readonly choices: SetupChoices
  readonly goods: Omit<KnownGoods, 'size' | 'column'>
  /** Of an earlier start of the app. */
  readonly kept?: JsonObject | undefined
}

/** The rows of one read register while somebody checks them. Every figure on the screen, and what is saved, comes from here. */
export class ReviewState extends InApp {
  readonly of: Reviewed
  readonly rows: readonly ReviewProduct[]
  /** Nothing could be made of them. */
  readonly unmatched: readonly SmartStockItem[]
  readonly opening: OpeningStock
  readonly pricing: Action
  readonly work: Work
  added: readonly ManualEntry[]
  /** On all of it. */
  note = ''
  search = ''
  /** The column that counts. */
  column: string
  isRegisterView = true
  hidesShortcuts = false
  /** Rows without anything in them take one line. */
  isCompact = false
  /** Products of the firm that are no brand of the catalogue. */
  orphans: readonly OrphanTenantProduct[]
  readonly #matched: number
  readonly #draft: DelayedSave
  readonly #once: SentOnce
  readonly #prices = new NewPrices(this.app)
  readonly #isSameSession: () => boolean
  #isOver = false

  constructor(app: App, of: Reviewed) {
    super(app)
    this.#isSameSession = app.session.sameAsNow()
    this.of = of
    const { result, choices, goods, kept } = of
    const column = result.stockColumn || choices.column
    const { rows, unmatched, matched } = buildReview(result, { ...goods, size: choices.size, column })
    this.rows = rows
    this.unmatched = unmatched
    this.#matched = matched
    this.column = column
    this.orphans = result.audit?.orphanProducts ?? []
    const sent = kept && new JsonFields(kept).object('sent', readSentStock, 'skip')
    this.#once = new SentOnce(app, `opening-stock|${of.jobId}`)
    if (typeof kept?.id === 'string') this.#once.bringBack({ id: keptEntryId(kept.id), isSent: sent !== undefined })
    this.pricing = new Action(app)
    this.opening = new OpeningStock(app, () => this.keepNow(), this.#once)
    const work = kept && runInAction(() => restoreReview(rows, kept, app.platform.clock.now()))
    this.note = work?.note ?? ''
    this.added = withBlank(work?.added ?? [])
    this.work = new Work(() => this.snapshot)
    makeState(this, {
      of: false,
      rows: false,
      unmatched: false,
      opening: false,
      pricing: false,
      added: observableRef,
      orphans: observableRef,
      listed: computed({ equals: compareShallow }),
      registerRows: computed({ equals: compareShallow }),
      sentRows: computed({ equals: compareShallow }),
    })
    if (work?.column && work.column !== this.column) this.readColumn(work.column)
    if (sent) this.opening.resume(sent)
    this.work.sender = this.opening.saving
    this.#draft = new DelayedSave(PAUSE_MS, () => this.#writeDraft(), app.platform.clock, this.work)
    // Only the list leads to what was read, and not matched.
    this.showRegister(listedRows(this.registerRows.map(({ registerRow }) => registerRow)).length > 0)
  }

  /** Called while it is on the screen. The answer ends it, and keeps what was done last. */
  start(): () => void {
    void this.#loadThreshold()
    return endAll([
      () => void this.keepNow().catch(() => {}),
      reaction(
        () => this.snapshot,
        () => this.#draft.soon(),
        // Not within the keystroke: the next picture would wait for it.
        { scheduler: (look) => void this.app.platform.clock.after(LOOK_MS, look) },
      ),
      this.app.platform.lifecycle.onLeaving(() => void this.keepNow().catch(() => {})),
    ])
  }

  /** Nothing may change: it is on its way, or may have arrived. */
  get isLocked(): boolean {
    return this.opening.saving.locked || this.pricing.busy
  }

  private get snapshot(): JsonObject {
    const { rows, added, note, column, of } = this
    const { sent } = this.opening
    const about = { ...choicesJson(of.choices), page_paths: of.paths, id: this.#once.id }
    return { ...writeReview({ rows, added, note, column }), ...about, ...(sent && { sent }) }
  }

  /** In the register's order; those with a new name at the end. */
  get listed(): readonly ReviewProduct[] {
    const place = ({ firstKey, item }: ReviewProduct) =>
      firstKey === undefined ? item.pageNumber * 10_000 + item.rowNumber : Number.POSITIVE_INFINITY
    return this.rows
      .filter(({ name, item }) => isFound(this.search, name, item.brandName))
      .toSorted((a, b) => (place(a) === place(b) ? 0 : place(a) - place(b)))
  }

  /** What the register's own view shows. */
  get registerRows(): readonly ReviewProduct[] {
    return this.listed.filter(
      (row) => row.status !== 'missing' && !row.isEmpty && (!row.isRemoved || row.mel === 'soochiMeNahi'),
    )
  }

  /** From the register's view only new goods go out that somebody has switched on. */
  get sentRows(): readonly ReviewProduct[] {
    return this.rows.filter((row) => row.isSent && (!this.isRegisterView || row.mel !== 'soochiMeNahi' || row.isChosen))
  }

  private get repriced(): readonly ReviewProduct[] {
    return this.rows.filter(({ newMrp }) => newMrp !== undefined)
  }

  private get sentEntries(): readonly ManualEntry[] {
    return this.added.filter(({ isSent }) => isSent)
  }

  /** Added goods that nobody could tell from other bottles of their name. */
  get unsized(): readonly ManualEntry[] {
    return this.sentEntries.filter((entry) => sizeMl(entry.sizeOf(this.of.choices.size)) === 0)
  }

  /** The name of goods without a product of the shop that are the bottle of another row: its bottles would go. */
  get twice(): string | undefined {
    const { size } = this.of.choices
    const keys = new Set<string | undefined>()
    /** Of the catalogue, which may call the shop's bottle otherwise. */
    const variants = new Map<string, string>()
    for (const row of this.sentRows.filter(({ isOwn }) => isOwn)) {
      const bottle = { name: row.name, size: sizeOf(row, size) }
      const product = this.of.goods.products.get(row.key) ?? bottle
      for (const one of [bottle, product, { ...product, displayName: undefined }])
        keys.add(bottleKey({ ...one, saasBrandId: undefined }))
      if (row.item.masterVariantId) variants.set(row.item.masterVariantId, row.name)
    }
    const fresh = [
      ...this.sentRows.filter(({ isOwn }) => !isOwn).map((row) => ({ name: row.name, size: sizeOf(row, size) })),
      ...this.sentEntries.map((entry) => ({ name: entry.name.trim(), size: entry.sizeOf(size) })),
    ]
    const twice = fresh.find((one) => {
      const key = bottleKey(one)
      const isThere = key !== undefined && keys.has(key)
      keys.add(key)
      return isThere
    })
    if (twice) return twice.name
    for (const { name, picked } of this.sentEntries) {
      const other = picked && variants.get(picked.variantId)
      if (other) return `${other} / ${name.trim()}`
    }
    return undefined
  }

  get sentCount(): number {
    return new Set([...this.sentRows, ...this.repriced]).size + this.sentEntries.length
  }

  get sentBottles(): number {
    const read = bottlesOf(this.sentRows)
    return this.sentEntries.reduce((sum, { bottles }) => sum + bottles, read)
  }

  /** New goods that the server can't take: nobody knows what they are. */
  get nameless(): readonly ReviewProduct[] {
    return this.sentRows.filter(({ isNew, isNameless }) => isNew && isNameless)
  }

  get counts() {
    const { validation } = this.of.result
    return {
      matched: validation?.matchedItems ?? this.#matched,
      created: validation?.autoCreatedItems ?? 0,
      review: this.listed.filter(({ needsReview }) => needsReview).length,
      toVerify: this.rows.filter((row) => row.isDoubtful).length,
      missed: this.unmatched.length,
    }
  }

  /** Lines of the register that contradict themselves. */
  get wrongSums() {
    const lines = this.registerRows.filter(({ isSent }) => isSent)
    return wrongSums(
      lines.map(({ item: { pageNumber, rowNumber }, figures }) => ({ page: pageNumber, row: rowNumber, ...figures })),
    )
  }

  /** What the catalogue needn't offer for this entry, by `bottleKey`. */
  keysBeside(entry: ManualEntry): ReadonlySet<string | undefined> {
    const read = this.rows.flatMap(({ name, item, secondaryName = '', size }) =>
      [name, item.brandName, secondaryName].map((one) => bottleKey({ name: one, size })),
    )
    const others = this.added.filter((one) => one !== entry)
    return new Set([
      ...read,
      ...others.map((one) => bottleKey({ name: one.name, size: one.sizeOf(this.of.choices.size) })),
    ])
  }

  /** With the reading each came from, for our team. */
  items({ withSession = false } = {}): JsonObject[] {
    const { choices, result } = this.of
    const about = { categoryName: categoryLabel(choices), size: choices.size }
    const mark = (sessionId: string | undefined) =>
      withSession ? { __session_id: sessionId || (result.sessionId ?? '') } : {}
    return [
      ...this.sentRows.map((row) => ({ ...applyItem(row, about), ...mark(row.sessionId) })),
      ...this.sentEntries.map((entry) => ({ ...manualItem(entry, about), ...mark(undefined) })),
    ]
  }

  /** The search belongs to the list alone. */
  showRegister(isRegisterView: boolean) {
    this.isRegisterView = isRegisterView
    this.search = ''
  }

  find(text: string) {
    this.search = text
  }

  write(note: string) {
    this.note = note
  }

  hideShortcuts() {
    this.hidesShortcuts = true
  }

  compact(isCompact: boolean) {
    this.isCompact = isCompact
  }

  readColumn(column: string) {
    this.column = column
    for (const row of this.rows) row.readColumn(column)
  }

  /** The last one stays free. */
  changeEntry(change: () => void) {
    change()
    this.added = withBlank(this.added)
  }

  removeEntry(entry: ManualEntry) {
    this.added = withBlank(this.added.filter((one) => one !== entry))
  }

  setOrphans(orphans: readonly OrphanTenantProduct[]) {
    this.orphans = orphans
  }

  /** Linked or deleted: nobody has to look after them any more. */
  removeOrphans(ids: readonly string[]) {
    this.orphans = this.orphans.filter(({ productId }) => !ids.includes(productId))
  }

  /** What the register says of them is saved as new goods. */
  loseProducts(ids: readonly string[]) {
    this.removeOrphans(ids)
    for (const row of this.rows) if (ids.includes(row.firstKey ?? row.key)) row.loseProduct()
  }

  /** Before the bottles. Answers whether a manager has to agree; undefined when `pricing.error` says why one isn't saved. */
  savePrices(): Promise<{ isWaiting: boolean } | undefined> {
    return this.pricing.run(async () => {
      let isWaiting = false
      for (const row of this.repriced) {
        const { newMrp = 0 } = row
        const answer = await this.#prices.set(row.key, newMrp)
        if (!answer.success) {
          const bhasha = this.app.get(Bhasha)
          return new Refusal(`${row.name}: ${failureText(bhasha, answer, bhasha.of(stockSetupTexts).setFailed)}`)
        }
        row.takeMrp(newMrp)
        isWaiting ||= answer.data === true
      }
      return { isWaiting }
    })
  }

  /** Rejects when the phone can't keep it. */
  keepNow(): Promise<void> {
    this.#draft.soon()
    return this.#draft.now()
  }

  /** It is saved: offered again, it would set the shelves back to before the day's sales. */
  async end(): Promise<void> {
    this.#isOver = true
    await this.#draft.now().catch(() => {})
    this.#draft.cancel()
    const userId = this.app.session.getUserId() ?? ''
    await this.app
      .get(StockSetupDraftService)
      .deleteDraft({ userId, jobId: this.of.jobId })
      .catch((error) => AppLogger.error('The draft of a saved opening stock stays', error))
  }

  async #writeDraft(): Promise<void> {
    const userId = this.app.session.getUserId()
    if (this.#isOver || !userId || !this.#isSameSession() || this.#once.isSentElsewhere) return
    const { shop, jobId, choices } = this.of
    await this.app.get(StockSetupDraftService).saveDraft({
      userId,
      jobId,
      shopId: shop.id,
      shopName: shop.name,
      size: choices.size,
      category: choices.category,
      snapshot: this.snapshot,
      updatedAt: this.app.platform.clock.now(),
    })
  }

  async #loadThreshold(): Promise<void> {
    const threshold = await getCalibrationThreshold(this.app)
    runInAction(() => {
      for (const row of this.rows) row.threshold = threshold
    })
  }
}

const withBlank = (entries: readonly ManualEntry[]): readonly ManualEntry[] =>
  entries.at(-1)?.isBlank ? entries : [...entries, new ManualEntry()]
