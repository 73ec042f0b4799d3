/*
 * Decides what going back means at each step of the setup: close the page, stop the reading, leave
 * the review or show an earlier step. Where something would be lost or interrupted it first asks,
 * and a no leaves everything as it is.
 */
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import type { App } from '#core/App.ts'
import { saleSheetTexts } from '#data/sales/sale-sheets/texts/index.ts'
import { isBeer } from '#data/stock/stock/isBeer.ts'
import { stockTexts } from '#data/stock/stock/texts/index.ts'
import { formTexts } from '#kit/forms/texts/index.ts'
import { confirm } from '#kit/stack/confirm.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { olderTexts } from '#l10n/classic/texts/index.ts'
import { ANY } from './choices.ts'
import type { SetupStep, StockSetupState } from './StockSetupState.ts'
import { stockSetupTexts } from './texts/index.ts'

/**
 * Reading and review are missing here because leaveSetup returns before it looks them up.
 */
const BEFORE: Readonly<Partial<Record<SetupStep, SetupStep>>> = { size: 'kind', column: 'size', photos: 'column' }

/** One step back, or out of it. Asks before anything is lost. */
export async function leaveSetup(app: App, state: StockSetupState, close: (end?: true) => void): Promise<void> {
  const { step, choices, job } = state
  if (step === 'sent' || step === 'queued') return close(true)
  // A slow reading is left without a question and without stopReading.
  if (step === 'kind' || (step === 'reading' && job.slow)) return close()
  const question = questionOf(app, state)
  if (question) {
    const no = app.get(Bhasha).of(saleSheetTexts).keepWorking
    const answer = await confirm({ ...question, no, mustAnswer: true, yesTestId: 'ai-stock-leave' })
    // The rows may have come meanwhile: he hasn't been asked about them.
    if (!answer || state.step !== step) return
  }
  if (step === 'reading') return state.stopReading()
  if (step === 'review') {
    // An unknown outcome only brings a warning; the review is left all the same.
    if (state.review?.entry.saving.state === 'unknown') {
      SnackbarHelper.showWarning(app.get(Bhasha).of(formTexts).notKnownYet, 8000)
    }
    return state.leaveReview()
  }
  if (step === 'photos') await state.dropPhotos()
  // With ANY there is no earlier step to show, so this leaves the page.
  if (choices.category === ANY) return close()
  // From photos, beer goes straight to 'kind', while others go to 'column', then 'size', then
  // 'kind'.
  state.show(isBeer(choices.category) ? 'kind' : (BEFORE[step] ?? 'kind'))
}

function questionOf(app: App, { step, hasPhotos }: StockSetupState) {
  const bhasha = app.get(Bhasha)
  const sheet = bhasha.of(saleSheetTexts)
  const stock = bhasha.of(stockTexts)
  if (step === 'photos' && hasPhotos) {
    return { title: sheet.discardPhotos, text: stock.photosWillBeRemoved, yes: sheet.discard, danger: true }
  }
  const kept = { reading: stock.readingWillStop, review: bhasha.of(stockSetupTexts).changesAreKept }
  // Undefined means that nobody is asked, as at 'size', 'column' or 'photos' without any photo.
  return step === 'reading' || step === 'review'
    ? { title: sheet.goBack, text: kept[step], yes: bhasha.of(olderTexts).goBack }
    : undefined
}
