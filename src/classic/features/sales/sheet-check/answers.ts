import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import type { App } from '#core/App.ts'
import type { ApprovalEnd, CheckedSheet } from '#data/sales/sale-sheets/CheckedSheet.ts'
import { formTexts } from '#kit/forms/texts/index.ts'
import { confirm } from '#kit/stack/confirm.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { refusedText } from './refusedText.ts'
import { olderSheetCheckTexts } from './texts/index.ts'

export interface ApprovalQuestion {
  readonly title: string
  readonly text: string
  readonly yes: string
  readonly no: string
}

const notSent = (app: App) => SnackbarHelper.showError(app.get(Bhasha).of(formTexts).notSavedNoNetwork, 4000)

/** Sends the count of one row, and says when that didn't work. */
export async function sendOlderCount(app: App, sheet: CheckedSheet, row: string, quantity: number): Promise<void> {
  const end = await sheet.gintiBhejo(row, quantity)
  if (end === 'approved') SnackbarHelper.showWarning(app.get(Bhasha).of(olderSheetCheckTexts).alreadyApproved, 5000)
  if (end === 'refused') SnackbarHelper.showError(refusedText(app), 4000)
  if (end === 'notSent') notSent(app)
}

/** Approves the sheet after a question. Why it was refused stands above its rows, too. `listed`: see `manzoorKaro`. */
export async function approveOlderSheet(
  app: App,
  sheet: CheckedSheet,
  question: ApprovalQuestion,
  listed?: number,
): Promise<ApprovalEnd | undefined> {
  // Who has said yes already only wants to know.
  if (sheet.approval.state !== 'unknown') {
    if (!(await sheet.sendTyped((row, quantity) => sendOlderCount(app, sheet, row, quantity)))) return
    if (!(await confirm({ ...question, yesTestId: 'parcha-manzoor-haan' }))) return
  }
  const end = await sheet.manzoorKaro(listed)
  if (end === 'refused') SnackbarHelper.showError(refusedText(app, sheet.jhagda), 4000)
  if (end === 'notSent') notSent(app)
  return end
}
