import type { App } from '#core/App.ts'
import type { CheckedSheet } from '#data/sales/sale-sheets/CheckedSheet.ts'
import { saleSheetTexts } from '#data/sales/sale-sheets/texts/index.ts'
import { formTexts } from '#kit/forms/texts/index.ts'
import { saleCardTexts } from '#kit/sales/texts/index.ts'
import { confirm } from '#kit/stack/confirm.tsx'
import { snack } from '#kit/stack/snack.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { sheetCheckTexts } from './texts/index.ts'
import { refusalText } from './V2JaanchPanktiyan.tsx'

/** Sends the count of one row, and says when that didn't work. */
export async function sendCount(app: App, sheet: CheckedSheet, row: string, quantity: number): Promise<void> {
  const end = await sheet.gintiBhejo(row, quantity)
  const words = app.get(Bhasha)
  if (end === 'approved') snack(words.of(saleSheetTexts).alreadyApproved, { tone: 'warning', ms: 5000 })
  if (end === 'notSent') snack(words.of(formTexts).notSavedNoNetwork, { tone: 'error', ms: 4000 })
  if (end === 'refused') snack(words.of(formTexts).notSaved, { tone: 'error', ms: 4000 })
}

/** Approves the sheet after a question: its bottles leave the shelf at once. */
export async function approveSheet(app: App, sheet: CheckedSheet, isWanted: () => boolean): Promise<void> {
  const words = app.get(Bhasha)
  const t = words.of(sheetCheckTexts)
  // Who has said yes already only wants to know.
  if (sheet.approval.state !== 'unknown') {
    const isSure = await confirm({
      as: 'sheet',
      title: t.askApproval,
      text: t.stockGoesDown,
      yes: t.approve,
      no: words.of(commonTexts).later,
      yesTestId: 'parcha-manzoor-haan',
    })
    if (!isSure || !isWanted()) return
  }
  const end = await sheet.manzoorKaro()
  if (end === 'saved') {
    app.platform.haptics.medium()
    snack(words.of(saleCardTexts).approvedSheet, { tone: 'success' })
  }
  if (end === 'notSent') snack(words.of(formTexts).notSavedNoNetwork, { tone: 'error', ms: 4000 })
  if (end === 'refused' && sheet.jhagda) {
    snack(refusalText(sheet.jhagda, words.language, t), { tone: 'error', ms: 4000 })
  }
}
