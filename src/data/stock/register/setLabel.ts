import type { App } from '#core/App.ts'
import { purchaseTexts } from '#data/stock/purchases/texts/index.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import type { PageSet } from './planPhotoJobs.ts'

/** What the pages of a set are called. */
export const setLabel = (app: App, set: PageSet): string => {
  const bhasha = app.get(Bhasha)
  return set === 'beer' ? bhasha.configText('stock.sheet.beer') : bhasha.of(purchaseTexts).spirits
}
