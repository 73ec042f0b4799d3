/*
 * Carries the user's answers on a sale sheet to its CheckedSheet and tells how they ended in a
 * snack. Approving goes in a fixed order: counts still typed are sent first, through the same
 * sendCount that a single row uses, then the question is put, and only then is the sheet approved.
 */
import type { App } from '#core/App.ts'
import { formatPaiseRupees } from '#core/money/amountText.ts'
import { ServerClock } from '#core/server/ServerClock.ts'
import { ShopSelectionProvider } from '#data/people/shops/ShopSelectionProvider.ts'
import type { CheckedSheet } from '#data/sales/sale-sheets/CheckedSheet.ts'
import { saleSheetTexts } from '#data/sales/sale-sheets/texts/index.ts'
import { formTexts } from '#kit/forms/texts/index.ts'
import { saleCardTexts } from '#kit/sales/texts/index.ts'
import { confirm } from '#kit/stack/confirm.tsx'
import { snack } from '#kit/stack/snack.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { formatDayLabel } from '#l10n/dates/dayText.ts'
import { dateTexts } from '#l10n/dates/texts/index.ts'
import { sheetCheckTexts } from './texts/index.ts'

/** Sends the count of one row, and says when that didn't work. */
export async function sendCount(app: App, sheet: CheckedSheet, row: string, quantity: number): Promise<void> {
  const end = await sheet.gintiBhejo(row, quantity)
  const words = app.get(Bhasha)
  // Any other outcome passes without a snack.
  if (end === 'approved') snack(words.of(saleSheetTexts).alreadyApproved, { tone: 'warning', ms: 5000 })
  if (end === 'notSent') snack(words.of(formTexts).notSavedNoNetwork, { tone: 'error', ms: 4000 })
  if (end === 'refused') snack(words.of(formTexts).notSaved, { tone: 'error', ms: 4000 })
}

/** Approves the sheet after a question: its bottles leave the shelf at once. Why it was refused stands above its rows. */
export async function approveSheet(app: App, sheet: CheckedSheet, isWanted: () => boolean): Promise<void> {
  const words = app.get(Bhasha)
  const t = words.of(sheetCheckTexts)
  // Who has said yes already only wants to know.
  if (sheet.approval.state !== 'unknown') {
    // A falsy result ends it before the question: nobody is asked to approve while typed counts
    // haven't gone through.
    if (!(await sheet.sendTyped((row, quantity) => sendCount(app, sheet, row, quantity)))) return
    const isSure = await confirm({
      as: 'sheet',
      title: t.askApproval,
      text: [whatIsApproved(app, sheet), t.stockGoesDown].filter(Boolean).join('\n'),
      yes: t.approve,
      no: words.of(commonTexts).later,
      yesTestId: 'parcha-manzoor-haan',
    })
    // Asked again after the dialog, because the wait for an answer may be long and the approval no
    // longer wanted by then.
    if (!isSure || !isWanted()) return
  }
  const end = await sheet.manzoorKaro()
  if (end === 'saved') {
    app.platform.haptics.medium()
    snack(words.of(saleCardTexts).approvedSheet, { tone: 'success' })
  }
  if (end === 'notSent') snack(words.of(formTexts).notSavedNoNetwork, { tone: 'error', ms: 4000 })
}

/** A group has sheets of several days, and their cards look alike. */
function whatIsApproved(app: App, { record }: CheckedSheet): string | undefined {
  // The caller filters this out, so the question then holds only the sentence about the stock.
  if (!record) return undefined
  const { shopId, shopName, recordDate, totalSales } = record
  // The name from the user's own shop list comes before the one noted in the record.
  const shop = app.get(ShopSelectionProvider).dukaanein.get(shopId) ?? shopName
  const today = app.get(ServerClock).today
  const day = formatDayLabel(app.get(Bhasha).of(dateTexts), recordDate, today)
  // An empty part goes together with its separator: without a shop name, only day and amount are
  // joined.
  return [shop, day, formatPaiseRupees(totalSales)].filter(Boolean).join(' · ')
}
