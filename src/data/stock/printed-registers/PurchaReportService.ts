/*
 * Fetches a shop's sheet for one day and reads it into a PurchaReport, or gives undefined if
 * either step fails.
 */
import { InApp } from '#core/InApp.ts'
import { objectOf } from '#core/json/JsonFields.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import type { IsoDay } from '#core/time/businessDay.ts'
import { type PurchaReport, readPurchaReport } from './PurchaReport.ts'

const read = objectOf(readPurchaReport)

export class PurchaReportService extends InApp {
  readonly #server = this.app.get(ApiClient)

  /** undefined when it can't be had or read. */
  async fetchPreview(date: IsoDay, shopId: string): Promise<PurchaReport | undefined> {
    // Only shop and day vary. The answer may still name a narrower filter than "all", so callers
    // should read `categoryFilter` from the report.
    const query = { shop_id: shopId, date, view_mode: 'flat', category_filter: 'all', show_opening: 'true' }
    const { success, data } = await this.#server.get('/api/reports/purcha/preview', { query, read })
    return success ? data : undefined
  }
}
