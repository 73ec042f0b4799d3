/*
 * Lets the user pick a format on a sheet, has the service make that report for the period, and
 * passes the file to the platform's share call. The steps run strictly in turn, and the answer of
 * the share decides which message appears. Choosing nothing ends it silently.
 */
import type { App } from '#core/App.ts'
import { FinanceMatrixService, type ReportFormat } from '#data/finance-matrix/FinanceMatrixService.ts'
import type { MatrixPeriod } from '#data/finance-matrix/MatrixPeriod.ts'
import { DocumentIcon, PdfIcon, TableIcon } from '#kit/icons.ts'
import { choose } from '#kit/stack/choose.tsx'
import { SnackbarHelper } from '#kit/stack/SnackbarHelper.ts'

const FORMATS = [
  { value: 'pdf', label: 'Export as PDF', icon: <PdfIcon width={24} height={24} aria-hidden="true" /> },
  { value: 'excel', label: 'Export as Excel', icon: <TableIcon width={24} height={24} aria-hidden="true" /> },
  { value: 'csv', label: 'Export as CSV', icon: <DocumentIcon width={24} height={24} aria-hidden="true" /> },
] as const
const SHOWN_MS = 4000

/** Hands the period's report to another app, or to the phone's downloads. */
export async function exportMatrix(app: App, period: MatrixPeriod, isShown: () => boolean): Promise<void> {
  const format = await choose<ReportFormat>({
    as: 'sheet',
    title: 'Export report',
    options: FORMATS.map((format) => ({ ...format, testId: `matrix-export-${format.value}` })),
  })
  if (!format) return
  const file = await app.get(FinanceMatrixService).exportReport(format, period)
  // Making the report takes a while; if the caller is gone by then, neither the share sheet nor an
  // error appears.
  if (!isShown()) return
  const end = file ? await app.platform.share.share({ file, title: 'Finance Matrix' }) : 'failed'
  if (end === 'failed') SnackbarHelper.showError('Failed to export report', SHOWN_MS)
  // Any end other than "failed" or "done" shows no message.
  if (end === 'done') SnackbarHelper.showSuccess('Report exported successfully', SHOWN_MS)
}
