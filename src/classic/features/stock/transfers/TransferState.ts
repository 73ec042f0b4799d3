import { observableRef, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { keepTyped } from '#core/drafts/keepTyped.ts'
import { Work } from '#core/drafts/Work.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import { FormDay } from '#core/pending/FormDay.ts'
import { businessToday, type IsoDay, readIsoDay } from '#core/time/businessDay.ts'
import type { Shop } from '#data/people/shops/Shop.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { ProductService } from '#data/stock/products/ProductService.ts'
import type { StockTransfer, StockTransferLine } from '#data/stock/transfers/StockTransfer.ts'
import { readTransferLine, TransferRequest } from '#data/stock/transfers/TransferRequest.ts'

type ShopName = Pick<Shop, 'id' | 'name'>
type Picked = Omit<StockTransferLine, 'quantity'>

/** What is to leave one shop for another. Both forms have it. */
export class TransferState extends InApp {
  from: ShopName | undefined = undefined
  to: ShopName | undefined = undefined
  lines: readonly StockTransferLine[] = []
  notes = ''
  request: TransferRequest
  readonly work: Work
  private entryDay: FormDay
  /** The receiver that was chosen on this page; another one has come with a sender's lines. */
  #chosenTo: ShopName | undefined
  #stopKeeping = () => {}

  constructor(app: App) {
    super(app)
    this.request = new TransferRequest(app)
    this.entryDay = new FormDay(app).begin()
    this.work = new Work(() => {
      const { lines, to, notes, day } = this
      return { lines: lines.map((line) => ({ ...line })), to: to && { id: to.id, name: to.name }, notes, day }
    })
    makeState<this, 'entryDay'>(this, {
      from: observableRef,
      to: observableRef,
      lines: observableRef,
      request: observableRef,
      entryDay: observableRef,
    })
  }

  /** What another shop has says nothing about this one. */
  sendFrom(shop: ShopName | undefined) {
    if (shop?.id === this.from?.id) return
    this.from = shop
    if (this.#chosenTo?.id === shop?.id) this.#chosenTo = undefined
    this.to = this.#chosenTo
    this.startAnew()
    if (shop) void this.bringBack()
  }

  /** What was on its way from this shop when the app ended: it is locked, and looked for first. */
  async bringBack(): Promise<void> {
    const { request } = this
    const sent = await request.bringBack()
    if (!sent || request !== this.request) return
    const { toShopId: id, lines, transferDate, notes = '' } = sent
    runInAction(() => {
      Object.assign(this, { lines, notes, day: businessToday(transferDate) })
      this.to = { id, name: this.app.get(ShopSelectionProvider).dukaanein.get(id) ?? '' }
    })
  }

  /** For the end of the form. */
  leave() {
    this.#stopKeeping()
  }

  get day(): IsoDay {
    return this.entryDay.day
  }
  set day(day: IsoDay) {
    this.entryDay.choose(day)
  }

  setNotes(notes: string) {
    this.notes = notes
  }

  sendTo(shop: ShopName) {
    if (shop.id === this.from?.id) return
    this.to = shop
    this.#chosenTo = shop
  }

  has = (productId: string): boolean => this.lines.some((line) => line.productId === productId)

  add(picked: Picked) {
    if (!this.has(picked.productId)) this.lines = [...this.lines, { ...picked, quantity: picked.available > 0 ? 1 : 0 }]
  }

  /** Never more than there is. */
  setQuantity(productId: string, wanted: number) {
    this.lines = this.lines.map((line) =>
      line.productId === productId ? { ...line, quantity: Math.min(Math.max(0, wanted), mostOf(line)) } : line,
    )
  }

  remove(productId: string) {
    this.lines = this.lines.filter((line) => line.productId !== productId)
  }

  /** The lines with a bottle or more. */
  get toSend(): readonly StockTransferLine[] {
    return this.lines.filter(({ quantity }) => quantity >= 1)
  }

  get isReady(): boolean {
    return Boolean(this.from && this.to && this.toSend.length > 0)
  }

  /** Answers the request as the server has it; undefined unless it is there. The lines are gone then, the receiver stays. */
  async send(): Promise<Partial<StockTransfer> | undefined> {
    const { from, to, request } = this
    if (!from || !to) return undefined
    const end = await request.send({
      ...{ fromShopId: from.id, toShopId: to.id, lines: this.toSend },
      // By its hour the request is known again when its answer is lost.
      ...{ transferDate: this.entryDay.time, notes: this.notes.trim() },
    })
    if (end !== 'saved') return undefined
    runInAction(() => {
      if (request === this.request) this.startAnew()
    })
    return request.sent ?? {}
  }

  private startAnew() {
    // Before the lines go: what was written last for that shop is kept there.
    this.#stopKeeping()
    this.lines = []
    // The day and the notes belonged to the request that was sent.
    if (this.request.saving.locked) Object.assign(this, { entryDay: new FormDay(this.app).begin(), notes: '' })
    this.request = new TransferRequest(this.app, this.from?.id)
    this.#stopKeeping = this.from ? this.#keepTyped(this.from) : () => {}
  }

  /** Begins with the lines that were there when the app ended, or when he went back. */
  #keepTyped = ({ id }: ShopName) =>
    keepTyped(this.app, {
      form: `transfer|${id}`,
      sure: this.request,
      work: this.work,
      bringBack: (typed) => {
        this.lines = typed.list('lines', readTransferLine)
        const to = typed.object('to', (shop) => ({ id: shop.required('text', 'id'), name: shop.text('name') ?? '' }))
        this.to = this.#chosenTo ?? to
        this.notes = typed.text('notes') ?? ''
        // The version before kept none.
        const day = readIsoDay(typed.value('day'))
        if (day) this.day = day
        void this.#countAnew(id)
      },
    })

  /** Bottles may have been sold since, or their product deleted: a request for more than there is can't be approved. */
  #countAnew = async (shopId: string): Promise<void> => {
    const { request } = this
    const { data } = await this.app.get(ProductService).getStock(shopId)
    if (!data || request !== this.request || request.saving.locked) return
    const there = new Map(data.map(({ productId, quantity }) => [productId, quantity]))
    runInAction(() => {
      this.lines = this.lines.map((line) => {
        const counted = { ...line, available: there.get(line.productId) ?? 0 }
        return { ...counted, quantity: Math.min(line.quantity, mostOf(counted)) }
      })
    })
  }
}

/** Below 0 when more was sold than anybody knew of. */
export const mostOf = ({ available }: Picked): number => Math.max(0, available)
