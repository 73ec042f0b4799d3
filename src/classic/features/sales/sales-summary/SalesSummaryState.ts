import { observable, observableRef, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { Refusal } from '#core/async/Action.ts'
import { DelayedSave } from '#core/drafts/DelayedSave.ts'
import { Work } from '#core/drafts/Work.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import { sumRupees } from '#core/money/rupees.ts'
import type { WrittenEntry } from '#core/pending/AlreadyWritten.ts'
import type { Entry } from '#core/pending/Entry.ts'
import { SENT_ELSEWHERE } from '#core/pending/SureSave.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import type { ApiResponse } from '#core/server/ApiResponse.ts'
import {
  amountOf,
  asProduct,
  hasSaleOrLeakage,
  isOversold,
  type SalesSummaryItem,
  type SkippedItem,
  summaryItem,
  toApplyMap,
  wholeBottles,
  withCounts,
  withRate,
} from '#data/sales/sale-entry/SalesSummaryItem.ts'
import { saveOrder } from '#data/sales/sale-entry/saveOrder.ts'
import { bottlesLeft } from '#data/sales/sales/writtenSales.ts'
import { NOT_SAVED } from '#data/sales/smart-sale/bookingCalls.ts'
import { checkedSale, type SummaryRows } from '#data/sales/smart-sale/checkedSale.ts'
import type { AlternativeMatch } from '#data/sales/smart-sale/readExtractedRow.ts'
import type { ReadSaleRequest } from '#data/sales/smart-sale/readSaleBooking.ts'
import { rejectedRows } from '#data/sales/smart-sale/rejectedRows.ts'
import { isOpenIssue, type SmartSaleIssue } from '#data/sales/smart-sale/SmartSaleResult.ts'
import { shownName } from '#data/sales/smart-sale/shownName.ts'
import { readSaleTexts } from '#data/sales/smart-sale/texts/index.ts'
import { warningKey } from '#data/sales/smart-sale/warnings.ts'
import { bottlesOf } from '#data/stock/products/bottlesOf.ts'
import { formTexts } from '#kit/forms/texts/index.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { failureText } from '#l10n/failures/failureText.ts'
import type { Summary } from './makeSummary.ts'
import { salesSummaryTexts } from './texts/index.ts'

const PAUSE_MS = 500

export interface RowEdit {
  readonly quantity: number
  readonly leakage: number
  /** undefined: as it was. */
  readonly rate: number | undefined
}

type Stat = 'opening' | 'sold' | 'closing'

/** The rows of one sale before they are booked, or when they are looked at again. */
export class SalesSummaryState extends InApp {
  items: readonly SalesSummaryItem[]
  remark = ''
  /** Of these rows it is open what the server has read. */
  readonly opened = observable.set<string>()
  /** What the server says of the rows that it didn't take. */
  readonly refused = observable.map<string, string>()
  /** Another reading of this day turned out to be booked: this one may be the same sale. */
  hasEarlierSale = false
  /** While nobody knew whether it has arrived. */
  isThrownAway = false
  /** The reading that the rows are from: what another one has in doubt comes first. */
  jobId = ''
  /** Of what was read: the page itself books it. */
  readonly entry: Entry<ReadSaleRequest> | undefined
  readonly summary: Summary
  readonly work: Work
  readonly #order: DelayedSave
  /** What this very reading has. */
  readonly #ownRows: SummaryRows
  #isReviewed = false

  constructor(app: App, summary: Summary) {
    super(app)
    this.summary = summary
    this.items = summary.items
    this.remark = summary.notes ?? ''
    const { read } = summary
    this.jobId = read?.sale.jobId ?? ''
    this.#ownRows = { items: this.items, notes: this.remark, jobId: this.jobId }
    this.#order = new DelayedSave(PAUSE_MS, () => saveOrder(app.get(ApiClient), this.items), app.platform.clock)
    this.entry =
      read &&
      checkedSale(app, read.sale, {
        read: () => ({ items: this.items, notes: this.remark, jobId: this.jobId }),
        bringBack: (rows) => this.bringBack(rows),
        takeOut: (same) => this.takeOut(same),
        dropped: (jobId) => this.drop(jobId),
      })
    this.work = this.entry?.work ?? new Work(() => (this.hasEdits ? { items: this.items, remark: this.remark } : {}))
    makeState(this, { items: observableRef, entry: false, work: false, summary: false, onItsShelf: false })
  }

  /** The answer ends it: an order that was just made is saved then. */
  start(): () => void {
    return this.#order.saveOnLeaving(this.app.platform.lifecycle)
  }

  private get t() {
    return this.app.get(Bhasha).of(salesSummaryTexts)
  }

  get isStored(): boolean {
    return !this.summary.read && !this.summary.confirm
  }

  /** What was sent stays as it is until somebody knows what has become of it. */
  get isLocked(): boolean {
    return this.entry?.saving.locked ?? false
  }
  get isSending(): boolean {
    return this.entry?.saving.state === 'saving'
  }
  get isUnknown(): boolean {
    return this.entry?.saving.state === 'unknown'
  }
  /** It comes first, as it may be the same page. */
  get isOfOtherReading(): boolean {
    return this.jobId !== (this.summary.read?.sale.jobId ?? '')
  }

  /** Everything that the page knows of the shop's goods, each once. */
  get known(): ReadonlyMap<string, SalesSummaryItem> {
    const { items, candidates } = this.summary
    return new Map([...candidates, ...items.toReversed()].map((row) => [row.productId, row]))
  }

  /** Corrections that stand nowhere else. */
  get hasEdits(): boolean {
    const { items, notes = '' } = this.summary
    if (this.entry) return !this.isLocked && this.entry.work.isBegun
    return !this.isStored && !this.isLocked && (this.items !== items || this.remark !== notes)
  }

  /** Something that is shown of a stored sale is in no book. Its order is. */
  get isUnsaved(): boolean {
    return this.isStored && new Set(this.items).symmetricDifference(new Set(this.summary.items)).size > 0
  }

  /** Rows that were read and have no product. */
  get unmatched(): readonly SkippedItem[] {
    return this.summary.read?.skipped.filter(({ productId }) => !productId) ?? []
  }
  /** Until as many were added by hand. */
  get missed(): number {
    const guessed = new Set(this.summary.read?.skipped.map(({ productId }) => productId))
    const added = this.items.filter(({ isAdded, productId }) => isAdded && !guessed.has(productId))
    return Math.max(0, this.unmatched.length - added.length)
  }
  /** May have been sold, though nobody has read it: as long as it isn't added. */
  get guessed(): readonly SkippedItem[] {
    const there = new Set(this.items.map(({ productId }) => productId))
    return this.summary.read?.skipped.filter(({ productId }) => productId && !there.has(productId)) ?? []
  }

  get addedCount(): number {
    return this.items.filter(({ isAdded }) => isAdded).length
  }
  get oversold(): readonly SalesSummaryItem[] {
    return this.items.map(this.onItsShelf).filter(isOversold)
  }

  /** The row with what the other rows of the same product leave it. Stored ones know their own stock. */
  onItsShelf = (row: SalesSummaryItem): SalesSummaryItem => {
    if (this.isStored) return row
    const others = this.items.filter(({ key, productId }) => key !== row.key && productId === row.productId)
    const gone = others.reduce((sum, { leakage }) => sum + leakage, bottlesOf(others))
    return { ...row, openingStock: row.openingStock - gone }
  }

  get quantity(): number {
    return bottlesOf(this.items)
  }
  /** In rupees. */
  get total(): number {
    return sumRupees(this.items.map(amountOf))
  }

  /** The one sheet that all rows are from. */
  get sharedRecordId(): string | undefined {
    const { items } = this.summary
    const id = items[0]?.recordId
    return id && items.every(({ recordId }) => recordId === id) ? id : undefined
  }

  /** Goods that may be added, the fullest shelf first. */
  get addable(): readonly SalesSummaryItem[] {
    const taken = new Set(this.items.map(({ productId }) => productId))
    const name = ({ brandName }: SalesSummaryItem) => brandName.toLowerCase()
    return [...this.known.values()]
      .filter(({ productId, openingStock }) => !taken.has(productId) && openingStock > 0)
      .sort((a, b) => b.openingStock - a.openingStock || name(a).localeCompare(name(b)))
  }

  /** Without a sale and without a leakage the row goes. */
  edit(key: string, { quantity, leakage, rate }: RowEdit) {
    if (quantity < 1 && leakage < 1) return this.remove(key)
    this.change(key, (row) => {
      const counted = withCounts(row, { quantity, leakage })
      return rate === undefined ? counted : withRate(counted, rate)
    })
  }

  /** The server's suggestion for a doubtful cell. The doubt stays open. */
  use(key: string, stat: Stat, value: number) {
    this.change(key, (row) =>
      stat === 'closing' ? { ...row, closingStock: value } : withCounts(row, { quantity: value }),
    )
    this.opened.add(key)
  }

  sellAll(key: string) {
    this.change(key, (row) => withCounts(row, { quantity: wholeBottles(this.onItsShelf(row)) }))
  }

  /** Books the row as another product; `found` is what is known of one that isn't on this page. */
  pick(key: string, match: Pick<AlternativeMatch, 'productId' | 'brandName' | 'price'>, found?: SalesSummaryItem) {
    const known = this.known.get(match.productId) ?? this.summary.goods?.get(match.productId) ?? found
    this.change(key, (row) => asProduct(row, match, known))
  }

  remove(key: string) {
    if (this.isLocked) return
    this.items = this.items.filter((row) => row.key !== key)
    this.refused.delete(key)
  }

  add(productId: string, quantity: number) {
    const row = this.known.get(productId)
    if (!row || this.isLocked) return
    const { brandName, rate, openingStock, displayName, displayEmphasisStart, displayEmphasisLength } = row
    const label = { brandName, displayName, displayEmphasisStart, displayEmphasisLength }
    const key = `+${productId}`
    this.items = [...this.items, summaryItem({ key, productId, ...label, rate, openingStock, quantity, isAdded: true })]
    this.refused.delete(key)
  }

  /** `to` is the place at which it stands afterwards. */
  move(from: number, to: number) {
    const row = this.items[from]
    if (!row || this.isLocked) return
    this.items = this.items.toSpliced(from, 1).toSpliced(to, 0, row)
    if (this.isStored) this.#order.soon()
  }

  toggle(key: string) {
    if (!this.opened.delete(key)) this.opened.add(key)
  }

  write(remark: string) {
    this.remark = remark
  }

  /**
   * true: the sale is booked, or its rows are confirmed. A `Refusal` says why not; undefined: the page says it, or the
   * user wants to look once more. `ask` is asked once for each visit.
   */
  async submit(ask: (issues: readonly SmartSaleIssue[]) => Promise<boolean>): Promise<true | Refusal | undefined> {
    if (!this.isLocked) {
      const [first] = this.oversold
      if (first) return new Refusal(this.#oversoldText(first))
      const { read, needsProducts } = this.summary
      const unknown = needsProducts && this.items.find(({ productId, quantity }) => !productId && quantity > 0)
      if (unknown) {
        const t = this.app.get(Bhasha).of(readSaleTexts)
        return new Refusal(`${shownName(t, unknown.brandName)}: ${t.pickBrand}`)
      }
      const issues = this.#isReviewed ? [] : (read?.validation?.issues.filter(isOpenIssue) ?? [])
      // Also those that were added since the last try.
      const all = read ? [...issues, ...this.#free] : []
      if (all.length > 0 && !(await ask(all))) return undefined
      this.#isReviewed = true
    }
    return this.entry ? this.#book(this.entry) : true
  }

  async #book(entry: Entry<ReadSaleRequest>): Promise<true | Refusal | undefined> {
    const { isOfOtherReading } = this
    const sent = this.items.filter(hasSaleOrLeakage)
    const end = await entry.save()
    const { refusal, there } = entry.saving
    // All of it is in the books, as he says: of a part he goes on with the rest.
    const isThere = end === 'saved' || there?.rest === 0
    // What isn't clear the page says by itself.
    if (!isThere && !refusal) return undefined
    // What has just failed to leave is sent by the next tap.
    if (isOfOtherReading && (isThere || refusal!.statusCode)) this.toOwnRows(isThere)
    if (isThere) return end === 'saved' && !isOfOtherReading ? true : undefined
    const rejected = isOfOtherReading
      ? []
      : rejectedRows(refusal!.body, JSON.stringify({ items: sent.map(toApplyMap) }))
    if (rejected.length === 0) return new Refusal(this.#whyNot(refusal!))
    runInAction(() => {
      for (const { position, warnings } of rejected) {
        const row = sent[position - 1]
        if (row) this.refused.set(row.key, warnings.map(warningKey).join(' · ') || this.t.rowRefused)
      }
    })
    return new Refusal(this.t.rowsRefused(rejected.length))
  }

  /** What would be sold for nothing. */
  get #free(): readonly SmartSaleIssue[] {
    const about = { severity: 'high', serial: 0, autoFixed: false, size: '' }
    const free = this.items.filter(({ quantity, rate }) => quantity > 0 && rate <= 0)
    return free.map(({ brandName }) => ({ ...about, message: this.t.hasNoPrice(brandName) }))
  }

  #whyNot(answer: ApiResponse): string {
    const { t } = this
    const bhasha = this.app.get(Bhasha)
    const own = { [SENT_ELSEWHERE]: bhasha.of(formTexts).sentElsewhere, [NOT_SAVED]: t.rowsNotSaved }[answer.code ?? '']
    return failureText(bhasha, answer, own ?? t.notSubmitted)
  }

  #oversoldText({ brandName, quantity, openingStock, leakage }: SalesSummaryItem): string {
    return this.t.oversold(this.oversold.length, brandName, quantity, openingStock - leakage)
  }

  /** What had to be settled first was of another reading. */
  private toOwnRows(isBooked: boolean) {
    this.bringBack(this.#ownRows)
    this.hasEarlierSale = isBooked
    this.entry!.beginAnew()
  }

  private bringBack({ items, notes, jobId }: SummaryRows) {
    this.items = items
    this.remark = notes
    this.jobId = jobId
  }

  private drop(jobId: string) {
    this.isThrownAway = jobId === this.summary.read!.sale.jobId
  }

  /** The sheets that are there have a part of it. */
  private takeOut(same: readonly WrittenEntry[]) {
    const left = bottlesLeft(this.items, same)
    this.items = this.items.map((row, at) => withCounts(row, { quantity: left[at]! })).filter(hasSaleOrLeakage)
  }

  private change(key: string, to: (row: SalesSummaryItem) => SalesSummaryItem) {
    if (this.isLocked) return
    this.items = this.items.map((row) => (row.key === key ? to(row) : row))
    this.refused.delete(key)
  }
}
