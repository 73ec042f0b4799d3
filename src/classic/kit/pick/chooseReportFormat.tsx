import type { ReportFormat } from '#classic/data/reports/finance-matrix/FinanceMatrixService.ts'
import { DocumentIcon, PdfIcon, TableIcon } from '#kit/icons.ts'
import { choose } from '#kit/stack/choose.tsx'

const FORMATS = [
  { value: 'pdf', label: 'Export as PDF', icon: <PdfIcon width={24} height={24} aria-hidden="true" /> },
  { value: 'excel', label: 'Export as Excel', icon: <TableIcon width={24} height={24} aria-hidden="true" /> },
  { value: 'csv', label: 'Export as CSV', icon: <DocumentIcon width={24} height={24} aria-hidden="true" /> },
] as const

/** As which file an older page's report leaves the app. */
export const chooseReportFormat = (title: string, testId: string): Promise<ReportFormat | undefined> =>
  choose<ReportFormat>({
    as: 'sheet',
    title,
    options: FORMATS.map((format) => ({ ...format, testId: `${testId}-${format.value}` })),
  })
