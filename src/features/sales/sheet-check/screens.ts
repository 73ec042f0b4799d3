import type { ApprovalQuestion } from '#classic/features/sales/sheet-check/answers.ts'
import type { OlderSheetRowsProps } from '#classic/features/sales/sheet-check/OlderSheetRows.tsx'
import type { App } from '#core/App.ts'
import { may } from '#core/access/permissions.ts'
import type { CheckedSheet } from '#data/sales/sale-sheets/CheckedSheet.ts'
import type { DailySalesRecord } from '#data/sales/sales/DailySalesRecord.ts'
import type { OpenGroup } from '#features/chat/chat/screens.ts'
import { definePiece } from '#kit/stack/definePiece.tsx'
import type { SheetRowsProps } from './SheetRows.tsx'

export const SheetRows = definePiece<SheetRowsProps>(() => import(`./SheetRows.tsx`))

/** The older screens' rows of a sheet, and all that can be answered there. */
export const OlderSheetRows = definePiece<OlderSheetRowsProps>(
  () => import(`#classic/features/sales/sheet-check/OlderSheetRows.tsx`),
)

/** Approves a sheet after a question of an older screen, and says when that didn't work. */
export async function approveOlderSheet(app: App, sheet: CheckedSheet, question: ApprovalQuestion, listed?: number) {
  const answers = await import(`#classic/features/sales/sheet-check/answers.ts`)
  return answers.approveOlderSheet(app, sheet, question, listed)
}

/** Opens the rows of a sheet that waits for approval, in its card, for whoever may approve it. */
export async function openSheetRows(app: App, group: OpenGroup, { id, status }: DailySalesRecord): Promise<void> {
  if (status !== 'pending' || !may(group.role, 'approveSales')) return
  // Without them the card still has its button.
  const rows = await import(`./openRows.ts`).catch(() => undefined)
  void rows?.openRows(app, group, id)
}
