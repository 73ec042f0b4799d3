/*
 * Asks in a sheet for a report's file format and answers with its value, or undefined if none was
 * chosen. The texts are looked up at each call, not when the module loads.
 */
import type { App } from '#core/App.ts'
import type { ReportFormat } from '#data/money/finance-matrix/FinanceMatrixService.ts'
import { DocumentIcon, PdfIcon, TableIcon } from '#kit/icons.ts'
import { choose } from '#kit/stack/choose.tsx'
import { Bhasha } from '#l10n/Bhasha.ts'
import { pickTexts } from './texts/index.ts'

/**
 * `label` is a key of `pickTexts`, which `as const` keeps exact enough to look it up. A `testId`
 * of "x" makes "x-pdf" of the first.
 */
const FORMATS = [
  { value: 'pdf', label: 'exportPdf', icon: <PdfIcon width={24} /> },
  { value: 'excel', label: 'exportExcel', icon: <TableIcon width={24} /> },
  { value: 'csv', label: 'exportCsv', icon: <DocumentIcon width={24} /> },
] as const

/** As which file an older page's report leaves the app. */
export const chooseReportFormat = (app: App, title: string, testId: string): Promise<ReportFormat | undefined> =>
  choose<ReportFormat>({
    as: 'sheet',
    title,
    options: FORMATS.map((format) => ({
      ...format,
      label: app.get(Bhasha).of(pickTexts)[format.label],
      testId: `${testId}-${format.value}`,
    })),
  })
