import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import type { App } from '#core/App.ts'
import { stockTexts } from '#data/stock/stock/texts/index.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import type { StockSetupState } from '../StockSetupState.ts'

/** The checked rows go to our team. It files each reading once, so that another try does no harm. */
export async function sendToTeam(app: App, state: StockSetupState): Promise<void> {
  const bhasha = app.get(Bhasha)
  if (!state.review?.sentCount) return SnackbarHelper.showError(bhasha.of(stockTexts).noRowsToSend)
  if (!(await state.review.savePrices())) return SnackbarHelper.showError(state.review.pricing.error)
  const { notSent } = bhasha.of(commonTexts)
  if (!(await state.sendToDesk(notSent)) && state.sending.error) SnackbarHelper.showError(state.sending.error)
}
