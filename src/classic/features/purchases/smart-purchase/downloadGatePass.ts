/*
 * Fetches the spreadsheet of a reading job and hands it to the platform's share function. Without
 * a job id nothing happens, and an answer that arrives after the screen has gone is dropped
 * without a message.
 */
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import type { App } from '#core/App.ts'
import { thrownText } from '#core/text/thrownText.ts'
import { SmartPurchaseService } from '#data/stock/smart-purchase/SmartPurchaseService.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { failureText } from '#l10n/failures/failureText.ts'
import type { PurchaseEntryState } from './PurchaseEntryState.ts'
import { smartPurchaseTexts } from './texts/index.ts'

const SPREADSHEET = 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet'

/** Hands what was read of the gate pass to another app. */
export async function downloadGatePass(app: App, state: PurchaseEntryState): Promise<void> {
  const { jobId } = state
  if (!jobId) return
  const bhasha = app.get(Bhasha)
  const t = bhasha.of(smartPurchaseTexts)
  SnackbarHelper.showInfo(t.downloading, 1000)
  const answer = await app.get(SmartPurchaseService).exportGatePass(jobId)
  if (!state.isShown) return
  const { data, statusCode } = answer
  if (!data) {
    // Without a status code this looks up 0, which has no entry, so the general failure text is
    // used.
    const known = { 404: t.noSheet, 409: t.sheetNotReady }[statusCode ?? 0]
    return SnackbarHelper.showError(known ?? failureText(bhasha, answer, t.notDownloaded))
  }
  try {
    const file = new File([data], `gp-photocopy-${jobId.slice(0, 8)}.xlsx`, { type: SPREADSHEET })
    const text = t.sheetAbout(jobId)
    const end = await app.platform.share.share({ file, text, title: t.sheetTitle })
    if (end === 'failed') SnackbarHelper.showError(t.notDownloaded)
  } catch (error) {
    // Only building and sharing the file are covered here; a throw from the export itself reaches
    // the caller.
    if (state.isShown) SnackbarHelper.showError(t.notDownloadedBecause(thrownText(error)))
  }
}
