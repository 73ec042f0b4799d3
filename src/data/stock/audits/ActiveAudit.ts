import { observable, observableRef, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { Load } from '#core/async/Load.ts'
import { InApp } from '#core/InApp.ts'
import { sameJson } from '#core/json/sameJson.ts'
import { makeState } from '#core/makeState.ts'
import type { Booking } from '#core/pending/Booking.ts'
import { entryOf } from '#core/pending/entryOf.ts'
import type { Look, SureSave } from '#core/pending/SureSave.ts'
import type { ApiResponse } from '#core/server/ApiResponse.ts'
import { typedCount } from '#core/text/typedCount.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { failureText } from '#l10n/failures/failureText.ts'
import { AuditLists } from './AuditLists.ts'
import {
  type AuditSession,
  type AuditType,
  type CashAuditData,
  cashAuditToJson,
  type InventoryAuditData,
  type InventoryAuditItem,
  inventoryAuditToJson,
} from './AuditSession.ts'
import { type CashField, cashFigures, countedTotal, denominationsOf, difference, stockFigures } from './auditFigures.ts'
import { PhysicalAuditService, type StartAuditRequest } from './PhysicalAuditService.ts'
import { type SaveEnd, StepSave } from './StepSave.ts'
import { olderAuditTexts } from './texts/index.ts'

/** Among so many newer ones the running audit is looked for. */
const LOOKED_THROUGH = 100

/** One product's field: what is typed there, and what it says. */
interface CountedProduct {
  readonly text: string
  readonly item: InventoryAuditItem
}

interface Starting {
  readonly sending: ReturnType<typeof entryOf<StartAuditRequest>>
  readonly request: StartAuditRequest
}

/**
 * The one audit that runs on this phone, with all that was counted for it. It outlives its pages, but not the app: an
 * old count, taken up again the next day, would accuse people by today's books.
 */
export class ActiveAudit extends InApp {
  session: AuditSession | undefined
  /** What is to be counted, as it was asked for. */
  type: AuditType = 'cash'
  /** What the books say lies in the shop, in rupees. */
  expectedCash: Load<number> | undefined
  notes = ''
  private starting: Starting | undefined
  isSubmitting = false
  /** Why the last step couldn't even be sent, or was refused. */
  error: string | undefined
  readonly typedCash = observable.map<CashField, string>()
  readonly counted = observable.map<string, CountedProduct>({}, { deep: false })
  /** There while an audit runs. */
  cashStep: StepSave<CashAuditData> | undefined
  stockStep: StepSave<InventoryAuditData> | undefined
  readonly #service = this.app.get(PhysicalAuditService)
  /** As the server has answered it, or has it in its list. */
  #answered: AuditSession | undefined
  /** The one that was started, whoever has seen it first: a tap, or the phone, which looks by itself. */
  #started: AuditSession | undefined
  /** What was counted when each step was submitted last. */
  #submitted: { cash?: object; stock?: InventoryAuditData } = {}

  constructor(app: App) {
    super(app)
    makeState<this, 'during' | 'follow' | 'starting'>(this, {
      session: observableRef,
      expectedCash: observableRef,
      starting: observableRef,
      typedCash: false,
      counted: false,
      cashStep: observableRef,
      stockStep: observableRef,
      during: false,
      follow: false,
    })
    app.session.onChange(this.forget)
  }

  get countsCash(): boolean {
    return this.session !== undefined && this.type !== 'inventory'
  }

  get countsStock(): boolean {
    return this.session !== undefined && this.type !== 'cash'
  }

  /** In rupees. */
  get countedCash(): number {
    return countedTotal(denominationsOf(this.typedCash))
  }

  /** In rupees; undefined while nobody knows what should be there. */
  get cashVariance(): number | undefined {
    const expected = this.expectedCash?.value
    return expected === undefined ? undefined : difference(this.countedCash, expected)
  }

  get stock(): InventoryAuditData {
    return stockFigures([...this.counted.values()].map(({ item }) => item))
  }

  /**
   * What is still to be counted and submitted before the audit can end. A count that was put right after it was submitted
   * has to go again: the audit would keep the wrong one, and miss bottles that are there.
   */
  get stepsLeft(): readonly ('cash' | 'inventory')[] {
    const { cashAudit, inventoryAudit } = this.session ?? {}
    const { cash, stock } = this.#submitted
    // What this phone has submitted it knows by itself: answers may leave out any of it.
    const isCashIn = cash ? sameJson(cash, this.#cashCounts()) : cashAudit !== undefined
    // One that was submitted by mistake, and taken back, has counted nothing. Some answers don't say how many were.
    const isStockIn = stock
      ? stock.itemsChecked > 0 && sameJson(stock, this.stock)
      : inventoryAudit && (inventoryAudit.itemsChecked > 0 || inventoryAudit.items.length > 0)
    return [
      ...(this.countsCash && !isCashIn ? (['cash'] as const) : []),
      ...(this.countsStock && !isStockIn ? (['inventory'] as const) : []),
    ]
  }

  #cashCounts = () => ({ counts: denominationsOf(this.typedCash), notes: this.notes.trim() })

  typeCash(field: CashField, text: string) {
    this.typedCash.set(field, text)
  }

  clearCash() {
    this.typedCash.clear()
  }

  typeNotes(text: string) {
    this.notes = text
  }

  /** An emptied field wasn't counted. As 0 it would accuse somebody of all bottles that should be there. */
  countProduct({ productId, productName, sku, expectedQuantity, unitPrice }: InventoryAuditItem, text: string) {
    const actualQuantity = typedCount(text)
    if (actualQuantity === undefined) {
      this.counted.delete(productId)
      return
    }
    const variance = actualQuantity - expectedQuantity
    const item = { productId, productName, sku, expectedQuantity, unitPrice, actualQuantity, variance }
    this.counted.set(productId, { text, item })
  }

  /** While a start is unsure, only that one can be tried again. */
  startAudit(asked: StartAuditRequest): Promise<SaveEnd> {
    if (!this.starting?.sending.saving.locked) {
      // Whoever has thrown one away in the sheet begins the next one there.
      const sending = this.starting?.sending ?? entryOf(this.app, this.#booking)
      this.starting = { sending, request: asked }
      this.#started = undefined
    }
    const { sending, request } = this.starting!
    return this.during(async () => {
      const end = await sending.save(request)
      if (!end) return end
      runInAction(() => {
        if (end !== 'unknown') this.starting = undefined
        if (end === 'refused')
          this.error = failureText(this.app.get(Bhasha), sending.saving.refusal, this.#t.notStarted)
        if (end === 'saved' && this.#started) this.begin(this.#started, request.type)
      })
      return end
    })
  }

  readonly #booking: Booking<StartAuditRequest> = {
    before: async (request) => (await this.#ownRunning(request))?.map(({ id }) => id),
    look: async (request, { before }) => {
      const running = await this.#ownRunning(request)
      this.#started = running?.find(({ id }) => !before?.includes(id))
      return running && this.#started !== undefined
    },
    send: async (request, id) => {
      const answer = await this.#service.startSession(request, id)
      this.#started = answer.data
      return answer
    },
  }

  async #ownRunning({ shopId, type }: StartAuditRequest): Promise<readonly AuditSession[] | undefined> {
    const query = { shopId, type, status: 'in_progress', limit: LOOKED_THROUGH } as const
    const { data } = await this.#service.fetchSessions(query)
    return data?.filter(({ auditorId }) => auditorId === this.app.session.getUserId())
  }

  get #t() {
    return this.app.get(Bhasha).of(olderAuditTexts)
  }

  /** Nobody knows yet whether this audit has begun. */
  get unsureStart(): StartAuditRequest | undefined {
    const { sending, request } = this.starting ?? {}
    return sending?.saving.state === 'unknown' ? request : undefined
  }

  /** The sheet that asks about an unsure start shows how it stands. */
  get startSaving(): SureSave | undefined {
    return this.unsureStart && this.starting?.sending.saving
  }

  /** The books go on while somebody counts: by those of this morning he would seem to have taken money. */
  renewExpectedCash() {
    const { expectedCash } = this
    if (expectedCash && !expectedCash.isLoading) void expectedCash.load()
  }

  /**
   * What the books say at this moment: by those of a minute ago he would seem to have taken what went to the bank. Without
   * them nothing is sent: the server would take all that was counted for too much.
   */
  async knowExpectedCash(): Promise<boolean> {
    const { expectedCash } = this
    this.error = undefined
    if (!expectedCash) return false
    await expectedCash.load()
    const isKnown = expectedCash.fresh !== undefined
    runInAction(() => {
      if (!isKnown && expectedCash === this.expectedCash)
        this.error = failureText(this.app.get(Bhasha), expectedCash.failure, this.#t.expectedNotLoaded)
    })
    return isKnown
  }

  async submitCashAudit(): Promise<SaveEnd> {
    const { cashStep, expectedCash } = this
    if (!cashStep || !this.countsCash || expectedCash?.fresh === undefined) return undefined
    const figures = cashFigures(expectedCash.fresh, this.typedCash, this.notes)
    const cash = this.#cashCounts()
    return this.during(async () => this.follow(await cashStep.save(figures), { cash }))
  }

  async submitInventoryAudit(): Promise<SaveEnd> {
    const { stockStep, stock } = this
    if (!stockStep || !this.countsStock) return undefined
    return this.during(async () => this.follow(await stockStep.save(stock), { stock }))
  }

  /** What was completed isn't running any more: it stands among the audits of the shop. */
  completeAudit(saving: SureSave, notes: string): Promise<SaveEnd> {
    return this.end(
      saving,
      (id) => this.#service.completeSession(id, notes),
      (status) => status === 'completed',
    )
  }

  /** One that has ended meanwhile, however it did, can't be cancelled any more, and mustn't run here for ever. */
  cancelAudit(saving: SureSave, audit = this.session): Promise<SaveEnd> {
    return this.end(
      saving,
      (id) => this.#service.cancelSession(id),
      (status) => status !== 'in_progress' && status !== 'pending',
      audit,
    )
  }

  /**
   * One of his that the app didn't outlive. What was counted is gone, and as long as it runs, its schedule asks nobody to
   * count.
   */
  isLeft({ id, status, auditorId }: AuditSession): boolean {
    return status === 'in_progress' && auditorId === this.app.session.getUserId() && id !== this.session?.id
  }

  private async end(
    saving: SureSave,
    send: (id: string) => Promise<ApiResponse>,
    isOver: (status: AuditSession['status']) => boolean,
    session = this.session,
  ): Promise<SaveEnd> {
    if (!session) return undefined
    return this.during(async () => {
      const end = await saving.save(
        () => send(session.id),
        this.#proof(session, (found) => isOver(found.status)),
      )
      if (end !== 'saved') return end
      if (session.id === this.session?.id) this.forget()
      void this.app.get(AuditLists).refresh()
      return end
    })
  }

  private async during(work: () => Promise<SaveEnd>): Promise<SaveEnd> {
    if (this.isSubmitting) return undefined
    const isCurrent = this.app.session.sameAsNow()
    runInAction(() => {
      this.isSubmitting = true
      this.error = undefined
    })
    this.#answered = undefined
    try {
      return await work()
    } finally {
      if (isCurrent()) runInAction(() => (this.isSubmitting = false))
    }
  }

  /** The server's copy takes the place of ours; what was counted stays. */
  private follow(end: SaveEnd, submitted: { cash?: object; stock?: InventoryAuditData }): SaveEnd {
    if (end !== 'saved') return end
    this.#submitted = { ...this.#submitted, ...submitted }
    runInAction(() => {
      if (this.#answered?.id === this.session?.id) this.session = this.#answered
    })
    void this.app.get(AuditLists).refresh()
    return end
  }

  private begin(session: AuditSession, type: AuditType) {
    this.forget()
    this.session = session
    this.type = type
    const { id } = session
    this.cashStep = new StepSave<CashAuditData>(
      this.app,
      async (cash, requestId) => this.#taken(await this.#service.submitCash(id, cash, requestId)),
      (cash) => this.#proof(session, ({ cashAudit }) => holdsCash(cashAudit, cash)),
    )
    this.stockStep = new StepSave<InventoryAuditData>(
      this.app,
      async (stock, requestId) => this.#taken(await this.#service.submitInventory(id, stock, requestId)),
      (stock) => this.#proof(session, ({ inventoryAudit }) => holdsStock(inventoryAudit, stock)),
    )
    if (this.countsCash) {
      this.expectedCash = new Load(this.app, () => this.#service.fetchExpectedCash(session.shopId))
      void this.expectedCash.load()
    }
    void this.app.get(AuditLists).refresh()
  }

  private forget() {
    this.session = undefined
    this.expectedCash = undefined
    this.cashStep = undefined
    this.stockStep = undefined
    this.starting = undefined
    this.error = undefined
    this.isSubmitting = false
    this.notes = ''
    this.typedCash.clear()
    this.counted.clear()
    this.#submitted = {}
  }

  #taken<Answer extends ApiResponse<AuditSession>>(answer: Answer): Answer {
    if (answer.data) this.#answered = answer.data
    return answer
  }

  #proof({ id, shopId, type }: AuditSession, isDone: (session: AuditSession) => boolean): Look {
    return async () => {
      const { data } = await this.#service.fetchSessions({ shopId, type, limit: LOOKED_THROUGH })
      const found = data?.find((one) => one.id === id)
      if (found && isDone(found)) this.#answered = found
      return data && { isDone: found !== undefined && isDone(found) }
    }
  }
}

const holdsCash = (there: CashAuditData | undefined, sent: CashAuditData): boolean =>
  there !== undefined &&
  sameJson(cashAuditToJson({ ...there, varianceReason: undefined, isReconciled: false }), cashAuditToJson(sent))

const holdsStock = (there: InventoryAuditData | undefined, sent: InventoryAuditData): boolean =>
  there !== undefined && sameJson(inventoryAuditToJson(there).items, inventoryAuditToJson(sent).items)
