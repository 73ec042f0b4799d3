import type { App } from '#core/App.ts'
import { purchaseTexts } from '#data/purchases/texts/index.ts'
import type { PageSet } from '#data/stock/planPhotoJobs.ts'
import { Bhasha } from '#l10n/Bhasha.ts'

/** What the pages of a set are called. */
export const setLabel = (app: App, set: PageSet): string => {
  const bhasha = app.get(Bhasha)
  return set === 'beer' ? bhasha.configText('stock.sheet.beer') : bhasha.of(purchaseTexts).spirits
}
