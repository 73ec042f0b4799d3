import { InApp } from '#core/InApp.ts'
import { type JsonFields, objectOf } from '#core/json/JsonFields.ts'
import { ApiClient } from '#core/server/ApiClient.ts'

export type StockState = ReturnType<typeof readStockState>

/** `status` is "none", "submitted" or "applied"; "" when nobody knows. */
const readStockState = (state: JsonFields) => ({
  status: state.anyText('status') ?? '',
  canSell: state.isTrue('can_sell'),
  message: state.anyText('message') ?? '',
})

const UNKNOWN: StockState = { status: '', canSell: false, message: '' }

/** The opening stock that a shop gets from its register. */
export class SmartStockService extends InApp {
  private readonly server = this.app.get(ApiClient)

  /** Whether a shop's stock is set up, and whether it may sell. */
  async getSetupState(shopId: string): Promise<StockState> {
    const answer = await this.server.get('/api/inventory/stocks/smart-setup/state', {
      query: { shop_id: shopId },
      read: objectOf(readStockState),
    })
    return (answer.success && answer.data) || UNKNOWN
  }
}
