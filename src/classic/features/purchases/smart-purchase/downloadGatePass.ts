import { SmartPurchaseService } from '#classic/data/purchases/smart-purchase/SmartPurchaseService.ts'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import type { App } from '#core/App.ts'
import { thrownText } from '#core/text/thrownText.ts'
import type { PurchaseEntryState } from './PurchaseEntryState.ts'

const SPREADSHEET = 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet'

/** Hands what was read of the gate pass to another app. */
export async function downloadGatePass(app: App, state: PurchaseEntryState): Promise<void> {
  const { jobId } = state
  if (!jobId) return
  SnackbarHelper.showInfo('Downloading GP Excel…', 1000)
  const { data, message } = await app.get(SmartPurchaseService).exportGatePass(jobId)
  if (!state.isShown) return
  if (!data) return SnackbarHelper.showError(message || 'Download failed')
  try {
    const file = new File([data], `gp-photocopy-${jobId.slice(0, 8)}.xlsx`, { type: SPREADSHEET })
    const text = `GP photocopy for AI Purchase job ${jobId}`
    const end = await app.platform.share.share({ file, text, title: 'GP Photocopy' })
    if (end === 'failed') SnackbarHelper.showError('Download failed')
  } catch (error) {
    if (state.isShown) SnackbarHelper.showError(`Download error: ${thrownText(error)}`)
  }
}
