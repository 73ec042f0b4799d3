/*
 * Asks for a format, fetches the report for the period and passes the file to the platform's
 * share, then tells how it ended.
 */
import { chooseReportFormat } from '#classic/kit/pick/chooseReportFormat.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import type { App } from '#core/App.ts'
import { FinanceMatrixService } from '#data/money/finance-matrix/FinanceMatrixService.ts'
import type { MatrixPeriod } from '#data/money/finance-matrix/MatrixPeriod.ts'
import { Bhasha } from '#l10n/Bhasha.ts'
import { reportTexts } from '../texts/index.ts'

const SHOWN_MS = 4000

/** Hands the period's report to another app, or to the phone's downloads. */
export async function exportMatrix(app: App, period: MatrixPeriod, isShown: () => boolean): Promise<void> {
  const t = app.get(Bhasha).of(reportTexts)

  const format = await chooseReportFormat(app, t.exportReport, 'matrix-export')
  // Closing the choice without a format ends the export with no message.
  if (!format) return
  const file = await app.get(FinanceMatrixService).exportReport(format, period)
  // The file may take a while. If the page is no longer shown by then, neither the share nor a
  // message appears over another one.
  if (!isShown()) return
  const end = file ? await app.platform.share.share({ file, title: t.financeMatrix }) : 'failed'
  // A missing file and a failed share end in the same message. An end that is neither 'failed' nor
  // 'done' is passed over in silence.
  if (end === 'failed') SnackbarHelper.showError(t.notExported, SHOWN_MS)
  if (end === 'done') SnackbarHelper.showSuccess(t.exported, SHOWN_MS)
}
