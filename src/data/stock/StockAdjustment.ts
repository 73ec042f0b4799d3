import { makeAutoObservable, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { SureSave } from '#core/pending/SureSave.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import { ProductService } from '#data/products/ProductService.ts'
import { type Adjustment, StockService } from './StockService.ts'

/** One correction of a shelf, booked once. Only the figure on the shelf tells whether it has arrived. */
export class StockAdjustment {
  readonly saving: SureSave
  /** Neither the old figure nor the promised one stands there: others have sold or brought some, and bottles must be counted. */
  otherFigure: number | undefined = undefined
  /** As the server has told it; undefined when it didn't. */
  newStock: number | undefined = undefined
  /** What was tapped first, and goes out again as it was. */
  sent: Adjustment | undefined
  #before: number | undefined
  readonly #app: App

  constructor(app: App) {
    this.#app = app
    this.saving = new SureSave(app, undefined)
    makeAutoObservable(this, { saving: false, sent: false }, { autoBind: true })
  }

  save(adjustment: Adjustment) {
    if (!this.saving.locked) {
      this.sent = adjustment
      this.#before = undefined
    }
    return this.saving.save(
      () => this.send(adjustment),
      async () => {
        const now = await this.figureOf(adjustment)
        // Once a third figure was seen, also the old one proves nothing.
        if (now === undefined || this.#before === undefined || this.otherFigure !== undefined) return undefined
        const promised = this.#before + (adjustment.type === 'add' ? adjustment.quantity : -adjustment.quantity)
        if (now === promised || now === this.#before) {
          runInAction(() => {
            this.newStock = now
          })
          return { isDone: now === promised }
        }
        runInAction(() => {
          this.otherFigure = now
        })
        return undefined
      },
    )
  }

  private async send(adjustment: Adjustment): Promise<ApiResponse> {
    this.#before ??= await this.figureOf(adjustment)
    // Without it nobody could tell afterwards whether a lost answer was a yes.
    if (this.#before === undefined) return new ApiResponse({ success: false, mayHaveArrived: false })
    const answer = await this.#app.get(StockService).adjustStock(adjustment)
    runInAction(() => {
      this.newStock = answer.success ? answer.data : undefined
    })
    return answer
  }

  private async figureOf({ shopId, productId }: Adjustment): Promise<number | undefined> {
    const { success, data } = await this.#app.get(ProductService).getStock(shopId)
    if (!success || !data) return undefined
    return data.find((one) => one.productId === productId)?.quantity ?? 0
  }
}
