import { InApp } from '#core/InApp.ts'
import { type JsonObject, objectOf } from '#core/json/JsonFields.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { ApiResponse } from '#core/server/ApiResponse.ts'

const PATH = '/api/sales/day-closing'

export interface DayClosing {
  readonly shopId: string
  readonly date: string
  /** How many notes of each value. Amounts are in rupees, and a total goes out only beside its parts. */
  readonly cashDenominations?: Readonly<Record<number, number>>
  readonly cashTotal?: number
  readonly upiBreakdown?: Readonly<Record<string, number>>
  readonly upiTotal?: number
  readonly expenses?: Readonly<Record<string, number>>
  readonly expenseTotal?: number
}

/** What a count or a closing leaves behind. */
const MARKS = ['id', 'closing', 'cash_total', 'created_at']

export const isDayClosed = (record: JsonObject): boolean => MARKS.some((name) => name in record)

const readRecord = objectOf(({ json }) => json as JsonObject)

/** What a shop says at the end of a day beside its sale: notes, UPI and expenses. */
export class DayClosingService extends InApp {
  readonly #server = this.app.get(ApiClient)

  /** An empty record: the day isn't closed. Some servers say so by null, or by a 404. */
  async load(date: string, shopId: string): Promise<ApiResponse<JsonObject>> {
    const answer = await this.#server.get(PATH, { query: { shop_id: shopId, date }, read: readRecord })
    const isNone = answer.statusCode === 404 || (answer.success && !answer.data)
    return isNone ? ApiResponse.done<JsonObject>({}) : answer
  }

  /** Never waits for the network: it would lay old figures over newer ones. Who calls keeps what was typed. */
  save({ shopId, date, ...closing }: DayClosing): Promise<ApiResponse<JsonObject>> {
    const { cashDenominations, upiBreakdown, expenses } = closing
    return this.#server.post(PATH, {
      read: readRecord,
      body: {
        shop_id: shopId,
        date,
        ...(cashDenominations && { cash_denominations: cashDenominations, cash_total: closing.cashTotal ?? 0 }),
        ...(upiBreakdown && { upi_breakdown: upiBreakdown, upi_total: closing.upiTotal ?? 0 }),
        ...(expenses && { expenses, expense_total: closing.expenseTotal ?? 0 }),
      },
    })
  }
}
