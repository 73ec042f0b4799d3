import type { App } from '#core/App.ts'
import { nextPage, PagedLoad } from '#core/async/PagedLoad.ts'
import { ApiClient } from '#core/server/ApiClient.ts'
import type { DailySalesRecord } from './DailySalesRecord.ts'
import { salesPage } from './dailySalesCalls.ts'

const PAGE = 20

interface SalesWindow {
  /** '' for all shops. */
  readonly shopId: string
  /** "start_date", "end_date" and "status"; empty for all. */
  readonly window: Readonly<Record<string, string>>
}

/** Sales of some days, page after page, each once. */
export function salesHistory(app: App, { shopId, window }: SalesWindow): PagedLoad<DailySalesRecord> {
  const read = async (page = 1, kept: Pick<App, 'get'>) => {
    const { data } = await salesPage(kept.get(ApiClient), shopId, { page, size: PAGE, window })
    if (!data?.records) return undefined
    const next = nextPage({ page, count: data.records.length, size: PAGE, pageCount: data.totalPages })
    return { items: data.records, next }
  }
  return new PagedLoad(app, read, ({ id }) => id)
}
