import type { App } from '#core/App.ts'
import type { IsoDay } from '#core/time/businessDay.ts'
import { ChatApi } from '#data/chat/chat/ChatApi.ts'
import { DailyDeclarationService } from './DailyDeclarationService.ts'
import type { DeclReceipt } from './DeclReceipt.ts'
import { findSalesGroup } from './salesGroupOf.ts'

/** Why a shop has none that this person may see. */
export type NoReports = 'noGroup' | 'notAvailable' | 'forbidden'

/** All versions of what a shop's people have reported of a day. */
export interface ReportsOfDay {
  readonly groupId: string
  readonly receipts: readonly DeclReceipt[]
}

/** undefined: they can't be had now. */
export async function reportsOfDay(
  app: App,
  shopId: string,
  day: IsoDay,
): Promise<ReportsOfDay | NoReports | undefined> {
  const group = await findSalesGroup(app.get(ChatApi), shopId)
  if (!group) return undefined
  if (group === 'none') return 'noGroup'
  const { outcome, receipts } = await app.get(DailyDeclarationService).list(group.id, day)
  if (outcome === 'notAvailable' || outcome === 'forbidden') return outcome
  return outcome === 'recorded' ? { groupId: group.id, receipts } : undefined
}
