import { observable, observableRef, reaction, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { AnalyticsService } from '#core/analytics/AnalyticsService.ts'
import { InApp } from '#core/InApp.ts'
import { JsonFields, type JsonObject } from '#core/json/JsonFields.ts'
import { AppLogger } from '#core/logging/AppLogger.ts'
import { makeState } from '#core/makeState.ts'
import { formatExactRupees } from '#core/money/rupees.ts'
import type { WrittenEntry } from '#core/pending/AlreadyWritten.ts'
import { Entry } from '#core/pending/Entry.ts'
import { keptEntryId } from '#core/pending/EntryId.ts'
import { SENT_ELSEWHERE } from '#core/pending/SureSave.ts'
import { soonOrNever } from '#core/server/soonOrNever.ts'
import { ExpenseHeaderProvider } from '#data/money/expenses/headings/ExpenseHeaderProvider.ts'
import { headingName } from '#data/money/expenses/headings/headingName.ts'
import { headingTexts } from '#data/money/expenses/headings/texts/index.ts'
import { bottlesLeft } from '#data/sales/sales/writtenSales.ts'
import { aliasOfPick, labelToLearn } from '#data/sales/smart-sale/aliasOfPick.ts'
import { NOT_SAVED } from '#data/sales/smart-sale/bookingCalls.ts'
import { finalSale } from '#data/sales/smart-sale/finalSale.ts'
import { ReviewEdits } from '#data/sales/smart-sale/ReviewEdits.ts'
import type { AlternativeMatch, CellDoubt, SmartSaleExtractedItem } from '#data/sales/smart-sale/readExtractedRow.ts'
import { type ReadSaleRequest, readSaleBooking } from '#data/sales/smart-sale/readSaleBooking.ts'
import { rejectedRows } from '#data/sales/smart-sale/rejectedRows.ts'
import { isGuessed } from '#data/sales/smart-sale/rowRules.ts'
import type { SaleWork } from '#data/sales/smart-sale/SaleWork.ts'
import { type SaleReview, sentIn } from '#data/sales/smart-sale/SmartSaleDraft.ts'
import type { SmartSaleResult } from '#data/sales/smart-sale/SmartSaleResult.ts'
import { SmartSaleService } from '#data/sales/smart-sale/SmartSaleService.ts'
import { type SaleChecks, saleChecks } from '#data/sales/smart-sale/saleChecks.ts'
import {
  balanceOf,
  cashFor,
  expensesOf,
  isBalanced,
  paidOf,
  type SaleExpense,
  type SaleMoney,
} from '#data/sales/smart-sale/saleMoney.ts'
import { shownName } from '#data/sales/smart-sale/shownName.ts'
import { type ReviewedRows, rowOf, type SoldRow, soldRows, totalOf } from '#data/sales/smart-sale/soldRows.ts'
import { readSaleTexts } from '#data/sales/smart-sale/texts/index.ts'
import { BrandAliasService } from '#data/stock/brands/BrandAliasService.ts'
import { ProductService } from '#data/stock/products/ProductService.ts'
import { isOfSize } from '#data/stock/products/sizeRanges.ts'
import type { Stock } from '#data/stock/stock/Stock.ts'
import { formTexts } from '#kit/forms/texts/index.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { failureText } from '#l10n/failures/failureText.ts'
import type { LanguageTexts } from '#l10n/LanguageTexts.ts'
import { askDoubts, isAboutSold } from './DoubtQueue.ts'
import { conflictingLabels } from './rows/rowFigures.ts'
import { saleResultTexts } from './texts/index.ts'

export const ITEMS = 0
export const PAYMENT = 1
export const CONFIRM = 2

const NOTE_MS = 4000
const MINUTE_MS = 60_000

export interface WarnedRow {
  readonly name: string
  readonly warnings: readonly string[]
}

/** What is asked on the way to a booking. */
export interface SubmitQuestions {
  /** These rows have to be confirmed first. */
  readonly warn: (rows: readonly WarnedRow[]) => Promise<unknown>
  /** true: send it as it is. */
  readonly confirm: (checks: SaleChecks, rows: number) => Promise<boolean | undefined>
}

/** One read sale on its way through the three steps of its review. */
export class ResultState extends InApp {
  step: number
  /** Place of the row that he has gone back to put right. */
  toFix: number | undefined = undefined
  payment: SaleMoney
  /** Until it is added. */
  typedExpense = { name: '', amount: '' }
  edits: ReviewEdits
  readonly entry: Entry<ReadSaleRequest>
  readonly result: SmartSaleResult
  /** What the shop calls its products, as far as it was said here. */
  readonly labels = new Map<string, string>()
  /** For a moment after a pick: how the next page will be read. */
  readonly aliasNotes = new Map<number, string>()
  private shelf: ReadonlyMap<string, number> | undefined = undefined
  private readonly answered = observable.set<CellDoubt>([], { deep: false })
  /** Names that several products share. */
  readonly conflicting: ReadonlySet<string>
  readonly #work: SaleWork
  /** The same for every try, also after a restart: the server books it once. */
  #key: string
  /** All that may still arrive, as it lies in the draft. */
  #sent: JsonObject | undefined
  /** What was sent last: by it the server's refusal names its rows. */
  #payload: string | undefined
  /** From the tap on, also while the stock list is on its way. */
  isSubmitting = false
  /** When the newest stock list was asked for. */
  #shelfAt = Number.NEGATIVE_INFINITY

  constructor(app: App, work: SaleWork, result: SmartSaleResult) {
    super(app)
    const { review } = work
    const snapshot = new JsonFields(review.snapshot ?? {})
    this.#work = work
    this.result = result
    this.conflicting = conflictingLabels(result.extractedItems)
    this.#key = snapshot.anyText('idempotency_key') || crypto.randomUUID()
    this.edits = new ReviewEdits(result.extractedItems, review.quantities, snapshot.json)
    const { cash, card, upi, credit, notes } = review
    this.payment = { cash, card, upi, credit, notes, expenses: review.expenses.flatMap(readExpense) }
    this.entry = this.#newEntry()
    const sent = sentIn(review, work)
    this.#sent = sent && JSON.parse(JSON.stringify(sent))
    // From the beginning the same in each window with these rows: only one of them sends them.
    const id = keptEntryId(snapshot.anyText('entry_id') || this.#key)
    this.entry.goOn(sent ?? { id, isInDoubt: false, tries: [] })
    this.step = this.isLocked ? CONFIRM : Math.min(CONFIRM, Math.max(ITEMS, review.step))
    makeState<this, 'shelf'>(this, {
      result: false,
      entry: false,
      conflicting: false,
      productIdOf: false,
      doubtsOf: false,
      rowOf: false,
      nameOf: false,
      labelOf: false,
      shelf: observableRef,
      payment: observableRef,
      edits: observableRef,
      typedExpense: observableRef,
    })
  }

  get texts(): LanguageTexts {
    return this.app.get(Bhasha).texts
  }

  private get t() {
    return this.texts.of(saleResultTexts)
  }

  /** From now on whatever changes is kept. The answer ends it. */
  start(): () => void {
    void this.findStock()
    return reaction(
      () => this.#kept,
      (kept) => {
        if (this.entry.isSentElsewhere) this.#work.letGo()
        else this.#work.change(kept)
      },
    )
  }

  /** What was sent stays as it is until somebody knows what has become of it. */
  get isLocked(): boolean {
    return this.entry.saving.locked
  }

  /** What is on the disk is what is on the screen. */
  get isKept(): boolean {
    return this.#work.isKept
  }

  /** The size that was chosen, else the one that was read; '' for all. */
  get size(): string {
    return this.#work.size ?? this.result.detectedSize ?? ''
  }

  get shop(): SaleWork['shop'] {
    return this.#work.shop
  }

  /** The photos, as long as the phone has them. */
  get pages(): SaleWork['pages'] {
    return this.#work.pages
  }

  get day(): SaleWork['day'] {
    return this.#work.day
  }

  /** "beer" or "non_beer", as the rows say; '' without any. */
  get category(): string {
    return this.result.extractedItems[0]?.category ?? ''
  }

  /** As which the rows in view are booked now. */
  get idsInSale(): ReadonlySet<string> {
    const read = this.shown.flatMap((at) => this.productIdOf(at) ?? [])
    return new Set([...read, ...this.edits.added.flatMap((item) => item.product_id || [])])
  }

  /** Something was read otherwise than it is now. */
  get hasChangedQuantity(): boolean {
    return this.result.extractedItems.some(({ quantity }, at) => this.edits.quantities.get(at) !== quantity)
  }

  /** Places of the rows that the user sees. */
  get shown(): readonly number[] {
    return this.result.extractedItems.flatMap(({ size }, at) => (isOfSize(size ?? '', this.size) ? [at] : []))
  }

  /** As which product the row is booked. */
  productIdOf = (at: number) => this.edits.products.get(at)?.productId ?? this.result.extractedItems[at]!.productId

  nameOf = ({ brandName }: Pick<SmartSaleExtractedItem, 'brandName'>) =>
    shownName(this.texts.of(readSaleTexts), brandName)

  labelOf = (at: number): string =>
    this.labels.get(this.productIdOf(at) ?? '') ??
    (this.edits.products.get(at)?.brandName.trim() || this.nameOf(this.result.extractedItems[at]!))

  rename(productId: string, label: string) {
    this.labels.set(productId, label)
  }

  /** Books a row as another product that the server has named. true when the page has its own word for it, to be learned. */
  pickAlternative(at: number, { productId, brandName, price }: AlternativeMatch): boolean {
    this.edits.pick(at, { productId, brandName, price })
    const label = labelToLearn(this.result.extractedItems[at]!, brandName)
    if (!label) return false
    this.aliasNotes.set(at, this.t.savingAlias(label, brandName))
    this.app.platform.clock.after(NOTE_MS, () => this.dropAliasNote(at))
    this.app.get(AnalyticsService).trackEvent('alias_learned_inline', { source: 'smart_sale_alt_pick' })
    return true
  }

  /**
   * A large shop's list takes a minute on a slow line: one of just now will do unless it bars the sale, and nobody waits
   * long for a newer one.
   */
  private async findStock(): Promise<void> {
    const now = this.app.platform.clock.now().getTime()
    const isNew = this.shelf && now - this.#shelfAt < MINUTE_MS
    if (this.isLocked || (isNew && saleChecks(this.reviewed, this.sold).exceeding.length === 0)) return
    const list = this.app.get(ProductService).getStock(this.shop.id)
    await soonOrNever(
      this.app.platform.clock,
      list.then((answer) => {
        if (answer.data) this.takeShelf(answer.data, now)
        return answer
      }),
    )
  }

  private takeShelf(stock: readonly Stock[], at: number) {
    if (at < this.#shelfAt) return
    this.shelf = new Map(stock.map(({ productId, quantity }) => [productId, quantity]))
    this.#shelfAt = at
  }

  private dropAliasNote(at: number) {
    this.aliasNotes.delete(at)
  }

  /** The next page that says the same is read as this product. Answers whether that is kept. */
  learn(at: number, productId: string): Promise<boolean> {
    return this.app.get(BrandAliasService).learn(aliasOfPick(this.result.extractedItems[at]!, productId, this.shop.id))
  }

  /** The row with the price and the stock of the product as which it is booked. */
  rowOf = (at: number) => rowOf(this.reviewed, at)

  get reviewed(): ReviewedRows {
    return { rows: this.result.extractedItems, edits: this.edits, size: this.size, shelf: this.shelf }
  }

  get sold(): readonly SoldRow[] {
    return soldRows(this.reviewed)
  }

  /** In rupees, as all that follow. */
  get total(): number {
    return totalOf(this.sold)
  }
  get expenses(): number {
    return expensesOf(this.payment)
  }
  get paid(): number {
    return paidOf(this.payment)
  }
  get balance(): number {
    return balanceOf(this.total, this.payment)
  }
  get isBalanced(): boolean {
    return isBalanced(this.total, this.payment)
  }

  pay(change: Partial<SaleMoney>) {
    this.payment = { ...this.payment, ...change }
  }

  fillCash() {
    const cash = cashFor(this.total, this.payment)
    // Of another way of payment nobody knows how much it was.
    if (!Number.isNaN(cash)) this.pay({ cash })
  }

  typeExpense(part: Partial<ResultState['typedExpense']>) {
    this.typedExpense = { ...this.typedExpense, ...part }
  }

  /** Answers what is wrong with it. */
  addExpense(): string | undefined {
    const { name, amount } = this.typedExpense
    const names = this.texts.of(headingTexts)
    const heading = this.app.get(ExpenseHeaderProvider).headers.find((one) => headingName(names, one) === name.trim())
    const [header, rupees] = [heading?.name ?? name.trim(), amount.trim()]
    if (!header || !rupees) return this.t.expenseNeeded
    const value = Number(rupees)
    if (!(value > 0 && Number.isFinite(value))) return this.t.wrongAmount
    const expense = { header_id: header.toLowerCase().replaceAll(' ', '_'), header_name: header, amount: value }
    this.pay({ expenses: [...this.payment.expenses, expense] })
    this.typedExpense = { name: '', amount: '' }
    return undefined
  }

  removeExpense(at: number) {
    this.pay({ expenses: this.payment.expenses.filter((_expense, place) => place !== at) })
  }

  back() {
    if (this.step > ITEMS) this.step -= 1
  }

  /** To the next step. Answers what is in the way. */
  next(): string | undefined {
    this.toFix = undefined
    if (this.step === PAYMENT) {
      // An expense that is typed and not added was surely meant; without a name, nothing was spent.
      const { name, amount } = this.typedExpense
      const isNothing = !name.trim() && Number(amount) === 0
      const wrong = !isNothing && amount.trim() && this.addExpense()
      if (wrong) return wrong
      if (!this.isBalanced) return this.#unbalanced
    }
    if (this.step < CONFIRM) this.step += 1
    return undefined
  }

  /** Cells of which the server isn't sure, as long as nobody has said what is right. */
  doubtsOf = (at: number): readonly CellDoubt[] => {
    const { cellDoubts, quantity } = this.result.extractedItems[at]!
    const hasOtherQuantity = this.edits.quantities.get(at) !== quantity
    return cellDoubts.filter(
      (doubt) => !doubt.autoFixed && !this.answered.has(doubt) && !(hasOtherQuantity && isAboutSold(doubt)),
    )
  }

  /** A quick check of the first of them. */
  async askDoubts(ask: Parameters<typeof askDoubts>[1]): Promise<void> {
    if (this.isLocked) return
    const service = this.app.get(SmartSaleService)
    const { shown, doubtsOf, result } = this
    const doubts = shown.flatMap((at) => doubtsOf(at).map((doubt) => ({ at, row: result.extractedItems[at]!, doubt })))
    await askDoubts(doubts, ask, ({ at, doubt }, value, acceptedSuggested) => {
      this.settle(doubt)
      if (isAboutSold(doubt)) this.count(at, value)
      // Nobody waits for it: the server only learns from it.
      void service.resolveSmartSaleDoubt({
        shopId: this.#work.shop.id,
        field: doubt.field,
        rule: doubt.rule,
        acceptedSuggested,
        aiValue: doubt.aiValue,
        userValue: value,
        clientRowId: this.edits.rowIds.get(at),
      })
    })
  }

  /** Whoever says how many bottles a guessed row is has said that they were sold. */
  count(at: number, quantity: number) {
    this.edits.setQuantity(at, quantity)
    if (quantity > 0 && isGuessed(this.result.extractedItems[at]!)) this.edits.rescue(at)
  }

  private settle(doubt: CellDoubt) {
    this.answered.add(doubt)
  }

  /** Books the sale; `entry` tells how it has ended. Answers what is to be said about it. */
  async submit(questions: SubmitQuestions): Promise<string | undefined> {
    if (this.isSubmitting) return undefined
    this.isSubmitting = true
    try {
      if (!this.isLocked) {
        await this.findStock()
        const trouble = this.findTrouble()
        if (trouble) return trouble
        if (!(await this.#isWanted(questions))) return undefined
      }
      return await this.#send(questions.warn)
    } catch (error) {
      AppLogger.error('A read sale could not be submitted', error)
      return this.t.submitError(`${error}`)
    } finally {
      runInAction(() => {
        this.isSubmitting = false
      })
    }
  }

  /** Rows and prices may have changed since the payment was right. */
  private findTrouble(): string | undefined {
    if (this.sold.length === 0) return this.t.noSoldItems
    if (this.isBalanced) return undefined
    this.step = PAYMENT
    return this.#unbalanced
  }

  get #unbalanced(): string {
    return Number.isNaN(this.balance) ? this.t.wrongAmount : this.t.unbalanced(formatExactRupees(this.balance))
  }

  async #isWanted({ warn, confirm }: SubmitQuestions): Promise<boolean> {
    const checks = saleChecks(this.reviewed, this.sold)
    const { warned, duplicates, unsold, unconfirmed, ...findings } = checks
    if (warned.length > 0) {
      await warn(warned.map(({ row, warnings }) => ({ name: row.brandName, warnings })))
      return false
    }
    const found = Object.values(findings).some((rows) => rows.length > 0) || duplicates + unsold + unconfirmed > 0
    const answer = !found || (await confirm(checks, this.sold.length))
    // Prices, warnings and guesses are put right where he stands; bottles and products only where the rows are read.
    const { exceeding, negative, withoutProduct } = findings
    const wrong = [...exceeding.map(({ row }) => row), ...negative, ...withoutProduct].find(
      ({ at }) => at !== undefined,
    )
    if (answer === false && wrong) this.goBackTo(wrong)
    return answer === true
  }

  private goBackTo({ at }: SoldRow) {
    this.toFix = at
    this.step = ITEMS
  }

  async #send(warn: SubmitQuestions['warn']): Promise<string | undefined> {
    const { saving } = this.entry
    const end = await this.entry.save()
    const { refusal } = saving
    // What isn't clear the page says by itself.
    if (end !== 'refused' || !refusal) return undefined
    if (refusal.code === SENT_ELSEWHERE) {
      this.#work.letGo()
      return this.texts.of(formTexts).sentElsewhere
    }
    // The server would answer for the older sheet again.
    if (refusal.code === NOT_SAVED) this.#key = crypto.randomUUID()
    const rejected = this.#payload === undefined ? [] : rejectedRows(refusal.body, this.#payload)
    for (const { rowId, warnings } of rejected) this.edits.warnLate(rowId, warnings)
    if (rejected.length === 0) return failureText(this.app.get(Bhasha), refusal, this.t.notSubmitted)
    await warn(rejected)
    return undefined
  }

  #newEntry() {
    const { shop, day } = this.#work
    const { finalizeSmartSale: call } = this.app.get(SmartSaleService)
    return new Entry<ReadSaleRequest>(this.app, {
      ...readSaleBooking(this.app, { call, nameOf: () => this.#key }),
      form: 'read sale',
      typed: {
        read: () => ({ ...this.payment, edits: this.edits.toSnapshot() }),
        bringBack: (typed) => this.bringBack(typed),
      },
      waits: false,
      day: { kept: day },
      takeOut: (same) => this.takeOut(same),
      request: async () => {
        const { reviewed: review, payment, result } = this
        this.#payload = await finalSale({ review, payment, result, shop, day, key: this.#key })
        return { payload: this.#payload, day }
      },
      place: {
        key: ['read_sale', this.app.session.getUserId(), shop.id, day, this.#work.category].join('|'),
        write: async (sent) => {
          // As the disk gives it back: there its times are texts.
          this.#sent = sent && sent.tries.length > 0 ? JSON.parse(JSON.stringify(sent)) : undefined
          if (!sent) return this.#work.end()
          this.#work.change(this.#kept)
          await this.#work.save()
        },
        idThere: async () => {
          const id = await this.#work.entryThere()
          return id === undefined ? undefined : keptEntryId(id)
        },
        putAside: () => this.#work.putAside(),
      },
    })
  }

  /** The sheets that are there have a part of it. */
  private takeOut(same: readonly WrittenEntry[]) {
    const { sold, edits } = this
    const left = bottlesLeft(
      sold.map(({ productId = '', quantity }) => ({ productId, quantity })),
      same,
    )
    for (const [place, { at, rowId }] of sold.entries()) {
      if (at === undefined) edits.recountAdded(rowId, left[place]!)
      else edits.setQuantity(at, left[place]!)
    }
    this.fillCash()
    this.step = PAYMENT
  }

  private bringBack(typed: JsonFields) {
    const edits = typed.object('edits', ({ json }) => json)
    // Of what an older version has sent only the draft tells.
    if (!edits) return
    this.edits = new ReviewEdits(this.result.extractedItems, new JsonFields(edits.edited_quantities).json, edits)
    const paid = (way: string) => typed.anyNumber(way) ?? 0
    this.payment = {
      ...{ cash: paid('cash'), card: paid('card'), upi: paid('upi'), credit: paid('credit') },
      notes: typed.anyText('notes') ?? '',
      expenses: typed.list('expenses', ({ json }) => json).flatMap(readExpense),
    }
  }

  get #kept(): Partial<SaleReview> {
    const { step, payment, edits } = this
    const snapshot = {
      version: 2,
      ...edits.toSnapshot(),
      idempotency_key: this.#key,
      entry_id: this.entry.id,
      ...(this.#sent && { entry: this.#sent }),
      captured_at: this.app.platform.clock.now().toISOString(),
    }
    const expenses = payment.expenses.map((expense) => ({ ...expense }))
    return { step, ...payment, expenses, quantities: Object.fromEntries(edits.quantities), snapshot }
  }
}

/** Older drafts name it otherwise. */
function readExpense(json: JsonObject): SaleExpense[] {
  const expense = new JsonFields(json)
  const [name, amount] = [expense.anyText('header_name', 'header') ?? '', expense.anyNumber('amount') ?? 0]
  return amount > 0 ? [{ header_id: expense.anyText('header_id') ?? '', header_name: name, amount }] : []
}
