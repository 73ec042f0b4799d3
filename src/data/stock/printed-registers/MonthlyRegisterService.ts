/*
 * Fetches one shop's register for one month and turns the answer into a typed report while it is
 * received. A caller gets undefined for a failed request and for an unreadable answer alike, and
 * can't tell them apart.
 */
import { InApp } from '#core/InApp.ts'
import { objectOf } from '#core/json/JsonFields.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import { type MonthlyRegisterReport, readMonthlyRegister } from './MonthlyRegister.ts'

const read = objectOf(readMonthlyRegister)

export class MonthlyRegisterService extends InApp {
  readonly #server = this.app.get(ApiClient)

  /** `month` as "2025-03". undefined when it can't be had or read. */
  async getMonthlyRegister(month: string, shopId: string): Promise<MonthlyRegisterReport | undefined> {
    const query = { shop_id: shopId, month }
    const { success, data } = await this.#server.get('/api/sales/reports/monthly-register', { query, read })
    return success ? data : undefined
  }
}
