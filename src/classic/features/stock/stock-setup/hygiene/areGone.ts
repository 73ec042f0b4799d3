import type { App } from '#core/App.ts'
import { getSetupAudit } from '#data/stock/stock-setup/setupCalls.ts'

/** Whether these products need attention no more, as proof for a `SureSave`. */
export async function areGone(app: App, ids: readonly string[]): Promise<{ isDone: boolean } | undefined> {
  const audit = await getSetupAudit(app)
  return audit && { isDone: audit.orphanProducts.every(({ productId }) => !ids.includes(productId)) }
}
