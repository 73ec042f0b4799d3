import { compareShallow, computed, observableRef, reaction, runInAction, untracked } from 'mobx'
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
import { Entry } from '#core/pending/Entry.ts'
import { keptEntryId } from '#core/pending/EntryId.ts'
import type { EntryPlace } from '#core/pending/KeptEntry.ts'
import { isFound } from '#core/text/isFound.ts'
import type { Shop } from '#data/people/shops/Shop.ts'
import { bottlesOf } from '#data/stock/products/bottlesOf.ts'
import { NewPrices } from '#data/stock/products/NewPrices.ts'
import { bottleKey } from '#data/stock/stock/bottleKey.ts'
import { applyItem, manualItem } from '#data/stock/stock-setup/applyItems.ts'
import { buildReview } from '#data/stock/stock-setup/buildReview.ts'
import { ManualEntry } from '#data/stock/stock-setup/ManualEntry.ts'
import { type BooksBefore, OpeningStock, sentInDraft, sentStockIn } from '#data/stock/stock-setup/OpeningStock.ts'
import type { ReadRegister } from '#data/stock/stock-setup/ReadRegister.ts'
import type { ReviewProduct } from '#data/stock/stock-setup/ReviewProduct.ts'
import { readReview, writeReview } from '#data/stock/stock-setup/reviewSnapshot.ts'
import type { OrphanTenantProduct, SmartStockItem, SmartStockResult } from '#data/stock/stock-setup/SmartStockResult.ts'
import { StockSetupDraftService } from '#data/stock/stock-setup/StockSetupDraftService.ts'
import { getCalibrationThreshold, type StockToApply } from '#data/stock/stock-setup/setupCalls.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { failureText } from '#l10n/failures/failureText.ts'
import { categoryLabel, choicesJson, type SetupChoices } from '../choices.ts'
import { stockSetupTexts } from '../texts/index.ts'
import { registerRowOf } from './registerRowOf.ts'
import { wrongSums } from './registerSums.ts'

/** So long he may have paused before it is looked at what has changed, and then before it is written. */
const [LOOK_MS, PAUSE_MS] = [300, 200]

export interface Reviewed {
  readonly shop: Pick<Shop, 'id' | 'name'>
  readonly jobId: string
  /** Where the pages lie on this phone. */
  readonly paths: readonly string[]
  readonly result: SmartStockResult
  readonly choices: SetupChoices
  readonly goods: Pick<Parameters<typeof buildReview>[1], 'products' | 'stock'>
  /** Of an earlier start of the app. */
  readonly kept?: JsonObject | undefined
  /** What was typed when some of the pages had been read before. */
  readonly earlier?: JsonObject | undefined
}

/** The rows of one read register while somebody checks them. Every figure on the screen, and what is saved, comes from here. */
export class ReviewState extends InApp {
  readonly of: Reviewed
  readonly register: ReadRegister
  readonly rows: readonly ReviewProduct[]
  /** Nothing could be made of them. */
  readonly unmatched: readonly SmartStockItem[]
  readonly opening: OpeningStock
  readonly entry: Entry<StockToApply, BooksBefore>
  readonly pricing: Action
  readonly work: Work
  added: readonly ManualEntry[]
  /** On all of it. */
  note = ''
  search = ''
  isRegisterView = true
  hidesShortcuts = false
  /** Rows without anything in them take one line. */
  isCompact = false
  /** Products of the firm that are no brand of the catalogue. */
  orphans: readonly OrphanTenantProduct[]
  readonly #matched: number
  readonly #draft: DelayedSave
  /** All that may still arrive, as it lies in the draft. */
  #sent: JsonObject | undefined
  readonly #prices = new NewPrices(this.app)
  readonly #isSameSession: () => boolean
  #isOver = false

