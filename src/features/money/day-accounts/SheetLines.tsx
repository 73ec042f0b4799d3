/*
 * Draws the money figures of one DeclSheet as lines, or a single sentence when it has no records.
 */
import { formatPaise } from '#core/money/amountText.ts'
import type { DeclSheet } from '#data/money/day-reports/DeclSheet.ts'
import { dayReportTexts } from '#data/money/day-reports/texts/index.ts'
import { saleSheetTexts } from '#data/sales/sale-sheets/texts/index.ts'
import { KeyValue } from '#kit/layout/KeyValue.tsx'
import { useTexts } from '#l10n/useTexts.ts'
import styles from './dayAccounts.module.css'

/** What a day's sale sheets say of the money. */
export function SheetLines({ sheet, ...ids }: { sheet: DeclSheet; receivedTestId?: string; noneTestId?: string }) {
  const t = useTexts(dayReportTexts)
  const { sheetsAwaitingApproval } = useTexts(saleSheetTexts)
  // Decided by the number of records, not by the amount: sheets that brought in 0 still get their
  // line.
  if (sheet.records === 0) {
    return (
      <p className={styles.soft} data-testid={ids.noneTestId}>
        {t.noSheetYet}
      </p>
    )
  }
  // The received amount is shown even at zero, while credit and pending sheets appear only above
  // zero.
  return (
    <>
      <KeyValue label={t.receivedOnSheets} value={formatPaise(sheet.received)} testId={ids.receivedTestId ?? ''} />
      {sheet.credit > 0 && <KeyValue label={t.creditOnSheets} value={formatPaise(sheet.credit)} />}
      {sheet.pending > 0 && <p className={styles.warn}>{sheetsAwaitingApproval(sheet.pending)}</p>}
    </>
  )
}
