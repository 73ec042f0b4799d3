import type { App } from '#core/App.ts'
import type { CheckedSheet } from '#data/sales/sale-sheets/CheckedSheet.ts'
import { definePiece } from '#kit/stack/definePiece.tsx'
import type { ApprovalQuestion } from './answers.ts'
import type { OlderSheetRowsProps } from './OlderSheetRows.tsx'

/** The older screens' rows of a sheet, and all that can be answered there. */
export const OlderSheetRows = definePiece<OlderSheetRowsProps>(() => import(`./OlderSheetRows.tsx`))

/** Approves a sheet after a question of an older screen, and says when that didn't work. */
export async function approveOlderSheet(app: App, sheet: CheckedSheet, question: ApprovalQuestion, listed?: number) {
  const answers = await import(`./answers.ts`)
  return answers.approveOlderSheet(app, sheet, question, listed)
}
