import { makeAutoObservable, runInAction } from 'mobx'
import type { App } from '#core/App.ts'
import { SureSave } from '#core/pending/SureSave.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'
import { ProductService } from '#data/products/ProductService.ts'
import type { Stock } from './Stock.ts'
import { type Adjustment, StockService } from './StockService.ts'

type Shelf = Partial<Pick<Stock, 'updatedAt'>> & Pick<Stock, 'quantity'>

/** One correction of a shelf, booked once. Only the figure on the shelf tells whether it has arrived. */
export class StockAdjustment {
  readonly saving: SureSave
  /**
   * Neither the untouched old figure nor the promised one stands there: others have sold or brought some, and bottles
   * must be counted.
   */
  otherFigure: number | undefined = undefined
  /** As the server has told it; undefined when it didn't. */
  newStock: number | undefined = undefined
  /** What was tapped first, and goes out again as it was. */
  sent: Adjustment | undefined
  #before: Shelf | undefined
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
        const [before, now] = [this.#before, await this.shelfOf(adjustment)]
        // Once a third figure was seen, also the old one proves nothing.
        if (!now || !before || this.otherFigure !== undefined) return undefined
        const promised = before.quantity + (adjustment.type === 'add' ? adjustment.quantity : -adjustment.quantity)
        // The old figure may be there again: the correction has come, and as many bottles were sold.
        const isUntouched = now.quantity === before.quantity && now.updatedAt?.getTime() === before.updatedAt?.getTime()
        if (now.quantity === promised || isUntouched) {
          runInAction(() => {
            this.newStock = now.quantity
          })
          return { isDone: !isUntouched }
        }
        runInAction(() => {
          this.otherFigure = now.quantity
        })
        return undefined
      },
    )
  }

  private async send(adjustment: Adjustment): Promise<ApiResponse> {
    this.#before ??= await this.shelfOf(adjustment)
    // Without it nobody could tell afterwards whether a lost answer was a yes.
    if (this.#before === undefined) return ApiResponse.notSent()
    const answer = await this.#app.get(StockService).adjustStock(adjustment)
    runInAction(() => {
      this.newStock = answer.success ? answer.data : undefined
    })
    return answer
  }

  private async shelfOf({ shopId, productId }: Adjustment): Promise<Shelf | undefined> {
    const { success, data } = await this.#app.get(ProductService).getStock(shopId)
    if (!success || !data) return undefined
    return data.find((one) => one.productId === productId) ?? { quantity: 0 }
  }
}
