import type { ApiClient } from '#core/server/ApiClient.ts'
import { apiPath } from '#core/server/apiPath.ts'
import type { SalesSummaryItem } from './SalesSummaryItem.ts'

/**
 * Keeps the order in which stored rows are shown, sheet after sheet. Positions count over all rows, so those of one sheet
 * may have gaps. Nobody waits for it: what fails is only shown in the old order again.
 */
export async function saveOrder(server: ApiClient, rows: readonly SalesSummaryItem[]): Promise<void> {
  const stored = rows.flatMap(({ recordId, itemId: id }, position) =>
    recordId && id ? [{ recordId, item: { id, position } }] : [],
  )
  for (const [id, lines] of Map.groupBy(stored, ({ recordId }) => recordId)) {
    const body = { items: lines.map(({ item }) => item) }
    await server.patch(apiPath`/api/sales/daily-records/${id}/items/reorder`, { body, headSeconds: 6 })
  }
}
