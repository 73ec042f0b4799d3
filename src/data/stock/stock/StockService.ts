import { InApp } from '#core/InApp.ts'
import { isJsonObject } from '#core/json/JsonFields.ts'
import type { EntryId } from '#core/pending/EntryId.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { withRequestId } from '#core/server/withRequestId.ts'

export interface Adjustment {
  readonly shopId: string
  readonly productId: string
  /** From 1 on, whichever way. */
  readonly quantity: number
  readonly type: 'add' | 'remove'
  readonly reason: string
}

export class StockService extends InApp {
  readonly #server = this.app.get(ApiClient)

  /** Answers the new figure, or nothing when none can be read: it is booked all the same. Screens take `StockAdjustment`. */
  adjustStock = ({ shopId, productId, quantity, type, reason }: Adjustment, id: EntryId) =>
    this.#server.post('/api/inventory/stocks/adjust', {
      body: withRequestId({ shop_id: shopId, product_id: productId, quantity, adjustment_type: type, reason }, id),
      read: readNewStock,
    })
}

function readNewStock(json: unknown): number | undefined {
  if (!isJsonObject(json)) return undefined
  const { new_quantity, stock } = json
  const figure = new_quantity ?? (isJsonObject(stock) ? stock.quantity : stock)
  return Number.isInteger(figure) ? (figure as number) : undefined
}
