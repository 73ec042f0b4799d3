import { FinanceMatrixService } from '#classic/data/reports/finance-matrix/FinanceMatrixService.ts'
import type { MatrixPeriod } from '#classic/data/reports/finance-matrix/MatrixPeriod.ts'
import { chooseReportFormat } from '#classic/kit/pick/chooseReportFormat.tsx'
import { SnackbarHelper } from '#classic/kit/stack/SnackbarHelper.ts'
import type { App } from '#core/App.ts'

const SHOWN_MS = 4000

/** Hands the period's report to another app, or to the phone's downloads. */
export async function exportMatrix(app: App, period: MatrixPeriod, isShown: () => boolean): Promise<void> {
  const format = await chooseReportFormat(app, 'Export report', 'matrix-export')
  if (!format) return
  const file = await app.get(FinanceMatrixService).exportReport(format, period)
  if (!isShown()) return
  const end = file ? await app.platform.share.share({ file, title: 'Finance Matrix' }) : 'failed'
  if (end === 'failed') SnackbarHelper.showError('Failed to export report', SHOWN_MS)
  if (end === 'done') SnackbarHelper.showSuccess('Report exported successfully', SHOWN_MS)
}
