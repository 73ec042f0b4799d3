import type { App } from '#core/App.ts'
import type { DailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'
import { mayDecideOn } from '#data/sales/sales/sheetRules.ts'
import type { OpenGroup } from '#features/chat/chat/screens.ts'
import { definePiece } from '#kit/stack/definePiece.tsx'
import type { SheetRowsProps } from './SheetRows.tsx'

export const SheetRows = definePiece<SheetRowsProps>(() => import(`./SheetRows.tsx`))

/** Opens the rows of a sheet that waits for approval, in its card, for whoever may approve it. */
export async function openSheetRows(app: App, group: OpenGroup, sheet: DailySalesRecord): Promise<void> {
  if (!mayDecideOn(group.role, sheet)) return
  // Without them the card still has its button.
  const rows = await import(`./openRows.ts`).catch(() => undefined)
  void rows?.openRows(app, group, sheet.id)
}
