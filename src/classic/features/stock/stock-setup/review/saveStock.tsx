/*
 * Leads a checked review through its questions, the saving of prices and the sending of the stock,
 * then tells how it ended. The order matters: nothing is sent before the questions are answered,
 * and the stock goes after the prices. A save that is already locked skips both and goes straight
 * to the entry. A review with nothing but prices ends early, through the same last steps as a full
 * one. A refused save can start the whole way again, with the state read afresh.
 */
import { aiFeedbackSheet } from '#classic/features/papers/ai-feedback/screens.ts'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import type { App } from '#core/App.ts'
import type { JsonObject } from '#core/json/JsonFields.ts'
import { LoggingService } from '#core/logging/LoggingService.ts'
import { SENT_ELSEWHERE } from '#core/pending/SureSave.ts'
import { ChatApi } from '#data/chat/chat/ChatApi.ts'
import { findSalesGroup } from '#data/money/day-reports/salesGroupOf.ts'
import { StockTaazgi } from '#data/stock/stock/StockTaazgi.ts'
import { allTaken } from '#data/stock/stock-setup/OpeningStock.ts'
import type { StockApplied } from '#data/stock/stock-setup/setupCalls.ts'
import { groupScreen } from '#features/chat/chat/screens.ts'
import { formTexts } from '#kit/forms/texts/index.ts'
import { open } from '#kit/stack/open.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { failureText } from '#l10n/failures/failureText.ts'
import type { TextsOf } from '#l10n/texts.ts'
import { askNextAfterStock } from '../askNextAfterStock.tsx'
import type { StockSetupState } from '../StockSetupState.ts'
import { stockSetupTexts } from '../texts/index.ts'
import { askAboutNameless, askAboutPhotos, askToOverwrite, tellNotSaved } from './questions.tsx'
import type { ReviewState } from './ReviewState.ts'

/** From the checked rows to the shop's books. Whatever fails, the rows stay as they are. */
export async function saveStock(
  app: App,
  state: StockSetupState,
  review: ReviewState,
  close: (isSet?: true) => void,
): Promise<void> {
  const t = app.get(Bhasha).of(stockSetupTexts)
  const { opening, entry, sentCount } = review
  const { locked } = entry.saving
  // When this is set, the questions and prices below are passed over and the entry is saved as it
  // stands.
  const items = review.items()
  if (!locked) {
    if (sentCount === 0) return SnackbarHelper.showError(t.noneToSet)
    if (!(await mayBeSaved(app, review, items))) return
    // No result and no error text means that it ends here without a word.
    const prices = await review.savePrices()
    if (!prices) return review.pricing.error ? SnackbarHelper.showError(review.pricing.error) : undefined
    // There were rows to send, or the count above would have stopped it, but none of them makes a
    // stock item. The prices were all there was, so the entry isn't saved.
    if (items.length === 0) {
      app.get(StockTaazgi).raise()
      const text = prices.isWaiting ? t.waitsForApproval : t.allSaved(sentCount)
      return finish(app, state, review, { text, isWhole: true, goesOn: !prices.isWaiting }, close)
    }
  }
  // Rows that counted as sent but had no stock item: with 12 rows and 10 items it is 2. After a
  // locked save it is taken as 0.
  const onlyPriced = locked ? 0 : sentCount - items.length
  const end = await entry.save()
  // Where he has said himself that it is there, nobody has counted.
  const taken = opening.taken ?? (end === 'saved' ? allTaken(items.length) : undefined)
  app.get(LoggingService).info('StockSetup', 'An opening stock was sent', {
    shop: review.of.shop.id,
    items: items.length,
    end: end ?? '',
    applied: taken?.applied ?? '',
    failed: taken?.failed ?? '',
  })
  if (end === 'refused') {
    const { refusal } = entry.saving
    const { sentElsewhere, notSavedNoNetwork } = app.get(Bhasha).of(formTexts)
    // The network text needs a clear false, meaning that the request surely didn't arrive. If that
    // is unknown, the general failure text is used, which doesn't promise it.
    const message =
      refusal?.code === SENT_ELSEWHERE
        ? sentElsewhere
        : refusal?.mayHaveArrived === false
          ? notSavedNoNetwork
          : failureText(app.get(Bhasha), refusal, t.setFailed)
    // Without an answer from the books, none counts as applied out of all items: 0 of 10 for ten
    // items.
    const { applied = 0, received = items.length, errors = [] } = taken ?? {}
    if (await tellNotSaved(app, { applied, received, message, errors })) return saveStock(app, state, review, close)
  }
  // Whatever else ended the save, or a save without an answer, leaves the page open and the review
  // unfinished.
  if (end !== 'saved' || !taken) return
  const isWaiting = taken.status === 'pending_approval'
  // A stock that waits for approval counts as whole, so no error is shown for it, and the way to
  // the day's sale is not offered. Otherwise the rows with nothing but a price are added to the
  // products: 10 items and 2 such rows are told as 12.
  const told = isWaiting
    ? { text: taken.message || t.waitsForApproval, isWhole: true }
    : savedText(t, { ...taken, products: (taken.products ?? items.length) + onlyPriced }, items.length)
  return finish(app, state, review, { ...told, goesOn: !isWaiting }, close)
}

