import { observableRef, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { InApp } from '#core/InApp.ts'
import { JsonFields } from '#core/json/JsonFields.ts'
import { AppLogger } from '#core/logging/AppLogger.ts'
import { makeState } from '#core/makeState.ts'
import { keptEntryId } from '#core/pending/EntryId.ts'
import { type BookingDay, FormDay } from '#core/pending/FormDay.ts'
import { SentOnce } from '#core/pending/SentOnce.ts'
import { SENT_ELSEWHERE, SureSave } from '#core/pending/SureSave.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import type { IsoDay } from '#core/time/businessDay.ts'
import { ExpenseHeaderProvider } from '#data/money/expenses/headings/ExpenseHeaderProvider.ts'
import { bottlesById, enteredItems, type KnownGoods } from '#data/sales/sale-entry/enteredItems.ts'
import {
  type DailySalesDraft,
  type DraftProductItem,
  emptyDraft,
  isWorthRestoring,
} from '#data/sales/sale-entry/SaleDraft.ts'
import { SaleDrafts } from '#data/sales/sale-entry/SaleDrafts.ts'
import {
  type DailySalesRecordRequest,
  type ExpenseEntry,
  paidAfterCorrection,
  readSheetExpenses,
  totalOfItems,
} from '#data/sales/sale-entry/SaleRequest.ts'
import { olderSaleTexts } from '#data/sales/sale-entry/texts/index.ts'
import { resumeDailySale, writeDailySale } from '#data/sales/sale-entry/writeDailySale.ts'
import type { DailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'
import { NOTHING_PAID, type SalePayment } from '#data/sales/sales/SalePayment.ts'
import { paidOf } from '#data/sales/smart-sale/saleMoney.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import type { SentSale } from './SaleRequest.ts'

const MINUTE_MS = 60_000

interface SaleToEnter {
  readonly shopId: string
  /** Yesterday unless given. */
  readonly day?: IsoDay | undefined
  /** The sheet to correct. */
  readonly edited?: DailySalesRecord | undefined
}

/**
 * One shop's day that is being entered. Another shop or sheet is another object, so nothing is ever reset. A correction
 * has no draft: it neither reads nor deletes that of the day's new sale. Only a new sheet that is on its way in place of
 * a rejected one is found again.
 */
export class DailySalesProvider extends InApp {
  readonly shopId: string
  readonly edited: DailySalesRecord | undefined
  readonly saving: SureSave
  notes = ''
  /** What comes to the total of all items. */
  paid = NOTHING_PAID
  expenseAmount = 0
  /** By heading, in rupees. */
  expenses: Readonly<Record<string, number>> = {}
  items: readonly DraftProductItem[] = []
  imageUrls: readonly string[] = []
  /** Photos that the server doesn't have yet: files of this phone. */
  photoPaths: readonly string[] = []
  /** The new sheet, once it is there. */
  sheet: DailySalesRecord | undefined = undefined
  readonly #drafts = this.app.get(SaleDrafts)
  readonly #userId: string | undefined
  readonly #day: FormDay
  readonly #openedAt: Date
  /** What comes from a draft was begun before: another phone may have sent it since. */
  #begunAt: Date
  /** On its way, or nobody knows: as long as it is, every draft of this sale says so. */
  #sent: SentSale | undefined
  /** For another day it is another entry. */
  readonly #once: SentOnce
  #restored: readonly DraftProductItem[] = []
  #prices: ReadonlyMap<string, number> | undefined
  /** Those of the sheet that is corrected, as they were confirmed last: another try begins with them. */
  #lines: readonly DraftProductItem[] | undefined
  /** As somebody has said it last, or as the sheet has it: cash takes what changes since. */
  said = NOTHING_PAID
  /** By product id, a typed 0 included. */
  #typed: Readonly<Record<string, number>> = {}

  constructor(app: App, { shopId, day, edited }: SaleToEnter) {
    super(app)
    this.#userId = app.session.getUserId()
    this.#openedAt = app.get(ServerClock).now()
    this.#begunAt = this.#openedAt
    this.shopId = shopId
    this.edited = edited
    // Two windows that looked at the day's sheets together would both find none of this sale, and both send it.
    this.#once = new SentOnce(app, `sale|${this.#userId}|${shopId}`)
    this.saving = new SureSave(app, undefined, this.#once)
    // What was sold is counted the next morning.
    this.#day = new FormDay(app, { daysBack: 1, kept: edited?.recordDate ?? day }).begin()
    if (edited) {
      this.notes = edited.notes
      this.dropAddedImages()
      this.pay(paidWith(edited))
    }
    makeState(this, {
      shopId: false,
      edited: false,
      saving: false,
      expenses: observableRef,
      items: observableRef,
      imageUrls: observableRef,
      photoPaths: observableRef,
      sheet: observableRef,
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

  /** Where they aren't the shop's. */
  get correctedPrices(): Readonly<Record<string, number>> {
    return Object.fromEntries(this.#prices ?? [])
  }

  /** It makes a new sheet. A rejected one is never changed. */
  get isNew(): boolean {
    return !this.edited || this.edited.status === 'rejected'
  }

  setDay(day: IsoDay) {
    this.#day.choose(day)
    this.#once.beginAnew()
    this.#begunAt = this.#openedAt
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
    this.#typed = Object.fromEntries(quantities)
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
    this.#prices = new Map(corrected.map(([id, [row]]) => [id, row!.unitPrice]))
    const none = Object.keys(this.#typed).map((id) => [id, 0] as const)
    this.#typed = Object.fromEntries([...none, ...bottlesById(rows)])
    // An expense of the person's other phone stands nowhere here, and would still ask for a remark.
    this.expenseAmount = 0
    this.#lines = rows
    this.sell(rows.filter(({ quantity }) => quantity > 0))
  }

  /** Of the next sale nothing may be from this one. */
  clear() {
    // Prices that were corrected go, too.
    this.confirmRows([], [])
    this.dropAddedImages()
    this.notes = ''
    this.expenses = {}
    this.pay(this.edited ? paidWith(this.edited) : NOTHING_PAID)
  }

  /** What these numbers come to. */
  itemsFor(quantities: ReadonlyMap<string, number>, products: KnownGoods['products']): readonly DraftProductItem[] {
    const known = { products, edited: this.#sheet, restored: this.#restored, prices: this.#prices }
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
  async submit() {
    const { edited, isNew } = this
    const end = await writeDailySale(this.app, this.saving, {
      sale: this.buildRecordRequest(),
      found: this.setSheet,
      // Where another window has surely sent it, it is found however old this one is.
      openedAt: this.#once.isSentElsewhere ? new Date(0) : this.#begunAt,
      edited: isNew ? undefined : edited,
      rejectedAt: isNew ? edited?.rejectedAt : undefined,
      note: isNew ? (sent) => this.#note(sent) : undefined,
    })
    if (end === 'saved' && isNew) {
      const failed = (error: unknown) => AppLogger.error('The draft of a sent sale stays on the phone', error)
      const forget = () => this.#drafts.remove(this.shopId, this.recordDate, this.saving.id)
      await (edited ? this.#note(undefined) : forget()).catch(failed)
    }
    return end
  }

  /** What is typed, as it shall be there after a restart. */
  async keepDraft(quantities: ReadonlyMap<string, number>, products: KnownGoods['products']): Promise<void> {
    if (this.edited || this.saving.state === 'saved' || !this.saving.isCurrent || this.#once.isSentElsewhere) return
    const draft = this.#draft()
    if (draft) {
      const items = this.itemsFor(quantities, products)
      await this.#drafts.save({ ...draft, quantities: Object.fromEntries(quantities), items })
    }
  }

  /** undefined: there is none, or nothing that anybody would miss. */
  async restoreDraft(): Promise<DailySalesDraft | undefined> {
    const { recordDate, edited } = this
    if (!this.isNew) return undefined
    const draft = await (edited ? this.#drafts.replacementOf(edited.id) : this.#drafts.get(this.shopId, recordDate))
    if (!draft || recordDate !== this.recordDate || !this.saving.isCurrent) return undefined
    if (!isWorthRestoring(draft)) return undefined
    const { sent, id, savedAt, begunAt = savedAt } = draft
    // Older versions dated it by the phone's clock. Where that was fast, nobody knows since when it is there.
    const isAhead = savedAt.getTime() > this.app.get(ServerClock).now().getTime() + MINUTE_MS
    if (isAhead || begunAt < this.#begunAt) this.#begunAt = isAhead ? new Date(0) : begunAt
    if (id) this.#once.bringBack({ id: keptEntryId(id), isSent: sent !== undefined })
    this.#restored = draft.items
    this.#lines = draft.items
    this.#prices = new Map(Object.entries(draft.prices ?? {}))
    this.#typed = draft.quantities
    this.#sent = sent
    if (sent) resumeDailySale(this.app, this.saving, sent, this.setSheet)
    runInAction(() => {
      this.#day.choose(draft.day)
      this.pay(draft.said ?? NOTHING_PAID)
      this.dropAddedImages()
      this.addImages(draft.imageUrls)
      this.photoPaths = draft.photoPaths
      if (sent) this.confirmedAs(new JsonFields(sent.body))
      this.notes = draft.notes
      this.expenseAmount = draft.expenseAmount
      this.expenses = draft.expenses
      this.items = draft.items
    })
    return draft
  }

  clearDraft(day = this.recordDate): Promise<void> {
    return this.edited ? Promise.resolve() : this.#drafts.remove(this.shopId, day)
  }

  /** If the server turns out to have refused it, the next tap sends it again: without these it would be unpaid. */
  private confirmedAs(body: JsonFields) {
    const paid = (by: string) => body.anyNumber(`total_${by}_amount`) ?? 0
    this.pay({ cash: paid('cash'), card: paid('card'), upi: paid('upi'), credit: paid('credit') })
    this.imageUrls = body.texts('image_urls')
  }

  private sell(items: readonly DraftProductItem[]) {
    this.items = items
    this.paid = paidAfterCorrection(this.itemsTotal, this.said)
  }

  private setSheet(sheet: DailySalesRecord) {
    this.sheet = sheet
  }

  async #note(sent: SentSale | undefined): Promise<void> {
    this.#sent = sent
    if (sent) this.#once.sending()
    const about = this.#draft()
    if (!about || this.#once.isSentElsewhere) return
    const draft = { ...about, quantities: this.#typed, items: this.items }
    await (this.edited ? this.#drafts.noteReplacement(this.edited.id, draft) : this.#drafts.save(draft))
  }

  #draft(): DailySalesDraft | undefined {
    if (!this.#userId) return undefined
    const { shopId, recordDate: day, notes, expenseAmount, expenses, photoPaths, imageUrls } = this
    const savedAt = this.app.get(ServerClock).now()
    const sent = this.#sent
    const about = emptyDraft({ userId: this.#userId, shopId, day, savedAt })
    const prices = this.#prices && Object.fromEntries(this.#prices)
    const said = this.said
    // Who was told of the other one, and comes back with this, means another sale.
    const begunAt = this.saving.refusal?.code === SENT_ELSEWHERE ? savedAt : this.#begunAt
    return {
      ...about,
      id: this.#once.id,
      notes,
      expenseAmount,
      expenses,
      photoPaths,
      imageUrls,
      sent,
      prices,
      said,
      begunAt,
    }
  }
}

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
