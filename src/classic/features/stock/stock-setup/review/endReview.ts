/*
 * Ends the review by checking the rows and then handing them on to one of two places. A fault
 * found by the check keeps the user in the review with a message, and nothing is sent. Otherwise
 * an upload in the setup state decides for the team, and without one the stock is saved.
 */
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import type { App } from '#core/App.ts'
import { readTypedRupees } from '#core/money/typedAmount.ts'
import { dayReportTexts } from '#data/money/day-reports/texts/index.ts'
import { olderBrandTexts } from '#data/stock/brands/texts/index.ts'
import { sizeMl } from '#data/stock/stock/bottleSize.ts'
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
  // A locked review skips the checks and goes straight on to sending.
  const wrong = review.isLocked ? undefined : whatIsWrong(app.get(Bhasha), review)
  if (wrong) {
    // The faults concern entries and rows of the list, and ReviewStep shows either that or the
    // register.
    review.showList()
    return SnackbarHelper.showError(wrong, 8000)
  }
  return state.upload ? sendToTeam(app, state) : saveStock(app, state, review, close)
}

/**
 * Gives the first fault only, in the order size, price, product on two rows; the next one shows up
 * at another try.
 */
function whatIsWrong(bhasha: Bhasha, { sentEntries, twice }: ReviewState): string | undefined {
  // Nobody could tell them from other bottles of their name.
  const unsized = sentEntries.find(({ size }) => sizeMl(size) === 0)
  if (unsized) return `${unsized.name.trim()}: ${bhasha.of(olderBrandTexts).sizeRequired}`
  const unpriced = sentEntries.find(({ price }) => readTypedRupees(price) === undefined)
  if (unpriced) return `${unpriced.name.trim()}: ${bhasha.of(dayReportTexts).validAmount}`
  // Without a double this hands on the empty value itself, which the caller takes for no fault.
  return twice && bhasha.of(stockSetupTexts).onTwoRows(twice)
}
