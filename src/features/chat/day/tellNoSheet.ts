/*
 * Shows a snack in the error tone, worded by the reason there is no sheet. The record has to hold
 * words for each reason, so a reason added without them doesn't compile.
 */
import type { App } from '#core/App.ts'
import { salesTexts } from '#data/sales/texts/index.ts'
import { snack } from '#kit/stack/snack.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import type { NoSheet } from './DayWork.ts'

export function tellNoSheet(app: App, why: NoSheet): void {
  const t = app.get(Bhasha).of(salesTexts)
  const words: Readonly<Record<NoSheet, string>> = {
    notFound: t.sheetNotFound,
    noNetwork: t.sheetNeedsNetwork,
    notLoaded: t.sheetsDidNotLoad,
  }
  snack(words[why], { tone: 'error' })
}
