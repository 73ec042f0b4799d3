/*
 * Lets a shop's daily sales be read 20 at a time: salesHistory hands PagedLoad a reader that asks
 * the server for one page and works out the next, and the record's id to tell records apart.
 */
import type { App } from '#core/App.ts'
import { nextPage, PagedLoad } from '#core/async/PagedLoad.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import type { DailySalesRecord } from './DailySalesRecord.ts'
import { salesPage } from './dailySalesCalls.ts'

const PAGE = 20

export interface SalesWindow {
  readonly shopId: string
  /** "start_date" and "end_date"; empty for all days. */
  readonly window: Readonly<Record<string, string>>
}

/** A shop's sales of some days, page after page. */
export function salesHistory(app: App, { shopId, window }: SalesWindow): PagedLoad<DailySalesRecord> {
  const read = async (page = 1, kept: Pick<App, 'get'>) => {
    const { data } = await salesPage(kept.get(ApiClient), shopId, { page, size: PAGE, window })
    // Without records the reader gives undefined, not an empty page that would pass for a shop
    // without sales.
    if (!data?.records) return undefined
    const next = nextPage({ page, count: data.records.length, size: PAGE, pageCount: data.totalPages })
    return { items: data.records, next }
  }
  return new PagedLoad(app, read, ({ id }) => id)
}
