import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import type { App } from '#core/App.ts'
import { olderBrandTexts } from '#data/stock/brands/texts/index.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import type { StockSetupState } from '../StockSetupState.ts'
import { stockSetupTexts } from '../texts/index.ts'
import type { ReviewState } from './ReviewState.ts'
import { saveStock } from './saveStock.tsx'
import { sendToTeam } from './sendToTeam.ts'

/** The rows go into the books or to our team, once each can be told from other bottles. */
export async function endReview(
  app: App,
  state: StockSetupState,
  review: ReviewState,
  close: (isSet?: true) => void,
): Promise<void> {
  const [entry] = review.isLocked ? [] : review.unsized
  if (entry) {
    review.showRegister(false)
    return SnackbarHelper.showError(`${entry.name.trim()}: ${app.get(Bhasha).of(olderBrandTexts).sizeRequired}`)
  }
  const twice = review.isLocked ? undefined : review.twice
  if (twice !== undefined) {
    review.showRegister(false)
    return SnackbarHelper.showError(app.get(Bhasha).of(stockSetupTexts).onTwoRows(twice), 8000)
  }
  return state.upload ? sendToTeam(app, state) : saveStock(app, state, review, close)
}
