/*
 * Picks up unfinished stock setup work for the shop held in the state. Photos come back first,
 * then a job that is still left is taken up, and where there is none a stored draft is offered in
 * a dialog. Both roads end in state.takeUp, the draft's with its snapshot beside it. The user may
 * leave during a wait, so isShown is looked at again after the job, the draft and the answer.
 */
import { Strip } from '#classic/kit/layout/Strip.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import type { App } from '#core/App.ts'
import { JsonFields } from '#core/json/JsonFields.ts'
import { saleSheetTexts } from '#data/sales/sale-sheets/texts/index.ts'
import { purchaseTexts } from '#data/stock/purchases/texts/index.ts'
import { isBeer } from '#data/stock/stock/isBeer.ts'
import { stockTexts } from '#data/stock/stock/texts/index.ts'
import { countChanges } from '#data/stock/stock-setup/reviewSnapshot.ts'
import type { StockSetupDraft } from '#data/stock/stock-setup/StockSetupDraft.ts'
import { StockSetupDraftService } from '#data/stock/stock-setup/StockSetupDraftService.ts'
import { confirm } from '#kit/stack/confirm.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { commonTexts } from '#l10n/common/texts/index.ts'
import { datesOf } from '#l10n/dates/dates.ts'
import { rangeName } from '#l10n/sizes/rangeName.ts'
import { sizeRangeTexts } from '#l10n/sizes/texts/index.ts'
import { ANY, readChoices } from './choices.ts'
import type { StockSetupState } from './StockSetupState.ts'
import { stockSetupTexts } from './texts/index.ts'

/** What was begun before in this shop: pages that are read or were, else a review that wasn't saved. */
export async function resumeSetup(app: App, state: StockSetupState): Promise<void> {
  const t = app.get(Bhasha).of(stockSetupTexts)
  await state.bringBackPhotos()
  // Kept as a plain value once the photos are back, so that a step that changes while the job is
  // looked up can be noticed below.
  const { step } = state
  if (step === 'queued') return
  const job = await state.job.left()
  if (!state.isShown || state.step !== step) return
  if (job) {
    // A review in the state counts as success even if an error came back, and with neither nothing
    // is said. The return keeps the draft question from following a job.
    const error = await state.takeUp(job)
    if (state.review) SnackbarHelper.showSuccess(t.extractionReady)
    else if (error) SnackbarHelper.showError(error)
    return
  }
  const drafts = app.get(StockSetupDraftService)
  const draft = await drafts.latestDraftFor(state.shop.id)
  if (!draft || !state.isShown || state.review) return
  const answer = await askToResume(app, draft)
  // Compared with false itself, because undefined means that no answer was given, and that must
  // leave the draft alone.
  if (answer === false) return state.discard(draft)
  if (!answer || !state.isShown) return
  const json = new JsonFields(draft.snapshot)
  // Puts the draft into the form that takeUp expects of a job, with choices and page paths read
  // out of the snapshot.
  const kept = { id: draft.jobId, choices: readChoices(json), paths: json.texts('page_paths') }
  const error = await state.takeUp(kept, draft.snapshot)
  if (error) SnackbarHelper.showError(error)
}

function askToResume(app: App, draft: StockSetupDraft): Promise<boolean | undefined> {
  const dates = datesOf(app)
  const bhasha = app.get(Bhasha)
  const { continueSavedWork, unfinishedRegister } = bhasha.of(stockTexts)
  const { snapshot, category, size, shopName, updatedAt } = draft
  // Gives a name even where the category is ANY, so the joined line below has to test for ANY
  // before it uses it.
  const kind = isBeer(draft.category) ? bhasha.configText('stock.sheet.beer') : bhasha.of(purchaseTexts).spirits
  const changes = countChanges(snapshot)
  return confirm({
    title: continueSavedWork,
    text: (
      <>
        <p>{unfinishedRegister}</p>
        <p>{dates.date(updatedAt, 'd MMM yyyy')}</p>
        <Strip tone="good" testId="ai-stock-draft">
          <b>{shopName}</b>
          <small>
            {[rangeName(bhasha.of(sizeRangeTexts), size), category !== ANY && kind].filter(Boolean).join(' · ')}
          </small>
          {changes > 0 && <small>{bhasha.of(stockSetupTexts).changes(changes)}</small>}
        </Strip>
      </>
    ),
    yes: bhasha.of(commonTexts).continue,
    no: bhasha.of(saleSheetTexts).discard,
    dangerNo: true,
    mustAnswer: true,
    yesTestId: 'ai-stock-resume',
    noTestId: 'ai-stock-discard',
  })
}