interface Told {
  readonly text: string
  /**
   * False shows the text as an error as well, before the sheet opens.
   */
  readonly isWhole: boolean
  /** To the day's sale. */
  readonly goesOn: boolean
}

/**
 * The setup is finished before the sheet opens, so leaving the app at the sheet doesn't undo it.
 * The question about the next step comes while this page is still open; the sales group opens
 * after it has closed.
 */
async function finish(
  app: App,
  state: StockSetupState,
  review: ReviewState,
  { text, isWhole, ...told }: Told,
  close: (isSet?: true) => void,
): Promise<void> {
  app.platform.haptics.heavy()
  // The sheet below says it, too.
  if (!isWhole) SnackbarHelper.showError(text, 8000)
  await state.finish()
  await open(aiFeedbackSheet, { flowType: 'stock_setup', subtitle: text })
  const goesOn = told.goesOn && (await askNextAfterStock(app))
  close(true)
  if (goesOn) await openSalesGroup(app, review.of.shop.id)
}

/**
 * The questions come one after another and the first refusal ends it, so nobody is asked about
 * photos after turning back at the nameless rows.
 */
async function mayBeSaved(app: App, review: ReviewState, items: readonly JsonObject[]): Promise<boolean> {
  if (review.nameless.length > 0 && !(await askAboutNameless(app, review))) return false
  // An item that lacks either photo counts once, also when it lacks both.
  const missing = items.filter((item) => !item.verified_via_image_front || !item.verified_via_image_back).length
  if (missing > 0 && !(await askAboutPhotos(app, missing, items.length))) return false
  // It must be a plain yes. Closing the question without an answer doesn't overwrite a stock.
  return !review.isReplacing || (await askToOverwrite(app, app.get(Bhasha).of(commonTexts).cancel)) === true
}

/** What is said of a stock that is in the books, whole or in part. */
export function savedText(
  t: TextsOf<typeof stockSetupTexts>,
  taken: StockApplied,
  sent: number,
): { text: string; isWhole: boolean } {
  const { failed, removed, errors } = taken
  const products = taken.products ?? sent
  const received = taken.received ?? sent
  // Products may include rows that had no stock item, so the number is capped by what was received
  // less what failed. With 12 products, 10 received, 3 failed and no applied count, it is min(12,
  // 7) = 7, and 3 are missing. The lower bound keeps it from going negative if more failed than
  // were received.
  const applied = Math.max(0, Math.min(taken.applied ?? products, received - failed))
  const missing = Math.max(0, received - applied)
  if (missing === 0) {
    const text = removed > 0 ? t.savedAndRemoved(products, removed) : t.allSaved(products)
    return { text, isWhole: true }
  }
  // Two reasons at most, to keep the message short. They are told just when something is missing;
  // if the counts add up, the errors aren't mentioned.
  const why = errors.length > 0 ? ` — ${errors.slice(0, 2).join('; ')}` : ''
  const text = t.savedPartly(applied, received, t.notSavedCount(missing) + why)
  return { text, isWhole: false }
}

/** The day's sale sheet comes next. */
async function openSalesGroup(app: App, shopId: string): Promise<void> {
  const group = await findSalesGroup(app.get(ChatApi), shopId)
  if (group && group !== 'none') await open(groupScreen, { group, hisaabWala: true })
}