  constructor(app: App, of: Reviewed) {
    super(app)
    this.#isSameSession = app.session.sameAsNow()
    this.of = of
    const { result, choices, goods, kept, earlier, paths } = of
    const column = result.stockColumn || choices.column
    const work = kept ? readReview(kept) : earlier && readReview(earlier, paths)
    const known = { ...goods, size: choices.size, column }
    const { register, rows, unmatched, matched } = buildReview(result, known, work?.saidOf)
    if (work) register.bringBack(work)
    this.register = register
    this.rows = rows
    this.unmatched = unmatched
    this.#matched = matched
    this.orphans = result.audit?.orphanProducts ?? []
    this.pricing = new Action(app)
    this.note = work?.note ?? ''
    this.added = this.#withBlank((work?.added ?? []).map((said) => new ManualEntry(register, said)))
    this.opening = new OpeningStock(app, () => new JsonFields(this.#sent ?? {}).list('tries', Boolean).length > 1)
    this.work = new Work(() => this.snapshot)
    this.entry = this.#newEntry()
    if (typeof kept?.id === 'string') {
      const id = keptEntryId(kept.id)
      const sent = sentStockIn(kept, id)
      this.#sent = sent && asOnDisk(sent)
      this.entry.goOn(sent ?? { id, isInDoubt: false, tries: [] })
    }
    makeState(this, {
      of: false,
      register: false,
      rows: false,
      unmatched: false,
      opening: false,
      entry: false,
      pricing: false,
      added: observableRef,
      orphans: observableRef,
      listed: computed({ equals: compareShallow }),
      registerRows: computed({ equals: compareShallow }),
      sentRows: computed({ equals: compareShallow }),
    })
    this.work.sender = this.entry.saving
    this.#draft = new DelayedSave(PAUSE_MS, () => this.#writeDraft(), app.platform.clock, this.work)
    // Only the list leads to what was read, and not matched.
    this.showRegister(listedRows(this.registerRows.map(registerRowOf)).length > 0)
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
    return this.entry.saving.locked || this.pricing.busy
  }

  private get snapshot(): JsonObject {
    const { register, rows, added, note, of } = this
    return { ...writeReview({ register, rows, added, note }), ...choicesJson(of.choices), page_paths: of.paths }
  }

  /** In the register's order; those with a new name at the end. */
  get listed(): readonly ReviewProduct[] {
    const place = ({ isRenamed, item }: ReviewProduct) =>
      !isRenamed ? item.pageNumber * 10_000 + item.rowNumber : Number.POSITIVE_INFINITY
    return this.rows
      .filter(({ name, item }) => isFound(this.search, name, item.brandName))
      .toSorted((a, b) => (place(a) === place(b) ? 0 : place(a) - place(b)))
  }

  /** The one that counts. */
  get column(): string {
    return this.register.column
  }

  /** What the register's own view shows. */
  get registerRows(): readonly ReviewProduct[] {
    return this.listed.filter((row) => !row.isMissing && !row.isEmpty && (!row.isOut || row.mel === 'soochiMeNahi'))
  }

  get sentRows(): readonly ReviewProduct[] {
    return this.rows.filter((row) => row.isSent && this.#isWanted(row))
  }

  /** From the register's view only new goods go out that somebody has switched on. */
  #isWanted = (row: ReviewProduct) => !this.isRegisterView || row.mel !== 'soochiMeNahi' || row.isChosen

  /** Also of rows whose bottles nobody has counted. */
  private get repriced(): readonly (ReviewProduct | ManualEntry)[] {
    const rows = this.rows.filter((row) => row.prices.changed && !row.isOut && this.#isWanted(row))
    return [...rows, ...this.sentEntries.filter(({ prices }) => prices.changed)]
  }

  get sentEntries(): readonly ManualEntry[] {
    return this.added.filter(({ isSent }) => isSent)
  }

  private get sent(): readonly (ReviewProduct | ManualEntry)[] {
    return [...this.sentRows, ...this.sentEntries]
  }

  /** Of goods that are one bottle with another row: the server knows them by name and size, and its bottles would go. */
  get twice(): string | undefined {
    const rows = new Map<string, ReviewProduct | ManualEntry>()
    const isOwn = (one: ReviewProduct | ManualEntry) => 'isOwn' in one && one.isOwn
    for (const one of this.sent.toSorted((a, b) => Number(isOwn(b)) - Number(isOwn(a)))) {
      const { product, name, size } = one
      const keys = [product?.id, bottleKey(product ?? { name, size })].filter((key) => key !== undefined)
      const other = isOwn(one) ? undefined : keys.map((key) => rows.get(key)).find(Boolean)
      if (other) {
        const isAlike = bottleKey({ name: other.name, size }) === bottleKey({ name, size })
        return isAlike ? name.trim() : `${other.name.trim()} / ${name.trim()}`
      }
      for (const key of keys) rows.set(key, one)
    }
    return undefined
  }

  /** Some of the shop's bottles would go, or may. */
  get isReplacing(): boolean {
    const { stock } = this.of.goods
    return this.sent.some(({ product }) => product && (!stock || (stock.get(product.id)?.quantity ?? 0) >= 1))
  }

  get sentCount(): number {
    return new Set([...this.sent, ...this.repriced]).size
  }

  get sentBottles(): number {
    return bottlesOf(this.sent)
  }

  /** New goods that the server can't take: nobody knows what they are. */
  get nameless(): readonly ReviewProduct[] {
    return this.sentRows.filter(({ isOwn, isNameless }) => !isOwn && isNameless)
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
    const read = this.rows.flatMap(({ name, item, secondaryName = '', size, product }) =>
      // Only the shop's own name for it may tell that it is a can.
      [name, item.brandName, secondaryName].map((one) =>
        bottleKey({ name: product?.name ?? one, displayName: one, size: product?.size || size }),
      ),
    )
    const others = this.added.filter((one) => one !== entry)
    return new Set([...read, ...others.map(bottleKey)])
  }

  /** With the reading each came from, for our team. */
  items({ withSession = false } = {}): JsonObject[] {
    const { choices, result } = this.of
    const category = categoryLabel(choices)
    const mark = (sessionId: string | undefined) =>
      withSession ? { __session_id: sessionId || (result.sessionId ?? '') } : {}
    return [
      ...this.sentRows.map((row) => ({ ...applyItem(row, category), ...mark(row.read.sessionId) })),
      ...this.sentEntries.map((entry) => ({ ...manualItem(entry, category), ...mark(undefined) })),
    ]
  }

  /** The search belongs to the list alone. */
  showRegister(isRegisterView: boolean) {
    this.isRegisterView = isRegisterView
    this.search = ''
  }

  /** Something in it has to be put right first. What he hasn't switched on stays out, though the list would take it. */
  showList() {
    if (this.isRegisterView)
      for (const row of this.rows) if (row.isSent && !this.#isWanted(row)) row.say({ isIn: false })
    this.showRegister(false)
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
    this.register.column = column
  }

  /** The last one stays free. */
  changeEntry(change: () => void) {
    change()
    this.added = this.#withBlank(this.added)
  }

  removeEntry(entry: ManualEntry) {
    this.added = this.#withBlank(this.added.filter((one) => one !== entry))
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
    for (const row of this.rows) if (ids.includes(row.product?.id ?? '')) row.say({ isIn: row.isSent })
    this.register.loseGoods(ids)
  }

  /** Before the bottles. Answers whether a manager has to agree; undefined when `pricing.error` says why one isn't saved. */
  savePrices(): Promise<{ isWaiting: boolean } | undefined> {
    return this.pricing.run(async () => {
      let isWaiting = false
      for (const { name, product, prices } of this.repriced) {
        if (!product || !prices.changed) continue
        const answer = await this.#prices.set(product.id, prices.changed)
        if (!answer.success) {
          const bhasha = this.app.get(Bhasha)
          return new Refusal(`${name}: ${failureText(bhasha, answer, bhasha.of(stockSetupTexts).setFailed)}`)
        }
        this.register.takeMrp(product.id, prices.changed)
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

  #newEntry() {
    return new Entry<StockToApply, BooksBefore>(this.app, {
      ...this.opening.booking,
      form: 'opening stock',
      typed: {
        // Nobody hears it: each keystroke would write thousands of rows.
        read: () => untracked(() => this.snapshot),
        // Thrown away is what was sent, and not the hour in which he has counted.
        bringBack: (typed, _photos, isInDoubt) => isInDoubt && this.bringBack(typed.json),
      },
      waits: false,
      day: 'none',
      request: () => this.stock,
      place: this.#place,
    })
  }

  /** Its draft. That stays until `end`: without what was sent it would be offered as one that isn't saved. */
  get #place(): EntryPlace<StockToApply, BooksBefore> {
    const { jobId } = this.of
    return {
      key: `opening-stock|${jobId}`,
      write: async (sent) => {
        if (!sent && this.entry.saving.state === 'saving') return
        this.#sent = sent && sent.tries.length > 0 ? asOnDisk(sent) : undefined
        // What is thrown away gets another name right after this.
        if (sent) await this.keepNow()
        else this.#draft.soon()
      },
      idThere: async () => {
        const id = (await this.app.get(StockSetupDraftService).draftOf(jobId))?.snapshot.id
        return typeof id === 'string' ? keptEntryId(id) : undefined
      },
    }
  }

  private bringBack(typed: JsonObject) {
    const { saidOf, added, note, column = this.column } = readReview(typed)
    this.register.column = column
    for (const row of this.rows) row.said = saidOf(row.read)
    this.added = this.#withBlank(added.map((said) => new ManualEntry(this.register, said)))
    this.note = note
  }

  private get stock(): StockToApply {
    const { choices, result, shop } = this.of
    const items = this.items()
    const about = [categoryLabel(choices), choices.size || 'All'].filter(Boolean).join(' · ')
    const remark = this.note.trim() && `\nNote: ${this.note.trim()}`
    return {
      shopId: shop.id,
      items,
      notes: `Set via AI Stock Setup - ${items.length} products (${about})${remark}`,
      categoryId: choices.categoryId,
      size: choices.size,
      stockColumn: this.column,
      sessionIds: result.sessionId ? [result.sessionId] : [],
      imageUrls: result.imageUrls,
    }
  }

  async #writeDraft(): Promise<void> {
    const userId = this.app.session.getUserId()
    if (this.#isOver || !userId || !this.#isSameSession() || this.entry.isSentElsewhere) return
    const { shop, jobId, choices } = this.of
    await this.app.get(StockSetupDraftService).saveDraft({
      userId,
      jobId,
      shopId: shop.id,
      shopName: shop.name,
      size: choices.size,
      category: choices.category,
      snapshot: { ...this.snapshot, id: this.entry.id, ...sentInDraft(this.#sent) },
      updatedAt: this.app.platform.clock.now(),
    })
  }

  async #loadThreshold(): Promise<void> {
    const threshold = await getCalibrationThreshold(this.app)
    runInAction(() => {
      this.register.threshold = threshold
    })
  }

  #withBlank = (entries: readonly ManualEntry[]): readonly ManualEntry[] =>
    entries.at(-1)?.isBlank ? entries : [...entries, new ManualEntry(this.register)]
}

const asOnDisk = (sent: object): JsonObject => JSON.parse(JSON.stringify(sent))
