import type { App } from '#core/App.ts'
import { PagedLoad } from '#core/async/PagedLoad.ts'
import type { ApiResponse } from '#core/server/ApiResponse.ts'
import { PhysicalAuditService } from './PhysicalAuditService.ts'

type Ask<T> = (kept: Pick<App, 'get'>, place: { offset: number; limit: number }) => Promise<ApiResponse<T[]>>

const ITEMS = 50

/** What is to be counted. Never the phone's own copy: by yesterday's books, bottles that were sold would be missing. */
export const itemsToCount = (app: App, shopId: string, search = '') =>
  auditPages(
    app,
    ITEMS,
    (_, place) => app.get(PhysicalAuditService).fetchInventoryItems(shopId, { search, ...place }),
    ({ productId }) => productId,
  )

/** A long list, page after page. A look anew renews all that is shown: whoever counts is far below. */
export function auditPages<T>(app: App, limit: number, ask: Ask<T>, idOf: (item: T) => string): PagedLoad<T> {
  let end = 0
  return new PagedLoad(
    app,
    async (from = 0, kept) => {
      end = Math.max(end, from + limit)
      const items: T[] = []
      for (let offset = from; offset < end; offset += limit) {
        const answer = await ask(kept, { offset, limit })
        if (!answer.data) return answer
        items.push(...answer.data)
        if (answer.data.length < limit) return { items, next: undefined }
      }
      return { items, next: end }
    },
    idOf,
  )
}
