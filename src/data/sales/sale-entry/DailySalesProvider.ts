import { type ObservableMap, observable, observableRef, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { Work } from '#core/drafts/Work.ts'
import { InApp } from '#core/InApp.ts'
import type { JsonObject } from '#core/json/JsonFields.ts'
import { makeState } from '#core/makeState.ts'
import { AlreadyWritten, type WrittenEntry } from '#core/pending/AlreadyWritten.ts'
import { Entry } from '#core/pending/Entry.ts'
import { type EntryId, keptEntryId } from '#core/pending/EntryId.ts'
import { type BookingDay, FormDay } from '#core/pending/FormDay.ts'
import type { EntryPlace } from '#core/pending/KeptEntry.ts'
import { SureSave } from '#core/pending/SureSave.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import type { IsoDay } from '#core/time/businessDay.ts'
import { ExpenseHeaderProvider } from '#data/money/expenses/headings/ExpenseHeaderProvider.ts'
import type { DailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'
import { NOTHING_PAID, type SalePayment } from '#data/sales/sales/SalePayment.ts'
import { goodsLeft } from '#data/sales/sales/writtenSales.ts'
import { paidOf } from '#data/sales/smart-sale/saleMoney.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { correctSale } from './correctSale.ts'
import { bottlesById, enteredItems, type KnownGoods } from './enteredItems.ts'
import {
  type DailySalesDraft,
  type DraftProductItem,
  emptyDraft,
  isWorthRestoring,
  readFields,
  type SentSale,
  storedFields,
  type TypedSale,
} from './SaleDraft.ts'
import { SaleDrafts } from './SaleDrafts.ts'
import {
  type DailySalesRecordRequest,
  type ExpenseEntry,
  paidAfterCorrection,
  readSheetExpenses,
  saleBody,
  totalOfItems,
} from './SaleRequest.ts'
import { saleBooking } from './saleBooking.ts'
import { olderSaleTexts } from './texts/index.ts'

interface SaleToEnter {
  readonly shopId: string
  /** Yesterday unless given. */
  readonly day?: IsoDay | undefined
  /** The sheet to correct. */
  readonly edited?: DailySalesRecord | undefined
  /** What stands in the fields is another one now: the bill's photos have to be read anew. */
  readonly onBack?: (() => unknown) | undefined
}

/**
 * One shop's day that is being entered. Another shop or sheet is another object, so nothing is ever reset. A correction
 * has no draft: it neither reads nor deletes that of the day's new sale. Only a new sheet that is on its way in place of
 * a rejected one is found again.
 */
export class DailySalesProvider extends InApp {
  readonly shopId: string
  readonly edited: DailySalesRecord | undefined
  /** Of a new sheet. A rejected one is never changed: what is corrected takes its place. */
  readonly entry: Entry<JsonObject> | undefined
  readonly saving: SureSave
  /** What would be lost with the form. */
  readonly work: Work
  /** As typed, by product id. */
  readonly typed: ObservableMap<string, string>
  notes = ''
  /** What comes to the total of all items. */
  paid = NOTHING_PAID
  /** As somebody has said it last, or as the sheet has it: cash takes what changes since. */
  said = NOTHING_PAID
  expenseAmount = 0
  /** By heading, in rupees. */
  expenses: Readonly<Record<string, number>> = {}
  items: readonly DraftProductItem[] = []
  /** Those that somebody has corrected, by product id. */
  prices: ReadonlyMap<string, number> = new Map()
  imageUrls: readonly string[] = []
  /** Photos that the server doesn't have yet: files of this phone. */
  photoPaths: readonly string[] = []
  /** The new sheet, once it is there. */
  sheet: DailySalesRecord | undefined = undefined
  /** The last one of this day that was called the same as what is there. */
  aside: DailySalesDraft | undefined = undefined
  readonly #drafts = this.app.get(SaleDrafts)
  readonly #userId: string | undefined
  readonly #day: FormDay
  readonly #onBack: () => unknown
  /** In the sheet that is corrected, by product id. */
  readonly #soldBefore: ReadonlyMap<string, number>
  /** Of which day its draft is: an earlier try may bring back another one. */
  #lyingOn: IsoDay | undefined
  /** All that may still arrive, as it lies in the draft. */
  #sent: SentSale | undefined
  #restored: readonly DraftProductItem[] = []
  /** Those of the sheet that is corrected, as they were confirmed last: another try begins with them. */
  #lines: readonly DraftProductItem[] | undefined

  constructor(app: App, { shopId, day, edited, onBack = () => {} }: SaleToEnter) {
    super(app)
    this.#userId = app.session.getUserId()
    this.shopId = shopId
    this.edited = edited
    this.#onBack = onBack
    this.#soldBefore = bottlesById(edited?.items ?? [])
    this.typed = observable.map([...this.#soldBefore].map(([id, bottles]) => [id, `${bottles}`]))
    if (edited) {
      this.notes = edited.notes
      this.dropAddedImages()
      this.pay(paidWith(edited))
    }
    if (!edited || edited.status === 'rejected') this.entry = this.#newEntry(edited)
    this.saving = this.entry?.saving ?? new SureSave(app)
    this.work = this.entry?.work ?? new Work(this.#read)
    this.#day = this.entry?.day ?? new FormDay(app, { kept: edited?.recordDate })
    if (day && !edited) this.#day.choose(day, day === app.get(ServerClock).today ? 0 : 1)
    makeState(this, {
      shopId: false,
      edited: false,
      entry: false,
      saving: false,
      work: false,
      typed: false,
      expenses: observableRef,
      items: observableRef,
      prices: observableRef,
      imageUrls: observableRef,
      photoPaths: observableRef,
      sheet: observableRef,
      aside: observableRef,
      paid: observableRef,
      said: observableRef,
    })
  }

  get recordDate(): BookingDay {
    return this.#day.day
  }

  get itemsTotal(): number {
    return totalOfItems(this.items)
  }

  /** By product id, a typed 0 included. */
  get quantities(): ReadonlyMap<string, number> {
    return new Map([...this.typed].flatMap(([id, text]) => (isNumber(text) ? [[id, Number(text)] as const] : [])))
  }

  /** Taken out of the till: nobody enters it here, but a sheet, or the draft of an older phone, may have some. */
  get spent(): readonly ExpenseEntry[] {
    if (this.edited) return readSheetExpenses(this.edited)
    const { headers } = this.app.get(ExpenseHeaderProvider)
    return Object.entries(this.expenses)
      .filter(([, amount]) => amount > 0)
      .map(([headerId, amount]) => {
        // A heading that somebody has made lies on his phone alone.
        const { name } = headers.find(({ id }) => id === headerId) ?? headers.find(({ id }) => id === 'misc')!
        return { headerId, headerName: name, amount }
      })
  }

  get isNew(): boolean {
    return this.entry !== undefined
  }

  setDay(day: IsoDay) {
    this.#day.choose(day)
  }
  setNotes(notes: string) {
    this.notes = notes
  }
  addImages(urls: readonly string[]) {
    this.imageUrls = [...new Set([...this.imageUrls, ...urls])]
  }
  setPhotoPaths(paths: readonly string[]) {
    this.photoPaths = paths
  }
  /** The photos of a bill that is given up. */
  dropAddedImages() {
    this.imageUrls = [...new Set(this.edited?.imageUrls)]
  }

  pay(paid: SalePayment) {
    this.said = paid
    this.paid = paid
  }

  /** What is sold. It counts as paid in cash, but for what was said to be paid otherwise. */
  setItems(quantities: ReadonlyMap<string, number>, products: KnownGoods['products']) {
    this.type(quantities)
    this.sell(this.itemsFor(quantities, products))
  }

  /** These rows as they stand. Prices that were corrected hold from now on; the others are those of the shop, whenever. */
  confirmRows(rows: readonly DraftProductItem[], products: KnownGoods['products']) {
    const { edited } = this
    const listed = enteredItems(bottlesById(rows), { products, edited, restored: this.#restored })
    const usual = new Map(listed.map(({ productId, unitPrice }) => [productId, unitPrice]))
    // Of two lines of the same goods, each keeps its own.
    const alone = [...Map.groupBy(rows, ({ productId }) => productId)].filter(([, same]) => same.length === 1)
    const corrected = alone.filter(([id, [row]]) => usual.get(id) !== row!.unitPrice)
    this.prices = new Map(corrected.map(([id, [row]]) => [id, row!.unitPrice]))
    const none = [...this.quantities.keys()].map((id) => [id, 0] as const)
    this.type(new Map([...none, ...[...bottlesById(rows)].filter(([id]) => id)]))
    // An expense of the person's other phone stands nowhere here, and would still ask for a remark.
    this.expenseAmount = 0
    this.#lines = rows
    this.sell(rows.filter(({ quantity }) => quantity > 0))
  }

  /** Of the next sale nothing may be from this one. */
  clear() {
    // Prices that were corrected go, too.
    this.confirmRows([], [])
    this.typed.clear()
    this.dropAddedImages()
    this.notes = ''
    this.expenses = {}
    this.pay(this.edited ? paidWith(this.edited) : NOTHING_PAID)
  }

  /** What these numbers come to. */
  itemsFor(quantities: ReadonlyMap<string, number>, products: KnownGoods['products']): readonly DraftProductItem[] {
    const known = { products, edited: this.#sheet, restored: this.#restored, prices: this.prices }
    return enteredItems(quantities, known)
  }

  /** Goods that were confirmed away come back with their old lines; those that nobody knows can't. */
  get #sheet(): KnownGoods['edited'] {
    const { edited } = this
    if (!edited || !this.#lines) return edited
    const confirmed = new Set(['', ...this.#lines.map(({ productId }) => productId)])
    return { items: [...this.#lines, ...edited.items.filter(({ productId }) => !confirmed.has(productId))] }
  }

  /** What stands in the way of sending it. */
  validateEntry(): string | undefined {
    const words = this.app.get(Bhasha)
    const t = words.of(olderSaleTexts)
    if (!this.shopId) return words.of(olderTexts).chooseShop
    if (this.items.length === 0) return t.addProduct
    if (this.expenseAmount > 0 && !this.notes.trim()) return t.remarkForExpense
    if (paidOf(this.paid) <= 0 && this.itemsTotal > 0) return t.enterPayment
    if (!this.isNew && !this.edited?.id) return t.cannotUpdate
    return this.edited && !canRead(this.edited) ? t.saleDidNotOpen : undefined
  }

  buildRecordRequest(): DailySalesRecordRequest {
    const { edited, paid } = this
    return {
      day: this.recordDate,
      shopId: this.shopId,
      items: this.items,
      paid,
      expenses: this.spent,
      totalExpense: edited?.totalExpense || undefined,
      notes: this.notes,
      latitude: edited?.latitude,
      longitude: edited?.longitude,
      locationAccuracy: edited?.locationAccuracy,
      imageUrls: this.imageUrls,
    }
  }

  /** Once, whatever becomes of the answer. With the success its draft goes. */
  submit(): Promise<'saved' | 'refused' | 'unknown' | undefined> {
    const { entry, edited } = this
    return entry ? entry.save() : correctSale(this.app, this.saving, edited!, saleBody(this.buildRecordRequest()))
  }

  /** What is typed, as it shall be there after a restart. */
  async keepDraft(quantities: ReadonlyMap<string, number>, products: KnownGoods['products']): Promise<void> {
    const { state, isCurrent } = this.saving
    if (this.edited || state === 'saving' || state === 'saved' || !isCurrent || this.entry?.isSentElsewhere) return
    this.type(quantities)
    const draft = this.#draft(this.itemsFor(quantities, products))
    if (draft) await this.#keep(draft)
  }

  /** undefined: there is none, or nothing that anybody would miss. */
  async restoreDraft(): Promise<DailySalesDraft | undefined> {
    const { recordDate, edited, entry } = this
    if (!entry) return undefined
    const draft = await (edited ? this.#drafts.replacementOf(edited.id) : this.#drafts.get(this.shopId, recordDate))
    const aside = draft || edited ? undefined : await this.#drafts.aside(this.shopId)
    if (recordDate !== this.recordDate || !this.saving.isCurrent) return undefined
    this.offer(aside?.day === recordDate ? aside : undefined)
    if (!draft || !isWorthRestoring(draft)) return undefined
    this.#goOn(draft)
    return draft
  }

  async clearDraft(): Promise<void> {
    if (!this.edited) await this.#drafts.remove(this.shopId, this.recordDate)
  }

  get hasAside(): boolean {
    return this.aside !== undefined
  }

  /** "Write it after all": it is back in the fields, and he isn't asked about the same sheets again. */
  async takeAside(): Promise<void> {
    const { aside } = this
    if (!aside?.id || this.saving.locked) return
    await this.app.get(AlreadyWritten).tellApart(aside.id, aside.there ?? [])
    this.offer(undefined)
    const { sent } = aside
    this.#goOn({ ...aside, there: undefined, sent: sent && { ...sent, isInDoubt: false } })
    this.#onBack()
    const draft = this.#draft(aside.items)
    if (draft) await this.#keep(draft)
    await this.#drafts.dropAside(this.shopId)
  }

  private offer(aside: DailySalesDraft | undefined) {
    this.aside = aside
  }

  private sell(items: readonly DraftProductItem[]) {
    this.items = items
    this.paid = paidAfterCorrection(this.itemsTotal, this.said)
  }

  private setSheet(sheet: DailySalesRecord) {
    this.sheet = sheet
  }

  private type(quantities: ReadonlyMap<string, number>) {
    for (const [id, bottles] of this.quantities)
      if (!quantities.has(id)) this.typed.delete(id)
      else if (quantities.get(id) !== bottles) this.typed.set(id, `${quantities.get(id)}`)
    for (const [id, bottles] of quantities) if (!isNumber(this.typed.get(id))) this.typed.set(id, `${bottles}`)
  }

  #newEntry(edited: DailySalesRecord | undefined) {
    return new Entry<JsonObject>(this.app, {
      ...saleBooking(this.app, { rejectedAt: edited?.rejectedAt, found: (sheet) => this.setSheet(sheet) }),
      form: 'sale',
      typed: {
        read: this.#read,
        bringBack: (typed, _photos, isInDoubt) => {
          const { recordDate } = this
          // Whoever throws away what is in doubt stays on its day: on the usual one may lie what he has typed there.
          if (!isInDoubt && this.saving.state === 'unknown') queueMicrotask(() => this.setDay(recordDate))
          this.#show(readFields(typed))
          this.#onBack()
        },
      },
      waits: false,
      // What was sold is counted the next morning.
      day: { daysBack: 1, kept: edited?.recordDate },
      request: () => saleBody(this.buildRecordRequest()),
      takeOut: (same) => this.#takeOut(same),
      place: this.#place,
    })
  }

  get #place(): EntryPlace<JsonObject, readonly string[]> {
    const { shopId, edited } = this
    const drafts = this.#drafts
    return {
      // Two windows that looked at the day's sheets together would both find none of this sale, and both send it.
      key: ['sale', this.#userId, edited?.id ?? shopId].join('|'),
      idThere: async () => {
        const day = this.#lyingOn ?? this.recordDate
        const id = edited ? (await drafts.replacementOf(edited.id))?.id : await drafts.idAt(shopId, day)
        return id === undefined ? undefined : keptEntryId(id)
      },
      write: async (sent, id) => {
        this.#sent = sent && sent.tries.length > 0 ? sent : undefined
        const draft = sent && this.#draft()
        if (!draft) return this.#forget(id)
        await (edited ? drafts.noteReplacement(edited.id, draft) : this.#keep(draft))
      },
      putAside: async (there) => {
        const draft = this.#draft()
        if (draft && !edited) await drafts.putAside({ ...draft, there })
        await this.#forget(this.entry!.id)
      },
    }
  }

  async #keep(draft: DailySalesDraft) {
    const before = this.#lyingOn
    this.#lyingOn = draft.day
    await this.#drafts.save(draft)
    if (before && before !== draft.day) await this.#drafts.remove(this.shopId, before, this.entry?.id)
  }

  async #forget(id: EntryId) {
    const { edited, shopId } = this
    if (edited) return this.#drafts.dropReplacement(edited.id)
    await this.#drafts.remove(shopId, this.#lyingOn ?? this.recordDate, id)
    this.#lyingOn = undefined
  }

  /** The sheets that are there have a part of it. */
  #takeOut(same: readonly WrittenEntry[]) {
    const left = goodsLeft(this.items, same)
    this.type(new Map([...this.quantities].map(([id, bottles]) => [id, left.get(id) ?? bottles])))
  }

  #goOn(draft: DailySalesDraft) {
    const { id, sent, day } = draft
    this.#lyingOn = day
    this.#restored = draft.items
    this.#lines = draft.items
    this.#sent = sent
    runInAction(() => {
      this.#show(draft)
      this.sell(draft.items)
      if (sent) this.entry!.goOn(sent)
      else if (id) this.entry!.goOn({ id: keptEntryId(id), isInDoubt: false, tries: [] })
      if (this.recordDate !== day) this.#day.choose(day)
    })
  }

  #show({ quantities, prices = {}, said, notes, expenseAmount, expenses, photoPaths, imageUrls }: TypedSale) {
    const none = this.edited ? [...this.typed.keys()].map((id) => [id, '0'] as const) : []
    this.typed.replace([...none, ...Object.entries(quantities).map(([id, bottles]) => [id, `${bottles}`] as const)])
    this.prices = new Map(Object.entries(prices))
    this.pay(said ?? NOTHING_PAID)
    this.notes = notes
    this.expenseAmount = expenseAmount
    this.expenses = expenses
    this.photoPaths = photoPaths
    this.imageUrls = imageUrls
  }

  get #fields(): Omit<TypedSale, 'items'> {
    const { prices, said, notes, expenseAmount, expenses, photoPaths, imageUrls } = this
    const quantities = Object.fromEntries(this.quantities)
    return {
      ...{ quantities, prices: Object.fromEntries(prices), said, notes },
      ...{ expenseAmount, expenses, photoPaths, imageUrls },
    }
  }

  /** Of a sheet that is corrected, a 0 beside what it never had is no work. */
  #read = (): JsonObject => {
    const isEntered = ([id, text]: readonly [string, string]) =>
      this.edited ? (text.trim() || '0') !== '0' || this.#soldBefore.has(id) : text.trim() !== ''
    const entered = [...this.typed].filter(isEntered)
    const productQuantities = Object.fromEntries(
      entered.map(([id, text]) => [id, isNumber(text) ? Number(text) : text]),
    )
    return { ...storedFields(this.#fields), productQuantities }
  }

  #draft(items = this.items): DailySalesDraft | undefined {
    if (!this.#userId) return undefined
    const { shopId, recordDate: day } = this
    const savedAt = this.app.get(ServerClock).now()
    const about = emptyDraft({ userId: this.#userId, shopId, day, savedAt })
    return { ...about, ...this.#fields, items, id: this.entry?.id, sent: this.#sent }
  }
}

const isNumber = (text = '') => /^\s*\d+\s*$/.test(text)

const paidWith = (record: DailySalesRecord): SalePayment => ({
  cash: record.totalCash,
  card: record.totalCard,
  upi: record.totalUpi,
  credit: record.totalCredit,
})

function canRead(sheet: DailySalesRecord): boolean {
  try {
    return readSheetExpenses(sheet).length >= 0
  } catch {
    return false
  }
}
