import { runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { InApp } from '#core/InApp.ts'
import type { JsonFields } from '#core/json/JsonFields.ts'
import { makeState } from '#core/makeState.ts'
import type { EntryId } from '#core/pending/EntryId.ts'
import { LastingSave } from '#core/pending/LastingSave.ts'
import type { SureSave } from '#core/pending/SureSave.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import { ProductService } from '#data/stock/products/ProductService.ts'
import type { Stock } from '#data/stock/stock/Stock.ts'
import { type Adjustment, StockService } from '#data/stock/stock/StockService.ts'
import { StockTaazgi } from '#data/stock/stock/StockTaazgi.ts'

type Shelf = Partial<Pick<Stock, 'updatedAt'>> & Pick<Stock, 'quantity'>

interface SentAdjustment extends Adjustment {
  /** What stood on the shelf right before the first try. */
  readonly before: Shelf
}

/** What moves a shelf later than this after the first try is rather a colleague's. */
const ARRIVES_IN_MS = 20_000

/** One correction of a shelf, booked once. Only the figure on the shelf tells whether it has arrived. */
export class StockAdjustment extends InApp {
  /**
   * Others have moved the shelf meanwhile, and the bottles must be counted. A colleague's equal correction brings the
   * promised figure, too.
   */
  otherFigure: number | undefined = undefined
  /** `otherFigure` is what was promised: the correction has come, or a colleague has entered the same. */
  isPromised = false
  /** As the server has told it; undefined when it didn't. */
  newStock: number | undefined = undefined
  /** What was tapped first, and goes out again as it was. */
  sent: Adjustment | undefined
  /** The adjustment was seen not to have arrived. */
  #wasMissing = false
  readonly #save: LastingSave<SentAdjustment>

  /** What was on its way to this shelf when the app ended comes back. */
  constructor(app: App, { shopId, productId }: Pick<Adjustment, 'shopId' | 'productId'>) {
    super(app)
    this.#save = new LastingSave(app, {
      form: 'stock-adjustment',
      place: `${shopId}|${productId}`,
      read: readSent,
      send: (sent, id) => this.send(sent, id),
      look: (sent, since) => this.look(sent, since),
    })
    makeState(this, { saving: false, sent: false })
  }

  get saving(): SureSave {
    return this.#save.saving
  }

  save(adjustment: Adjustment) {
    const write = this.#save.save(async () => {
      const before = await this.shelfOf(adjustment)
      // Without it nobody could tell afterwards whether a lost answer was a yes.
      if (!before) return ApiResponse.notSent()
      this.sent = adjustment
      return { ...adjustment, before }
    })
    return this.app.get(StockTaazgi).after(write)
  }

  async bringBack(): Promise<Adjustment | undefined> {
    this.sent = (await this.#save.bringBack()) ?? this.sent
    return this.sent
  }

  private async look({ before, ...adjustment }: SentAdjustment, since: Date) {
    const now = await this.shelfOf(adjustment)
    // Once a third figure was seen, also the old one proves nothing.
    if (!now) return undefined
    if (this.otherFigure !== undefined) return { isDone: undefined }
    const promised = before.quantity + (adjustment.type === 'add' ? adjustment.quantity : -adjustment.quantity)
    // The old figure may be there again: the correction has come, and as many bottles were sold.
    const isUntouched = now.quantity === before.quantity && now.updatedAt?.getTime() === before.updatedAt?.getTime()
    const isByItself = now.updatedAt && now.updatedAt.getTime() - since.getTime() < ARRIVES_IN_MS
    if (isUntouched || (now.quantity === promised && isByItself && !this.#wasMissing)) {
      this.#wasMissing = isUntouched
      runInAction(() => {
        this.newStock = now.quantity
      })
      return { isDone: !isUntouched }
    }
    runInAction(() => {
      this.otherFigure = now.quantity
      this.isPromised = now.quantity === promised
    })
    return { isDone: undefined }
  }

  private async send({ before: _, ...adjustment }: SentAdjustment, id: EntryId): Promise<ApiResponse> {
    const answer = await this.app.get(StockService).adjustStock(adjustment, id)
    runInAction(() => {
      this.newStock = answer.success ? answer.data : undefined
    })
    return answer
  }

  private async shelfOf({ shopId, productId }: Adjustment): Promise<Shelf | undefined> {
    const { success, data } = await this.app.get(ProductService).getStock(shopId)
    if (!success || !data) return undefined
    const { quantity = 0, updatedAt } = data.find((one) => one.productId === productId) ?? {}
    return { quantity, updatedAt }
  }
}

const readSent = (json: JsonFields): SentAdjustment => ({
  shopId: json.required('text', 'shopId'),
  productId: json.required('text', 'productId'),
  quantity: json.required('number', 'quantity'),
  type: json.text('type') === 'remove' ? 'remove' : 'add',
  reason: json.required('text', 'reason'),
  before: json.object('before', (shelf) => ({
    quantity: shelf.required('number', 'quantity'),
    updatedAt: shelf.dateTime('updatedAt'),
  }))!,
})
