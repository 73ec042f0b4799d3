/*
 * Wraps `askSure` for writes that may find the purchase already decided. Such an end is passed on
 * as "saved", so that the question closes, while `found` carries the status out of the callback.
 * After that either a warning names this status or `onDone` runs, never both.
 */
import type { App } from '#core/App.ts'
import type { SureSave } from '#core/pending/SureSave.ts'
import { purchaseStatuses, type StockPurchaseStatus } from '#data/stock/purchases/StockPurchase.ts'
import type { PurchaseChange } from '#data/stock/purchases/StockPurchaseProvider.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { askSure, type SureQuestion } from '../forms/askSure.tsx'
import { SnackbarHelper } from '../stack/SnackbarHelper.ts'
import { kitTexts } from '../texts/index.ts'

interface Question extends Omit<SureQuestion, 'save'> {
  readonly save: (saving: SureSave, reason: string) => Promise<PurchaseChange>
  /** Tells that it is done. */
  readonly onDone: () => void
}

/** Asks before a purchase changes. true: it doesn't wait any more, also when a colleague has decided about it otherwise. */
export async function changePurchase(app: App, { save, onDone, ...question }: Question): Promise<true | undefined> {
  let found: StockPurchaseStatus | undefined
  const isOver = await askSure({
    ...question,
    save: async (saving, reason) => {
      const end = await save(saving, reason)
      // Set anew at each try: an end that is no status clears it again.
      found = purchaseStatuses.find((status) => status === end)
      // Any end but "saved" leaves the question open for another try.
      return found ? 'saved' : end
    },
  })
  const bhasha = app.get(Bhasha)
  // Comes before `isOver`, which is true in this case as well.
  if (found) SnackbarHelper.showWarning(bhasha.of(kitTexts).decidedAlready(bhasha.of(olderTexts)[found]))
  else if (isOver) onDone()
  return isOver
}
