import { observableRef, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { InApp } from '#core/InApp.ts'
import type { JsonFields } from '#core/json/JsonFields.ts'
import { makeState } from '#core/makeState.ts'
import { Entry } from '#core/pending/Entry.ts'
import type { FormDay } from '#core/pending/FormDay.ts'
import type { OlderEntry } from '#core/pending/olderEntries.ts'
import { businessToday, type IsoDay } from '#core/time/businessDay.ts'
import type { Shop } from '#data/people/shops/Shop.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import { ProductService } from '#data/stock/products/ProductService.ts'
import type { StockTransfer, StockTransferLine } from '#data/stock/transfers/StockTransfer.ts'
import type { NewTransfer } from '#data/stock/transfers/StockTransferService.ts'
import { readTransferLine, TransferBooking } from '#data/stock/transfers/TransferBooking.ts'

type ShopName = Pick<Shop, 'id' | 'name'>
type Picked = Omit<StockTransferLine, 'quantity'>

/** What is to leave one shop for another. Both forms have it. */
export class TransferState extends InApp {
  from: ShopName | undefined = undefined
  to: ShopName | undefined = undefined
  lines: readonly StockTransferLine[] = []
  notes = ''
  /** Each sender has its own. */
  entry: Entry<NewTransfer>
  /** The receiver that was chosen on this page; another one has come with a sender's lines. */
  #chosenTo: ShopName | undefined
  readonly #request = new TransferBooking(this.app)

  constructor(app: App) {
    super(app)
    this.entry = this.#entryFrom(undefined)
    makeState(this, {
      from: observableRef,
      to: observableRef,
      lines: observableRef,
      entry: observableRef,
    })
  }

  /** What another shop has says nothing about this one. */
  sendFrom(shop: ShopName | undefined) {
    if (shop?.id === this.from?.id) return
    this.entry.close()
    this.from = shop
    if (this.#chosenTo?.id === shop?.id) this.#chosenTo = undefined
    Object.assign(this, { to: this.#chosenTo, lines: [], notes: '' })
    this.entry = this.#entryFrom(shop)
  }

  get day(): IsoDay {
    return this.entry.day.day
  }
  set day(day: IsoDay) {
    this.entry.day.choose(day)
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
    return this.entry.saving.locked || Boolean(this.from && this.to && this.toSend.length > 0)
  }

  /** Answers the request as the server has it; undefined unless it is there. The lines are gone then, the receiver stays. */
  async send(): Promise<Partial<StockTransfer> | undefined> {
    const { entry } = this
    if ((await entry.save()) !== 'saved') return undefined
    if (entry === this.entry) {
      runInAction(() => {
        Object.assign(this, { lines: [], notes: '' })
      })
      entry.beginAnew()
    }
    return this.#request.sent ?? {}
  }

  #entryFrom = (shop: ShopName | undefined) =>
    new Entry<NewTransfer>(this.app, {
      form: shop ? `transfer|${shop.id}` : 'none',
      typed: { read: () => this.#typed, bringBack: this.#bringBack },
      // A receiver alone is no request yet: chosen last evening, he would date today's back.
      waits: (typed) => typed.list('lines', ({ json }) => json).length > 0 || Boolean(typed.text('notes')),
      day: {},
      request: this.#made,
      older: shop ? [olderTransfers(shop.id)] : [],
      ...this.#request.booking,
    })

  get #typed() {
    const { lines, to, notes } = this
    return { lines: lines.map((line) => ({ ...line })), to: to && { id: to.id, name: to.name }, notes }
  }

  #bringBack = (typed: JsonFields, _: unknown, isInDoubt: boolean) => {
    runInAction(() => {
      const to = typed.object('to', (shop) => ({ id: shop.required('text', 'id'), name: shop.text('name') ?? '' }))
      const name = to && (to.name || (this.app.get(ShopSelectionProvider).dukaanein.get(to.id) ?? ''))
      this.to = (isInDoubt ? undefined : this.#chosenTo) ?? (to && { ...to, name: name! })
      this.lines = typed.list('lines', readTransferLine)
      this.notes = typed.text('notes') ?? ''
    })
    if (!isInDoubt && this.from) void this.#countAnew(this.from.id)
  }

  #made = ({ time }: FormDay): NewTransfer => ({
    fromShopId: this.from?.id ?? '',
    toShopId: this.to?.id ?? '',
    lines: this.toSend,
    // By its hour the request is known again when its answer is lost.
    transferDate: time,
    notes: this.notes.trim(),
  })

  /** Bottles may have been sold since, or their product deleted: a request for more than there is can't be approved. */
  #countAnew = async (shopId: string): Promise<void> => {
    const { entry } = this
    const { data } = await this.app.get(ProductService).getStock(shopId)
    if (!data || entry !== this.entry || entry.saving.locked) return
    const there = new Map(data.map(({ productId, quantity }) => [productId, quantity]))
    runInAction(() => {
      this.lines = this.lines.map((line) => {
        const counted = { ...line, available: there.get(line.productId) ?? 0 }
        return { ...counted, quantity: Math.min(line.quantity, mostOf(counted)) }
      })
    })
  }
}

const olderTransfers = (place: string): OlderEntry<NewTransfer> => ({
  name: 'stock-transfer',
  place,
  typed: ({ toShopId: id, lines, transferDate, notes = '' }: NewTransfer) => ({
    ...{ lines: lines.map((line) => ({ ...line })), to: { id }, notes, day: businessToday(transferDate) },
  }),
})

/** Below 0 when more was sold than anybody knew of. */
export const mostOf = ({ available }: Picked): number => Math.max(0, available)
