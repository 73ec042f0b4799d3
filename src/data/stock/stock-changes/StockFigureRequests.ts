import { observable, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { Load } from '#core/async/Load.ts'
import { InApp } from '#core/InApp.ts'
import { makeState } from '#core/makeState.ts'
import type { EntryId } from '#core/pending/EntryId.ts'
import { entryOf } from '#core/pending/entryOf.ts'
import { knownByList } from '#core/pending/knownByList.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { withRequestId } from '#core/server/withRequestId.ts'
import { getStockUpdates, type StockUpdateRequest } from './StockUpdateRequest.ts'

interface StockFigure {
  /** The catalogue's size, of which the shop has a product. */
  readonly variantId: string
  readonly brandName: string
  readonly size: string
  readonly quantity: number
}

/** How many ended in which way. `notSent`: the server has certainly seen nothing of them. */
export interface AskedFigures {
  readonly sent: number
  readonly refused: number
  readonly notSent: number
  readonly unknown: number
}

/** New figures for a shop's shelf, each asked for once. Whoever runs the shop decides on them. */
export class StockFigureRequests extends InApp {
  isAsking = false
  /** By size: nobody knows yet whether they have arrived. */
  private readonly open = observable.map<string, ReturnType<StockFigureRequests['begin']>>([], { deep: false })
  /** What the shop has asked for, and nobody has decided on. */
  readonly waiting
  readonly #shopId: string | undefined
  #before: readonly StockUpdateRequest[] | undefined

  constructor(app: App, shopId: string | undefined) {
    super(app)
    this.#shopId = shopId
    this.waiting = new Load(app, () => getStockUpdates(app.get(ApiClient), 'pending', shopId))
    makeState<this, 'open'>(this, { open: false, waiting: false })
  }

  /** Its figure can't change now. */
  isOpen(variantId: string): boolean {
    return this.open.has(variantId)
  }

  /** The newest figure that waits for this size: the server's list begins with it. */
  waitingFor(of: Pick<StockFigure, 'brandName' | 'size'>): number | undefined {
    return this.waiting.value?.find((one) => one.notes === notesOf({ ...of, quantity: one.requestedQty }))?.requestedQty
  }

  /** One after the other. `onSent` is told each that the server has. */
  async ask(figures: readonly StockFigure[], onSent: (variantId: string) => void): Promise<AskedFigures> {
    this.isAsking = true
    const ends = { sent: 0, refused: 0, notSent: 0, unknown: 0 }
    this.#before = await this.waitingNow()
    for (const figure of figures) {
      const { variantId } = figure
      const sending = this.open.get(variantId) ?? this.begin()
      const { saving } = sending
      const end = await sending.save(figure)
      if (!saving.isCurrent) break
      if (end === 'saved') onSent(variantId)
      runInAction(() => {
        if (end === 'unknown') this.open.set(variantId, sending)
        else this.open.delete(variantId)
      })
      const isSent = saving.refusal?.mayHaveArrived ?? end !== undefined
      ends[end === 'saved' ? 'sent' : end === 'unknown' ? 'unknown' : isSent ? 'refused' : 'notSent'] += 1
    }
    if (figures.length > 0) await this.waiting.load()
    runInAction(() => {
      this.isAsking = false
    })
    return ends
  }

  private begin() {
    const { look } = knownByList<StockFigure>(async (figure) => (await this.waitingNow())?.filter(isSame(figure)))
    return entryOf<StockFigure>(this.app, {
      // Read once for all of them.
      before: async (figure) => this.#before?.filter(isSame(figure)).map(({ id }) => id),
      look,
      send: (figure, id) => this.send(figure, id),
    })
  }

  private async waitingNow() {
    await this.waiting.load()
    return this.waiting.fresh
  }

  private send(figure: StockFigure, id: EntryId) {
    const { variantId, brandName, size, quantity } = figure
    const body = {
      shop_id: this.#shopId,
      product_id: variantId,
      requested_qty: quantity,
      adjustment_type: 'set',
      reason: 'Stock update from brand onboarding',
      notes: notesOf(figure),
      brand_name: brandName,
      size,
    }
    return this.app.get(ApiClient).post('/api/inventory/stock-update-requests', { body: withRequestId(body, id) })
  }
}

const notesOf = ({ brandName, size, quantity }: Omit<StockFigure, 'variantId'>): string =>
  `${brandName} - ${size}: set to ${quantity}`

const isSame =
  (figure: StockFigure) =>
  ({ notes, requestedQty }: { readonly notes: string; readonly requestedQty: number }): boolean =>
    notes === notesOf(figure) && requestedQty === figure.quantity
